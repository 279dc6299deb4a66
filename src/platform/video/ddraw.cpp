/*
 * Answers questions about the display and makes surfaces, palettes and clippers. The display mode
 * is one pointer for the whole process, not kept per object, so a mode set through one IDirectDraw
 * counts for the others too. Setting it changes no existing surface: CreateSurface reads it when
 * it makes a primary surface, so the mode has to be set first. Formats, sizes and palette flags
 * are checked before anything is made, and a call refused for them leaves `out` as it was.
 */
#include "platform/video/ddraw.h"

#include <algorithm>

#include "platform/video/d3d.h"

namespace {

constexpr uint32_t VIDEO_MEMORY = 256 << 20;  // only reported; nothing is counted against it
constexpr DDPixelFormat DEPTH_FORMAT{.bits = 32};

// A pitch is two bytes for each pixel: 640 * 2 = 1280. The first entry is the mode at the start
// and the one that RestoreDisplayMode goes back to.
constexpr DDSurfaceDesc DISPLAY_MODES[] = {
    {.width = 640, .height = 480, .pitch = 1280},
    {.width = 320, .height = 240, .pitch = 640},
};
const DDSurfaceDesc* display_mode = &DISPLAY_MODES[0];

// A depth buffer is judged by `zbuffer_depth` alone, so its `format` may hold anything;
// CreateSurface fills that in.
bool is_supported(const DDSurfaceDesc& desc) {
    if (desc.caps & DDSCAPS_ZBUFFER) return desc.zbuffer_depth == DEPTH_FORMAT.bits;
    return desc.format == DDFORMAT_PALETTE8 || desc.format == DDFORMAT_R5G6B5 || desc.format == DDFORMAT_A8R8G8B8;
}

// The smallest size wins when several flags are set: 1BIT with 8BIT gives 2. The result is 0 when
// no size is named, which CreatePalette refuses.
int palette_size(uint32_t caps) {
    if (caps & DDPCAPS_1BIT) return 2;
    if (caps & DDPCAPS_2BIT) return 4;
    if (caps & DDPCAPS_4BIT) return 16;
    return caps & DDPCAPS_8BIT ? 256 : 0;
}

}  // namespace

std::vector<DDDeviceEntry> DirectDrawEnumerate() { return {{std::nullopt, "display", "Primary display"}}; }

DDResult DirectDrawCreate(const DDGuid* guid, Ref<IDirectDraw>& out) {
    if (guid) return DDERR_NOTFOUND;
    out = new IDirectDraw;
    return DD_OK;
}

Ref<IDirectDraw2> IDirectDraw::QueryDirectDraw2() { return new IDirectDraw2; }

Ref<IDirect3D> IDirectDraw::QueryDirect3D() { return new IDirect3D; }

void IDirectDraw::GetCaps(DDCaps& hardware, DDCaps& emulation) const {
    hardware = {
        .caps = DDCAPS_3D | DDCAPS_BLT | DDCAPS_BLTSTRETCH | DDCAPS_CANBLTSYSMEM | DDCAPS_COLORKEY | DDCAPS_PALETTE,
        .caps2 = DDCAPS2_NOPAGELOCKREQUIRED | DDCAPS2_WIDESURFACES,
        .palette_caps = DDPCAPS_1BIT | DDPCAPS_2BIT | DDPCAPS_4BIT | DDPCAPS_8BIT | DDPCAPS_ALLOW256,
        .video_memory_total = VIDEO_MEMORY,
        .video_memory_free = VIDEO_MEMORY,
        .surface_caps = DDSCAPS_3DDEVICE | DDSCAPS_BACKBUFFER | DDSCAPS_COMPLEX | DDSCAPS_FLIP | DDSCAPS_FRONTBUFFER |
                        DDSCAPS_OFFSCREENPLAIN | DDSCAPS_PALETTE | DDSCAPS_PRIMARYSURFACE | DDSCAPS_SYSTEMMEMORY |
                        DDSCAPS_TEXTURE | DDSCAPS_VIDEOMEMORY | DDSCAPS_ZBUFFER,
    };
    emulation = {};
}

void IDirectDraw::GetAvailableVidMem(uint32_t& total, uint32_t& free) const { total = free = VIDEO_MEMORY; }

DDResult IDirectDraw::SetCooperativeLevel(uint32_t flags) {
    return flags == DDSCL_NORMAL || flags == (DDSCL_FULLSCREEN | DDSCL_EXCLUSIVE) ? DD_OK : DDERR_INVALIDPARAMS;
}

std::vector<DDSurfaceDesc> IDirectDraw::EnumDisplayModes() const {
    return {std::begin(DISPLAY_MODES), std::end(DISPLAY_MODES)};
}

DDResult IDirectDraw::SetDisplayMode(int width, int height, int depth) {
    for (const DDSurfaceDesc& mode : DISPLAY_MODES) {
        if (mode.width != width || mode.height != height || mode.format.bits != depth) continue;
        display_mode = &mode;
        return DD_OK;
    }
    return DDERR_INVALIDMODE;
}

void IDirectDraw::RestoreDisplayMode() { display_mode = &DISPLAY_MODES[0]; }

DDResult IDirectDraw::CreateSurface(const DDSurfaceDesc& desc, Ref<IDirectDrawSurface>& out) {
    // This tests the format that was asked for, even for a primary surface, whose format is
    // replaced below.
    if (!is_supported(desc)) return DDERR_INVALIDPIXELFORMAT;
    DDSurfaceDesc made = desc;
    bool is_primary = desc.caps & DDSCAPS_PRIMARYSURFACE;
    if (desc.caps & DDSCAPS_ZBUFFER) made.format = DEPTH_FORMAT;
    if (is_primary) {
        made.width = display_mode->width;
        made.height = display_mode->height;
        made.format = display_mode->format;
    }
    if (!(desc.caps & DDSCAPS_SYSTEMMEMORY)) made.caps |= DDSCAPS_VIDEOMEMORY;
    // Checked after the display mode is filled in, so a primary surface may be asked for without a
    // size.
    if (std::min(made.width, made.height) < 1 || std::max(made.width, made.height) > IDirectDrawSurface::MAX_SIDE) {
        return DDERR_INVALIDPARAMS;
    }

    out = new IDirectDrawSurface(made);
    if (is_primary && (desc.caps & DDSCAPS_FLIP) && desc.back_buffer_count > 0) {
        // The back buffer has the size and format of the first surface, but is neither primary nor
        // front and reports no back buffers of its own.
        made.caps = (made.caps & ~(DDSCAPS_PRIMARYSURFACE | DDSCAPS_FRONTBUFFER)) | DDSCAPS_BACKBUFFER;
        made.back_buffer_count = 0;
        out->back_buffer_ = new IDirectDrawSurface(made);
    }
    return DD_OK;
}

DDResult IDirectDraw::CreatePalette(uint32_t caps, std::span<const PaletteEntry> entries,
                                    Ref<IDirectDrawPalette>& out) {
    int size = palette_size(caps);
    if (size == 0) return DDERR_INVALIDPARAMS;
    out = new IDirectDrawPalette(size);
    // `first` must not be asked for more than there is, hence the smaller count: 256 entries for a
    // 4-bit palette give 16, and 3 entries give 3.
    return out->SetEntries(0, entries.first(std::min<size_t>(entries.size(), size)));
}

Ref<IDirectDrawClipper> IDirectDraw::CreateClipper() { return new IDirectDrawClipper; }
