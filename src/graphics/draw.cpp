/*
 * Passes the modules' drawing calls on to the driver through the table of functions in
 * ctx.gfx->driver_ops. Several calls do some work first: they store values in the context for
 * later use, ignore null or out-of-range arguments, or walk the deferred list. Calls without a
 * context parameter use the current one from eng_context_get. The gpu_ setters do not reach the
 * driver; they only fill the global gpu_draw_settings, which the next primitive packet reads.
 */
#include "graphics/draw.h"

#include "engine/main_loop.h"
#include "graphics/state.h"
#include "graphics/texture.h"

GpuDrawSettings gpu_draw_settings;

namespace {

// For the calls that take no context, such as locking, lighting and palettes. A current context
// with its graphics part must exist by then.
DriverOps& current_ops() { return gfx_driver_ops(*eng_context_get()); }

// Relies on the presets from Half to None being one unbroken run of values. It also guards the
// index into blend_presets, so a new preset has to lie inside that run.
bool is_preset(BlendMode mode) { return mode >= BlendMode::Half && mode <= BlendMode::None; }

void apply_deferred_effect(const DeferredItem& item) {
    const MeshEffect& effect = *item.effect;
    if (effect.use_callback && effect.callback) {
        // Two separate tests: an item that has both matrices calls the callback twice, the matrix
        // held by the item first.
        if (item.matrix) effect.callback(*item.matrix);
        if (item.matrix_pointer) effect.callback(*item.matrix_pointer);
    }
    // Runs with or without a callback, and after it, so what the callback has set up is in place
    // by then.
    d3d_mesh_effect_group(item.group, *item.drawable, effect);
}

}  // namespace

DriverOps& gfx_driver_ops(EngineContext& ctx) { return ctx.gfx->driver_ops; }

void gfx_instances_begin_frame(EngineContext& ctx) { gfx_instance_pool_next_frame(*ctx.gfx->instance_pool); }
void gfx_sfx_pool_begin_frame(EngineContext& ctx) { d3d_sfx_pool_reset(*ctx.gfx->sfx_pool); }
void gfx_deferred_reset(EngineContext& ctx) { ctx.gfx->deferred_list.clear(); }

void gfx_depth_sort_begin_frame(EngineContext& ctx) {
    // The flag is read again at the end of the frame. If it is switched on in between, the list
    // has not been cleared and still holds items from an earlier frame.
    if (ctx.depth_sort_enabled) gfx_depth_sort_clear(*ctx.gfx->depth_sort);
}

// Meant to run before anything is drawn: the queues hold pointers to what the last frame drew, so
// old entries must go before new ones are added.
void gfx_frame_pools_reset(EngineContext& ctx) {
    gfx_instances_begin_frame(ctx);
    gfx_sfx_pool_begin_frame(ctx);
    gfx_depth_sort_begin_frame(ctx);
    gfx_deferred_reset(ctx);
}

bool gfx_begin_scene(RenderPass pass, EngineContext& ctx) { return gfx_driver_ops(ctx).begin_scene(pass, ctx); }
void gfx_set_render_pass(RenderPass pass, EngineContext& ctx) { gfx_driver_ops(ctx).set_pass(pass, ctx); }
void gfx_end_scene(EngineContext& ctx) { gfx_driver_ops(ctx).end_scene(ctx); }

void gfx_present(EngineContext& ctx) {
    if (!ctx.present_enabled) return;
    gfx_driver_ops(ctx).flip(ctx);
    // Sampled after the flip, and skipped with it, so only presented frames count towards the
    // rate.
    eng_frame_rate_sample(ctx);
}

void gfx_clear(bool colour, bool depth, bool viewport_only, EngineContext& ctx) {
    gfx_driver_ops(ctx).clear(colour, depth, viewport_only, ctx);
}

void gfx_clear_all(EngineContext& ctx) { gfx_driver_ops(ctx).clear_all(ctx); }

