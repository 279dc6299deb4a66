// The projection, and the order in which things reach the screen.
#include "minigames/submarine/view/view.h"

#include "engine/config.h"
#include "graphics/draw.h"
#include "minigames/submarine/view/hud.h"
#include "minigames/submarine/view/scene.h"
#include "model/projection.h"

namespace {

void set_viewport(int shrink, EngineContext& ctx) {
    const auto [x, y, width, height] = app_picture_area();
    gfx_set_viewport(x + 4 * shrink, y + 3 * shrink, width - 8 * shrink, height - 6 * shrink, ctx);
}

void draw_two_sided(const SubBatch& batch, EngineContext& ctx) {
    gfx_set_render_state(STATE_NO_CULLING, true, ctx);
    d3d_sfx_batch_draw(batch.get(), ctx);
    gfx_set_render_state(STATE_NO_CULLING, false, ctx);
}

void flush_scene(const SubBatches& batches, EngineContext& ctx) {
    gfx_set_render_pass(RenderPass::Scene3d, ctx);
    for (const SubBatch* batch : {&batches.seabed, &batches.seabed_clipped, &batches.lines, &batches.craft})
        d3d_sfx_batch_draw(batch->get(), ctx);
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    d3d_sfx_batch_draw(batches.mines.get(), ctx);
    draw_two_sided(batches.columns, ctx);
    draw_two_sided(batches.trails, ctx);
}

}  // namespace

void submarine_view_setup(EngineContext& ctx) {
    ctx.aspect_height = 0;
    ctx.sprite_half_texel = ctx.depth_sort_enabled = false;
    set_viewport(0, ctx);
    mat_model_set(mat_identity(), ctx);
    mat_view_set(mat_identity(), ctx);
    mat_projection_set(45, SUB_NEAR_PLANE, SUB_FAR_PLANE, 0, 0, 640, 480, ctx);
    psx_set_fov_reference(240);

    constexpr uint32_t ON = state_bits(STATE_DEPTH_TEST, STATE_DEPTH_WRITE, STATE_DITHER);
    for (int id = 0; id < STATE_ID_COUNT; id++) gfx_set_render_state(StateId(id), ON & state_bits(id), ctx);
}

void submarine_draw(const SubState& state, const SubBatches& batches, EngineContext& ctx) {
    const SubCamera& camera = state.camera;
    ctx.far_plane = camera.far_plane;
    set_viewport(camera.shrink, ctx);
    psx_apply_projection_offset(camera.shown_shake.x, camera.shown_shake.y);
    psx_set_geom_screen(camera.now.projection_distance);

    const SubScene scene = {state, batches, mat_model_to_screen(psx_matrix_to_float_transposed(camera.matrix))};
    submarine_draw_seabed(scene, ctx.driver_type);
    submarine_draw_all_craft(scene);
    submarine_draw_depth_line(scene);
    submarine_draw_depth_poles(scene);
    if (!state.is_over()) submarine_draw_target_markers(scene);
    submarine_draw_mines(scene);
    submarine_draw_torpedo_trails(scene);
    flush_scene(batches, ctx);

    // The instruments keep the whole screen.
    if (camera.shrink) set_viewport(0, ctx);
    submarine_hud_draw(state, batches);
    submarine_hud_flush(batches, ctx);
}
