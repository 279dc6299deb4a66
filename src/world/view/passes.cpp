/*
 * Sends the filled batches to the graphics in one fixed order: ground and sky, models, overlays,
 * message windows while any is open, and at last the fade. The batches are read from wm_textures,
 * so an update has to fill them first. The stages share the graphics' render pass and bilinear
 * state, and those that draw batches set what they need instead of counting on the stage before.
 */
#include "world/view/passes.h"

#include "graphics/draw.h"
#include "graphics/scene_matrices.h"
#include "model/projection.h"
#include "ui/dialogue.h"
#include "ui/message_window.h"
#include "world/camera.h"
#include "world/entities/model_lists.h"
#include "world/mode.h"
#include "world/view/textures.h"

namespace {

void draw_all(std::span<const Batch> batches, EngineContext& ctx) {
    for (const Batch& batch : batches) d3d_sfx_batch_draw(batch.get(), ctx);
}

void draw(const Batch& batch, EngineContext& ctx) { d3d_sfx_batch_draw(batch.get(), ctx); }

void draw_ground_and_sky(EngineContext& ctx) {
    gfx_set_render_pass(RenderPass::Scene3d, ctx);
    // An animated number is null in the terrain list; its triangles go to the batch of the frame
    // that is shown, so both lists are needed for a whole ground.
    draw_all(wm_textures.frames, ctx);
    draw_all(wm_textures.terrain, ctx);
    draw(wm_textures.sky, ctx);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    draw(wm_textures.chaser, ctx);

    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    draw(wm_textures.sky_band, ctx);
    draw(wm_textures.sky_sprite, ctx);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    draw(wm_textures.shadow, ctx);
}

// The graphics project the models as wm_project does all else.
void draw_models(EngineContext& ctx) {
    psx_set_projection_offset(wm_camera.shift_x, wm_camera.shift_y);
    psx_set_geom_screen(wm_camera.projection_distance);
    mat_model_set(mat_identity(), ctx);
    gfx_set_render_pass(RenderPass::Scene3d, ctx);
    wm_models_draw(ctx);
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    gfx_deferred_draw(ctx);
}

void draw_overlays(EngineContext& ctx) {
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    draw_all(wm_textures.particles, ctx);
    gfx_set_render_state(STATE_BILINEAR, true, ctx);
    draw_all(wm_textures.snow, ctx);
    for (const Batch* map :
         {&wm_textures.large_map, &wm_textures.radar, &wm_textures.markers, &wm_textures.view_cone}) {
        draw(*map, ctx);
    }
}

void draw_windows(EngineContext& ctx) {
    win_msg_set_y_offset(0);
    win_msg_draw_all(MessageWindows);
    win_msg_flush();
    // Set after the windows are flushed, so that the fade, which is drawn next, is placed by the
    // map's display area.
    gfx_set_viewport(wm_display.x, wm_display.y, wm_display.width, wm_display.height, ctx);
}

}  // namespace

// The batches that a kind of map doesn't have are null.
void wm_draw_passes(EngineContext& ctx) {
    gfx_set_render_state(STATE_ADDRESS_WRAP, true, ctx);
    draw_ground_and_sky(ctx);
    draw_models(ctx);
    draw_overlays(ctx);
    if (msgwin_any_open()) draw_windows(ctx);
    // The depth sort ends before the fade is drawn, so the fade comes last and covers the windows
    // too.
    gfx_depth_sort_end_frame(ctx);
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    draw(wm_textures.fade, ctx);
}