void gfx_set_background_color(const FloatColour& unit, EngineContext& ctx) {
    DriverOps& ops = gfx_driver_ops(ctx);
    // Kept in the table as well as passed on, so the colour can be read back later without asking
    // the driver.
    ops.background.colour = unit;
    ops.set_background(unit, ctx);
}

void gfx_set_viewport(int x, int y, int width, int height, EngineContext& ctx) {
    ctx.viewport_x = x;
    ctx.viewport_y = y;
    ctx.viewport_width = width;
    ctx.viewport_height = height;
    // The right and bottom edges are inclusive: x = 0 with a width of 640 gives 639. All fields
    // are set before the calls below, as mat_projection_rebuild gets nothing but the context.
    ctx.viewport_right = x + width - 1;
    ctx.viewport_bottom = y + height - 1;
    gfx_driver_ops(ctx).set_viewport(x, y, width, height, ctx);
    mat_projection_rebuild(ctx);
}

float gfx_aspect_ratio(const EngineContext& ctx) {
    // A 640 x 480 viewport gives 0.75. Before a viewport is set the display's size stands in, and
    // without that the result is 1, so no width of zero is ever divided by.
    if (ctx.viewport_width > 0) return float(ctx.viewport_height) / float(ctx.viewport_width);
    if (ctx.display_width > 0) return float(ctx.display_height) / float(ctx.display_width);
    return 1;
}

const SurfaceLock* gfx_lock_surface(SurfaceIndex surface) { return current_ops().lock_surface(surface); }
bool gfx_unlock_surface(SurfaceIndex surface) { return current_ops().unlock_surface(surface); }

TextureFormat gfx_locked_picture(const EngineContext& ctx) {
    TextureFormat screen = ctx.gfx->screen_format;
    // Only the pixels and the pitch are replaced. Size and pixel format stay those of the screen,
    // so a driver's own frame has to share them.
    if (const SurfaceLock& own = ctx.gfx->own_frame; own.pixels) {
        screen.pixels = own.pixels;
        screen.pitch = own.pitch;
    }
    return screen;
}

void gfx_set_render_state(StateId id, bool on, EngineContext& ctx) {
    // An id outside the range is ignored without a report.
    if (id >= 0 && id < STATE_ID_COUNT) gfx_driver_ops(ctx).set_render_state(id, on, ctx);
}

void gfx_set_blend_mode(BlendMode preset, EngineContext& ctx) {
    if (is_preset(preset)) gfx_driver_ops(ctx).apply_preset_state(preset, ctx);
}

void gfx_apply_state_block(RenderState* state, EngineContext& ctx) {
    if (state) gfx_driver_ops(ctx).apply_render_state(*state, ctx);
}

void gfx_apply_state_block_dp(RenderState* state, EngineContext& ctx) {
    if (state) gfx_driver_ops(ctx).apply_prim_state(*state, ctx);
}

void gfx_apply_state_block_checked(RenderState* state, EngineContext& ctx) {
    if (state) gfx_driver_ops(ctx).apply_prim_state_textured(*state, ctx);
}

void gfx_apply_prim_state_flat(EngineContext& ctx) {
    gfx_apply_state_block_dp(&ctx.gfx->state_blocks->flat_primitive, ctx);
}

void gfx_apply_prim_state_gouraud(EngineContext& ctx) {
    gfx_apply_state_block_dp(&ctx.gfx->state_blocks->gouraud_primitive, ctx);
}

void gfx_override_blend_mode(BlendMode mode, EngineContext& ctx) {
    // Points at the preset inside the context rather than copying it. A mode that is no preset
    // leaves an earlier override in force.
    if (is_preset(mode)) ctx.gfx->blend_override = &ctx.gfx->blend_presets[int(mode)];
}

// Overrides do not nest: this drops the current one and does not bring back the one before it.
void gfx_end_blend_override(EngineContext& ctx) { ctx.gfx->blend_override = nullptr; }

