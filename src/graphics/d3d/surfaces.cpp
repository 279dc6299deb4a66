// Locking and presenting the display's buffers, and getting them back when they were lost.

#include <algorithm>

#include "engine/log.h"
#include "graphics/d3d/device.h"
#include "graphics/d3d/driver.h"
#include "graphics/startup.h"

namespace {

// A null surface counts as usable, so optional ones need no check. Restoring gives back the memory
// but not what was in it, so the content has to be drawn again.
bool restore_if_lost(IDirectDrawSurface* surface) {
    return !surface || surface->IsLost() != DDERR_SURFACELOST || d3d_report_error(surface->Restore());
}

// `BackWithFormat` is the back buffer too; it only asks `d3d_lock_surface` to record the pixel
// format as well.
IDirectDrawSurface* display_surface(SurfaceIndex index) {
    return eng_surface(static_cast<int>(index == SurfaceIndex::BackWithFormat ? SurfaceIndex::Back : index));
}

// In a window, the part that both the client area and the buffer cover: a 1024x500 client area on
// an 800x600 buffer gives 800x500.
DDRect visible_area(const EngineContext& ctx) {
    if (ctx.fullscreen) return {0, 0, ctx.display_width, ctx.display_height};
    return {0, 0, std::min(ctx.client_width, ctx.display_width), std::min(ctx.client_height, ctx.display_height)};
}

void flip_chain(IDirectDrawSurface& front) {
    DDResult result = front.Flip();
    while (result == DDERR_WASSTILLDRAWING) result = front.Flip();
    // The flip is not repeated after a restore, so this frame isn't shown.
    if (result == DDERR_SURFACELOST) front.Restore();
}

void copy_into_window(IDirectDrawSurface& front, IDirectDrawSurface& back, const EngineContext& ctx) {
    // Kept in a variable so that the back buffer is restored even if the front one fails.
    bool front_usable = restore_if_lost(&front);
    if (!restore_if_lost(&back) || !front_usable) return;
    DDRect from = visible_area(ctx);
    // Same size as the source, so nothing is scaled: 640x480 at window position 100, 50 goes to
    // 100, 50, 740, 530.
    DDRect to = {ctx.window_x, ctx.window_y, ctx.window_x + from.width(), ctx.window_y + from.height()};
    d3d_report_error(front.Blt(&to, back, &from));
}

}  // namespace

// The result points to `last_lock`, which the next successful lock overwrites. Each success needs
// a `d3d_unlock_surface` with an index for the same surface.
const SurfaceLock* d3d_lock_surface(SurfaceIndex index) {
    IDirectDrawSurface* surface = display_surface(index);
    if (!surface) return nullptr;
    EngineContext& ctx = *eng_context_get();
    D3dState& d3d = d3d_state(ctx);
    // In fullscreen the back buffer belongs to the front one's flip chain and is restored through
    // it.
    if (!restore_if_lost(ctx.fullscreen ? d3d.surfaces[0].get() : surface)) return nullptr;

    DDRect area = visible_area(ctx);
    DDSurfaceDesc desc;
    if (!d3d_report_error(surface->Lock(&area, desc))) return nullptr;

    TextureFormat& screen = ctx.gfx->screen_format;
    screen.width = desc.width;
    screen.height = desc.height;
    screen.pitch = desc.pitch;
    screen.pixels = desc.pixels;
    if (index == SurfaceIndex::BackWithFormat) d3d_pixel_format_from_ddpf(desc.format, screen);
    d3d.last_lock = {desc.width, desc.height, desc.pitch, desc.pixels, desc.format.bits};
    return &d3d.last_lock;
}

// Tells whether there was a surface, not whether unlocking worked.
bool d3d_unlock_surface(SurfaceIndex index) {
    IDirectDrawSurface* surface = display_surface(index);
    if (surface) surface->Unlock();
    return surface != nullptr;
}

void d3d_flip(EngineContext& ctx) {
    auto& surfaces = d3d_state(ctx).surfaces;
    if (ctx.fullscreen) {
        if (surfaces[0]) flip_chain(*surfaces[0]);
    } else if (surfaces[0] && surfaces[1]) {
        copy_into_window(*surfaces[0], *surfaces[1], ctx);
    }
}

bool d3d_surfaces_check(EngineContext& ctx) {
    if (ctx.driver_type != DriverType::Direct3D) return true;
    D3dState& d3d = d3d_state(ctx);
    bool usable = true;
    for (IDirectDrawSurface* surface : {d3d.surfaces[0].get(), d3d.surfaces[1].get(), d3d.zbuffer.get()}) {
        // `&=` rather than `&&`, so that a failure doesn't keep the remaining surfaces from being
        // restored.
        usable &= restore_if_lost(surface);
    }
    return usable;
}
