// Choosing and making the 3-D device with its depth buffer.

#include "graphics/d3d/device.h"

#include <algorithm>

#include "engine/log.h"
#include "graphics/d3d/caps_report.h"

namespace {

struct IndexWidth {
    uint32_t flag;
    int bits;
};
constexpr IndexWidth INDEX_WIDTHS[] = {
    {DDPF_PALETTEINDEXED1, 1}, {DDPF_PALETTEINDEXED2, 2}, {DDPF_PALETTEINDEXED4, 4}, {DDPF_PALETTEINDEXED8, 8}};

bool create_zbuffer(const D3DDeviceEntry& device, D3dState& d3d, const EngineContext& ctx) {
    bool emulated = ctx.use_emulated_device;
    uint32_t depths = (emulated ? device.emulation : device.hardware).zbuffer_depths;
    DDSurfaceDesc desc{.caps = DDSCAPS_ZBUFFER | (emulated ? DDSCAPS_SYSTEMMEMORY : DDSCAPS_VIDEOMEMORY),
                       .width = ctx.display_width,
                       .height = ctx.display_height,
                       .zbuffer_depth = d3d_depth_choose(depths, ctx.zbuffer_depth)};
    if (!d3d_report_error(d3d.ddraw->CreateSurface(desc, d3d.zbuffer)) ||
        !d3d_report_error(d3d_render_target_surface(ctx)->AddAttachedSurface(*d3d.zbuffer))) {
        return false;
    }
    eng_log("%d-BIT Z BUFFER CREATED IN %s \n", d3d.zbuffer->GetSurfaceDesc().zbuffer_depth, emulated ? "SW" : "HW");
    return true;
}

void read_device_caps(D3dState& d3d, EngineContext& ctx) {
    d3d.d3d_device->GetCaps(d3d.hal_device_desc, d3d.hel_device_desc);
    d3d_log_line("HAL \n");
    if (ctx.verbose_caps) d3d_caps_log_device(d3d.hal_device_desc, ctx);
    d3d_log_line("HEL \n");
    if (ctx.verbose_caps) d3d_caps_log_device(d3d.hel_device_desc, ctx);
    d3d.hal_alpha_caps = d3d_caps_alpha_summary(d3d.hal_device_desc);
    if (d3d.hal_alpha_caps & ALPHA_GOURAUD) ctx.gfx->render_caps |= RENDER_CAPS_GOURAUD_ALPHA;
}

void collect_texture_formats(D3dState& d3d, EngineContext& ctx) {
    for (const DDSurfaceDesc& desc : d3d.d3d_device->EnumTextureFormats()) {
        TextureFormat format;
        d3d_pixel_format_from_ddpf(desc.format, format);
        eng_texture_format_add(format, ctx);
    }
    d3d_log_line("TEXTURE FORMATS: \n");
    for (const TextureFormat& format : ctx.gfx->texture_formats) texture_format_log(format);
}

}  // namespace

bool d3d_device_is_wanted(const D3DDeviceEntry& device, const EngineContext& ctx) {
    bool hardware = device.hardware.flags != 0;
    if (!ctx.use_emulated_device) return hardware;
    return !hardware && (device.emulation.flags & D3DDD_COLORMODEL) &&
           device.emulation.colour_model == (ctx.rgb_color_model ? D3DCOLOR_RGB : D3DCOLOR_MONO);
}

IDirectDrawSurface* d3d_render_target_surface(const EngineContext& ctx) {
    return d3d_state(ctx).surfaces[ctx.buffer_count > 1 ? 1 : 0];
}

const char* d3d_device_create(EngineContext& ctx) {
    constexpr const char* NOT_MADE = "the 3-D device can't be made";
    D3dState& d3d = d3d_state(ctx);
    auto device = std::ranges::find_if(d3d.d3d_devices, [&](auto& entry) { return d3d_device_is_wanted(entry, ctx); });
    if (device == d3d.d3d_devices.end()) return "there is no suitable 3-D device";

    if (!ctx.use_emulated_device && device->hardware.zbuffer_depths == 0) ctx.want_zbuffer = false;
    if (ctx.want_zbuffer && !create_zbuffer(*device, d3d, ctx)) return "the depth buffer can't be made";

    IDirectDrawSurface& target = *d3d_render_target_surface(ctx);
    if (!d3d_report_error(d3d.d3d->CreateDevice(*device->guid, target, d3d.d3d_device))) return NOT_MADE;
    read_device_caps(d3d, ctx);
    collect_texture_formats(d3d, ctx);

    if (ctx.use_draw_primitive) {
        d3d_log_line("INITIALIZE D3D 2 \n");
        d3d.d3d2 = d3d.d3d->QueryDirect3D2();
        if (!d3d_report_error(d3d.d3d2->CreateDevice(*device->guid, target, d3d.d3d_device2))) return NOT_MADE;
    }
    d3d_viewports_create(ctx);
    return ctx.use_draw_primitive && !d3d_dp_bind(true, ctx) ? NOT_MADE : nullptr;
}

void d3d_device_release(EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    d3d_viewports_release(ctx);
    d3d.d3d_device2 = nullptr;
    d3d.d3d2 = nullptr;
    d3d.d3d_device = nullptr;
    d3d.zbuffer = nullptr;
}

bool d3d_dp_bind(bool set_target, EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    if (!d3d.d3d_device2 || !d3d.viewport2 || !d3d.surfaces[1]) return false;
    if (set_target && !d3d_report_error(d3d.d3d_device2->SetRenderTarget(*d3d.surfaces[1]))) return false;
    return d3d_report_error(d3d.d3d_device2->SetCurrentViewport(*d3d.viewport2));
}

void d3d_pixel_format_from_ddpf(const DDPixelFormat& source, TextureFormat& out) {
    out.palette_bits = 0;
    for (auto [flag, bits] : INDEX_WIDTHS) {
        if (source.flags & flag) out.palette_bits = bits;
    }
    out.paletted = out.palette_bits > 0;
    out.indexed_to_8 = source.flags & DDPF_PALETTEINDEXEDTO8;
    if (source.flags & DDPF_RGB) {
        d3d_pixel_format_from_masks(source.bits, source.red_mask, source.green_mask, source.blue_mask,
                                    source.alpha_mask, out);
    }
}

DDPixelFormat d3d_pixel_format_to_ddpf(const TextureFormat& format) {
    uint32_t flags = format.indexed_to_8 ? DDPF_RGB | DDPF_PALETTEINDEXEDTO8 : DDPF_RGB;
    for (auto [flag, bits] : INDEX_WIDTHS) {
        if (format.palette_bits == bits) flags |= flag;
    }
    return {flags, format.bits_per_pixel, format.red.mask, format.green.mask, format.blue.mask, format.alpha.mask};
}
