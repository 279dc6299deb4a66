// Opening the display, setting its mode and making its buffers.

#include <algorithm>
#include <optional>

#include "engine/log.h"
#include "graphics/d3d/caps_report.h"
#include "graphics/d3d/device.h"

namespace {

// Logs those that have a GUID and answers them, the last one first.
template <class Entry>
std::vector<Entry> named_devices(const std::vector<Entry>& enumerated) {
    std::vector<Entry> devices;
    for (const Entry& device : enumerated) {
        if (!device.guid) continue;
        eng_log("%s\n", device.name.c_str());
        eng_log("  %s\n", device.description.c_str());
        devices.insert(devices.begin(), device);
    }
    return devices;
}

bool set_requested_mode(IDirectDraw& ddraw, const EngineContext& ctx) {
    return d3d_report_error(ddraw.SetDisplayMode(ctx.display_width, ctx.display_height, ctx.display_depth));
}

void restore_mode(IDirectDraw& ddraw) {
    d3d_report_error(ddraw.SetCooperativeLevel(DDSCL_NORMAL));
    ddraw.RestoreDisplayMode();
}

// Nothing stands for the primary display.
std::optional<DDGuid> choose_display(EngineContext& ctx) {
    std::vector<DDDeviceEntry> secondary = named_devices(DirectDrawEnumerate());
    if (secondary.empty()) ctx.use_primary_display = true;
    if (ctx.use_primary_display) return std::nullopt;

    // The window stays on the primary display, which takes the same mode.
    Ref<IDirectDraw>& primary = d3d_state(ctx).primary_ddraw;
    if (d3d_report_error(DirectDrawCreate(nullptr, primary)) &&
        d3d_report_error(primary->SetCooperativeLevel(DDSCL_NORMAL))) {
        set_requested_mode(*primary, ctx);
    }
    return secondary.front().guid;
}

void read_display_caps(D3dState& d3d, const EngineContext& ctx) {
    d3d.ddraw->GetCaps(d3d.ddraw_hal_caps, d3d.ddraw_hel_caps);
    if (ctx.verbose_caps) {
        d3d_log_line("HAL \n");
        d3d_caps_log_ddraw(d3d.ddraw_hal_caps);
        d3d_log_line("HEL \n");
        d3d_caps_log_ddraw(d3d.ddraw_hel_caps);
    }
    d3d.ddraw2 = d3d.ddraw->QueryDirectDraw2();
    d3d_log_line("DIRECT DRAW 2 \n");
    if (!(d3d.ddraw_hal_caps.caps & DDCAPS_NOHARDWARE)) {
        uint32_t total = 0, free = 0;
        d3d.ddraw2->GetAvailableVidMem(total, free);
        eng_log("TOTAL %u FREE %u \n", total, free);
    }
}

void list_display_modes(D3dState& d3d, const EngineContext& ctx) {
    for (const DDSurfaceDesc& mode : d3d.ddraw->EnumDisplayModes()) {
        bool rgb = mode.format.flags & DDPF_RGB;
        eng_log("DD MODE: W %d H %d P %d RGB %d BPP %d \n", mode.width, mode.height, mode.pitch, rgb, mode.format.bits);
        if (rgb && mode.width == ctx.display_width && mode.height == ctx.display_height &&
            mode.format.bits == ctx.display_depth) {
            d3d.matching_mode_count++;
            d3d_log_line("DISPLAY MODE MATCH \n");
        }
    }
}

uint32_t placement_caps(bool system_memory, const EngineContext& ctx) {
    uint32_t caps = system_memory ? DDSCAPS_SYSTEMMEMORY : DDSCAPS_VIDEOMEMORY;
    return ctx.want_3d_device ? caps | DDSCAPS_3DDEVICE : caps;
}

void report_surface(const char* title, const IDirectDrawSurface& surface, const EngineContext& ctx) {
    if (!ctx.verbose_caps) return;
    d3d_log_line(title);
    d3d_caps_log_surface(surface.GetCaps());
}

bool create_primary_surface(D3dState& d3d, const EngineContext& ctx) {
    DDSurfaceDesc desc{.caps = DDSCAPS_PRIMARYSURFACE | placement_caps(ctx.system_memory_surfaces, ctx)};
    if (!ctx.fullscreen) {
        desc.caps |= DDSCAPS_FRONTBUFFER;
    } else if (ctx.buffer_count > 1) {
        desc.caps |= DDSCAPS_COMPLEX | DDSCAPS_FLIP;
        desc.back_buffer_count = ctx.buffer_count - 1;
    }
    if (!d3d_report_error(d3d.ddraw->CreateSurface(desc, d3d.surfaces[0]))) return false;
    report_surface("DD FRONT SURFACE \n", *d3d.surfaces[0], ctx);
    if (!ctx.fullscreen) {
        d3d.clipper = d3d.ddraw->CreateClipper();
        d3d.surfaces[0]->SetClipper(d3d.clipper);
    }
    return true;
}

bool create_back_buffer(Ref<IDirectDrawSurface>& buffer, D3dState& d3d, const EngineContext& ctx) {
    if (ctx.fullscreen) {
        if (!d3d_report_error(d3d.surfaces[0]->GetAttachedSurface(DDSCAPS_BACKBUFFER, buffer))) return false;
        report_surface("DD BACK SURFACE \n", *buffer, ctx);
    } else {
        uint32_t caps = DDSCAPS_OFFSCREENPLAIN | placement_caps(ctx.windowed_back_in_system_memory, ctx);
        DDSurfaceDesc desc{.caps = caps, .width = ctx.display_width, .height = ctx.display_height};
        if (!d3d_report_error(d3d.ddraw->CreateSurface(desc, buffer))) return false;
    }
    buffer->SetColorKey(ctx.back_color_key);
    return true;
}

}  // namespace