void gfx_set_transform(MatrixType type, const MATRIX& matrix, MatrixSet* set, EngineContext& ctx) {
    if (set) gfx_driver_ops(ctx).set_matrix(type, matrix, *set, ctx);
}

void gfx_light_drawable(Drawable* drawable, LightSet* lights) { current_ops().light_drawable(drawable, lights); }
void gfx_draw(Drawable* drawable, EngineContext& ctx) { gfx_driver_ops(ctx).draw_drawable(drawable, ctx); }
void gfx_draw_batch_drawable(SfxBatch* batch, EngineContext& ctx) { gfx_driver_ops(ctx).draw_object(batch, ctx); }
void gfx_deferred_draw(EngineContext& ctx) { gfx_draw_deferred_list(ctx.gfx->deferred_list, ctx); }

void gfx_draw_deferred_list(const std::vector<DeferredItem>& list, EngineContext& ctx) {
    // By index and by copy, since an effect's callback may draw and so make the list grow.
    for (size_t i = 0; i < list.size(); i++) {
        const DeferredItem item = list[i];
        // The effect works on the group that is drawn next, so it has to come first.
        if (item.effect) apply_deferred_effect(item);
        gfx_driver_ops(ctx).draw_drawable_group(item, ctx);
    }
}

void gfx_depth_sort_end_frame(EngineContext& ctx) {
    if (ctx.depth_sort_enabled) gfx_depth_sort_draw(*ctx.gfx->depth_sort, ctx);
}

void gfx_flush_deferred(EngineContext& ctx) { gfx_driver_ops(ctx).flush_deferred(ctx); }

bool gfx_store_palette_entries(int first, int count, std::span<const uint32_t> colours, int destination,
                               Palette* palette, TextureObject* texture) {
    return current_ops().write_palette(first, count, colours, destination, palette, texture);
}

bool gfx_select_palette_row(int row, TextureObject* texture) {
    if (!texture || !texture->palette) return false;
    int length = texture->palette->entries_per_palette;
    // Rows lie one after another in the palette: with 16 entries a row, row 3 starts at entry 48.
    // The row number itself is not checked here.
    return current_ops().set_palette(row * length, length, 0, texture->palette.get(), texture);
}

void gfx_set_partial_present(bool on, EngineContext& ctx) { ctx.gfx->partial_present = on; }

void gfx_set_present_rect(int index, int x, int y, int width, int height, EngineContext& ctx) {
    // The cast turns a negative index into a huge one, so a single comparison catches both ends.
    if (size_t(index) >= ctx.gfx->present_rects.size()) return;
    PresentRect& rect = ctx.gfx->present_rects[index];
    // The rectangle's enabled flag is carried over, so moving a rectangle does not switch it on or
    // off.
    rect = {rect.enabled, x, y, width, height};
}

void gfx_offset_vertex_uv(float du, float dv, std::span<Vertex> vertices) {
    // Changes the vertices in place, so repeated calls add up; coordinates are not wrapped back
    // into 0 to 1.
    for (Vertex& vertex : vertices) {
        vertex.u += du;
        vertex.v += dv;
    }
}

// Sets only the first depth and leaves per_vertex as it is, so the pair serves all vertices only
// while per_vertex is off.
void gpu_set_screen_depth(float z, float rhw) {
    gpu_set_screen_mode(true);
    gpu_set_screen_z(z);
    gpu_set_screen_rhw(rhw);
}

void gpu_set_screen_depth4(float z0, float w0, float z1, float w1, float z2, float w2, float z3, float w3) {
    // Replaces the whole structure, so nothing of an earlier setting remains.
    gpu_draw_settings = {.screen_mode = true, .per_vertex = true, .z = {z0, z1, z2, z3}, .rhw = {w0, w1, w2, w3}};
}

void gpu_set_screen_mode(bool on) { gpu_draw_settings.screen_mode = on; }
void gpu_set_screen_z(float z) { gpu_draw_settings.z[0] = z; }
void gpu_set_screen_rhw(float rhw) { gpu_draw_settings.rhw[0] = rhw; }
