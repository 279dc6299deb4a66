#include "graphics/d3d/driver.h"

#include "graphics/d3d/execute_buffers.h"
#include "graphics/draw.h"
#include "graphics/state.h"

bool d3d_driver_ops_fill(EngineContext& ctx) {
    DriverOps& ops = ctx.gfx->driver_ops;
    // The engine itself makes and releases the device.
    ops.init = [](EngineContext&) { return true; };
    ops.shutdown = [](EngineContext&) {};

    ops.lock_surface = d3d_lock_surface;
    ops.unlock_surface = d3d_unlock_surface;
    ops.flip = d3d_flip;
    ops.clear = d3d_clear;
    ops.clear_all = [](EngineContext& context) { gfx_clear(true, true, true, context); };
    ops.set_viewport = d3d_set_viewport;
    ops.set_background = d3d_set_background;
    ops.set_matrix = d3d_set_matrix;

    ops.texture_unload = d3d_texture_unload;
    ops.texture_load = d3d_texture_load;
    ops.set_palette = d3d_set_palette;
    ops.write_palette = d3d_write_palette;
    ops.get_blend_mode = d3d_get_blend_mode;
    ops.light_drawable = d3d_light_drawable;

    ops.set_render_state = d3d_set_render_state;
    ops.apply_render_state = d3d_dp_apply_render_state;
    ops.apply_prim_state = [](RenderState& state, EngineContext& context) { gfx_apply_state_block(&state, context); };
    ops.apply_prim_state_textured = d3d_apply_prim_state_textured;
    ops.apply_preset_state = d3d_apply_preset_state;

    ops.draw_drawable = d3d_draw_drawable;
    ops.draw_object = [](SfxBatch* batch, EngineContext& context) {
        if (batch) gfx_draw(batch->drawable.get(), context);
    };
    ops.set_pass = d3d_set_pass;
    ops.begin_scene = d3d_begin_scene;
    ops.end_scene = d3d_end_scene;
    ops.flush_deferred = d3d_flush_deferred;
    d3d_sprite_ops_fill(ops);

    if (ctx.use_draw_primitive) {
        ops.drawable_prepare = d3d_dp_drawable_prepare;
        ops.drawable_load_group = d3d_dp_drawable_load_group;
        ops.draw_drawable_group = d3d_draw_group_dp;
    } else {
        ops.drawable_prepare = d3d_eb_drawable_prepare;
        ops.drawable_load_group = d3d_eb_drawable_load_group;
        ops.draw_drawable_group = d3d_draw_group_eb;
        ctx.gfx->group_lock_hooks = {.lock = d3d_eb_group_vertices};
    }
    return true;
}