bool d3d_display_open(EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    std::optional<DDGuid> display = choose_display(ctx);
    if (!d3d_report_error(DirectDrawCreate(display ? &*display : nullptr, d3d.ddraw))) return false;
    d3d.display_mode_saved = ctx.fullscreen;
    read_display_caps(d3d, ctx);
    list_display_modes(d3d, ctx);
    d3d.d3d = d3d.ddraw->QueryDirect3D();
    d3d.d3d_devices = named_devices(d3d.d3d->EnumDevices());
    return true;
}

bool d3d_display_set_mode(EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    if (!ctx.fullscreen) {
        d3d_report_error(d3d.ddraw->SetCooperativeLevel(DDSCL_NORMAL));
        return true;
    }
    if (d3d.matching_mode_count < 1) d3d_log_line("NO REQUESTED DISPLAY MODES SUPPORTED \n");
    if (!d3d_report_error(d3d.ddraw->SetCooperativeLevel(DDSCL_FULLSCREEN | DDSCL_EXCLUSIVE))) return true;
    d3d_log_line("EXCLUSIVE MODE \n");
    return set_requested_mode(*d3d.ddraw, ctx);
}

bool d3d_display_create_surfaces(EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    if (d3d.ddraw_hal_caps.caps & DDCAPS_NOHARDWARE) {
        d3d_log_line("DIRECT DRAW: NO HARDWARE \n");
        ctx.system_memory_surfaces = true;
    }
    ctx.buffer_count = std::clamp(ctx.buffer_count, 1, MAX_DISPLAY_BUFFERS);
    if (!create_primary_surface(d3d, ctx)) return false;
    for (int i = 1; i < ctx.buffer_count; i++) {
        if (!create_back_buffer(d3d.surfaces[i], d3d, ctx)) return false;
    }
    return d3d.surfaces[1] != nullptr;  // nothing can be presented without a back buffer
}

// A reported release logs the references that somebody still holds.
void d3d_display_close(EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    d3d.d3d = nullptr;
    d3d.clipper = nullptr;
    for (int i = MAX_DISPLAY_BUFFERS - 1; i >= 0; i--) {
        uint32_t remaining = d3d.surfaces[i].Release();
        bool held_by_flip_chain = ctx.fullscreen && i > 0;
        if (!held_by_flip_chain) d3d_report_error(remaining);
    }
    d3d_report_error(d3d.ddraw2.Release());
    if (d3d.display_mode_saved) restore_mode(*d3d.ddraw);
    d3d.ddraw = nullptr;
    if (d3d.primary_ddraw) restore_mode(*d3d.primary_ddraw);
    d3d_report_error(d3d.primary_ddraw.Release());
}
