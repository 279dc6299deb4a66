// The least that an outside driver must be for the graphics to start. It draws nothing, and tells what it was asked to
// do through the window's title.
#include "graphics/driver_library.h"
#include "graphics/state.h"

namespace {

// The engine's functions reach the driver only through this table. It is set in
// new_dll_graphics_driver, before the engine can call start or load.
const EngineServices* services;

// Names a screen format and one paletted texture format, then starts the title, which grows to
// "init flip shutdown" after one frame and a shutdown.
bool start(EngineContext& ctx) {
    ctx.gfx->screen_format = services->pixel_format_from_desc(PIXELS_RGB_565);
    services->texture_format_add(services->pixel_format_from_desc(PIXELS_PALETTED_8), ctx);
    ctx.window_title = "init";
    return true;
}

std::shared_ptr<TextureObject> load(std::shared_ptr<TextureObject>, std::shared_ptr<TextureSet> set,
                                    const TextureFormat& format) {
    auto texture = services->texture_alloc();
    texture->texture_set = std::move(set);
    // The texture is handed out only once its palette exists; otherwise the result is null and the
    // new texture is released.
    return services->texture_palette_create(format.bits_per_pixel, *texture) ? texture : nullptr;
}

}  // namespace

extern "C" DriverOps* new_dll_graphics_driver(EngineContext& ctx) {
    services = ctx.services;
    // The record comes from the engine's own allocator, and the entries below fill it. A null
    // surface lock or blend record tells the caller that there is none.
    DriverOps* ops = services->driver_ops_alloc();
    ops->init = start;
    ops->shutdown = [](EngineContext& context) { context.window_title += " shutdown"; };
    ops->flip = [](EngineContext& context) { context.window_title += " flip"; };
    ops->texture_load = load;
    ops->lock_surface = [](SurfaceIndex) -> const SurfaceLock* { return nullptr; };
    ops->clear_all = [](EngineContext&) {};
    ops->set_viewport = [](int, int, int, int, EngineContext&) {};
    ops->set_background = [](const FloatColour&, EngineContext&) {};
    ops->set_matrix = [](MatrixType, const MATRIX&, MatrixSet&, EngineContext&) {};
    ops->drawable_prepare = [](Drawable&) { return true; };
    ops->get_blend_mode = [](BlendMode, EngineContext&) -> const BlendRecord* { return nullptr; };
    return ops;
}
