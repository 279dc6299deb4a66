/*
 * Fills the driver table for OpenGL and opens and closes scenes. Beginning a scene makes the
 * context current, raises `scene_open` and sets the render pass; ending it lowers the flag and
 * flushes, while flip presents the picture. Preparing and lighting drawables goes to the d3d_
 * functions, and gl_drawing_ops_fill adds the entries that send vertices.
 */
#include "graphics/gl/driver.h"

#include "graphics/draw.h"
#include "graphics/gl/state.h"

namespace {

bool gl_begin_scene(RenderPass pass, EngineContext& ctx) {
    // Scenes do not nest: a second begin fails. The flag is raised only once the context is
    // current, so a failure leaves the scene closed.
    if (ctx.gfx->scene_open || !opengl_make_current()) return false;
    ctx.gfx->scene_open = true;
    gfx_set_render_pass(pass, ctx);
    return true;
}

void gl_end_scene(EngineContext& ctx) {
    // The exchange clears the flag and tells whether it was set, so an end without a begin flushes
    // nothing.
    if (std::exchange(ctx.gfx->scene_open, false)) glFlush();
}

}  // namespace

bool gl_driver_ops_fill(EngineContext& ctx) {
    DriverOps& ops = ctx.gfx->driver_ops;
    ops.init = gl_setup_pixel_format;
    ops.shutdown = gl_shutdown;

    ops.lock_surface = [](SurfaceIndex) -> const SurfaceLock* { return nullptr; };
    ops.unlock_surface = [](SurfaceIndex) { return true; };
    ops.flip = [](EngineContext&) { opengl_present(); };
    ops.clear = gl_clear;
    ops.clear_all = [](EngineContext& context) { gl_clear(true, true, true, context); };
    ops.set_viewport = gl_set_viewport;
    ops.set_background = [](const FloatColour& unit, EngineContext& context) { gl_state(context).background = unit; };

    ops.drawable_prepare = d3d_dp_drawable_prepare;
    ops.drawable_load_group = d3d_dp_drawable_load_group;
    ops.light_drawable = d3d_light_drawable;
    ops.set_matrix = [](MatrixType type, const MATRIX& matrix, MatrixSet& set, EngineContext&) {
        mat_set_put(type, matrix, set);
    };

    ops.texture_unload = gl_texture_unload;
    ops.texture_load = gl_texture_load;
    ops.set_palette = gl_set_palette;
    ops.write_palette = gl_write_palette;

    ops.get_blend_mode = gl_get_blend_mode;
    ops.set_render_state = [](StateId id, bool on, EngineContext& context) { gl_switches(context).on[id] = on; };
    ops.apply_render_state = ops.apply_prim_state = ops.apply_prim_state_textured = gl_apply_render_state;
    ops.apply_preset_state = gl_apply_preset_state;

    ops.set_pass = gfx_enter_pass;
    ops.begin_scene = gl_begin_scene;
    ops.end_scene = gl_end_scene;
    // Both entries can be called like the others, but do nothing.
    ops.draw_deferred = [](DepthSortItem&) {};
    ops.flush_deferred = [](EngineContext&) {};
    gl_drawing_ops_fill(ops);
    return true;
}
