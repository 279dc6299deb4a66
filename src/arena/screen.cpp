/*
 * Fits the battle into the device's picture and frames the drawing of a step. btl_screen_begin
 * works out the layout once, and the frame functions switch between two viewports from it: the
 * whole layout for clearing and the menu, the upper part for the fight. The projection distance
 * that one step leaves is taken up before the next, and btl_frame_draw goes through the queued
 * passes in a fixed order.
 */
#include "arena/screen.h"

#include "arena/actor.h"
#include "arena/actor_draw.h"
#include "arena/camera/view.h"
#include "arena/scene.h"
#include "engine/config.h"
#include "graphics/draw.h"
#include "model/packet.h"
#include "model/projection.h"
#include "state/game_clock.h"

namespace {

constexpr int FOCUS_SHIFT = 37;
constexpr float FIRST_FIELD_OF_VIEW = 90, NEAR_PLANE = 250, FAR_PLANE = 64000;

void choose_layout() {
    btl_graphics_mode = app_graphics_mode();
    btl_pixel_scale = btl_graphics_mode == GRAPHICS_MODE_HIGH ? 2 : 1;
    const auto [x, y, width, height] = app_picture_area();
    // At scale 2 the view is 332 pixels high, shift_y is 74 and the last row is y + 331.
    const int view_height = BTL_VIEW_HEIGHT * btl_pixel_scale;
    btl_screen = {.x = x,
                  .y = y,
                  .width = width,
                  .height = height,
                  .view_height = view_height,
                  .shift_y = FOCUS_SHIFT * btl_pixel_scale,
                  .right = x + width - 1,
                  .bottom = y + view_height - 1};
}

void set_viewport(int height, EngineContext& ctx) {
    gfx_set_viewport(btl_screen.x, btl_screen.y, btl_screen.width, height, ctx);
}

}  // namespace

void btl_screen_begin(EngineContext& ctx) {
    rsd_build_mode_set(false);
    psx_set_column_vector_mode(true);
    psx_set_fov_reference(BTL_LAYOUT_HEIGHT);
    anm_set_rotation_flags(ANM_FLAGS_BATTLE);
    psx_set_projection_offset(0, 0);
    mat_view_set(mat_identity(), ctx);  // the camera is part of every world matrix
    mat_projection_set(FIRST_FIELD_OF_VIEW, NEAR_PLANE, FAR_PLANE, 0, 0, float(ctx.viewport_width),
                       float(ctx.viewport_height), ctx);
    choose_layout();
    btl_projection_distance = BTL_PROJECTION_DISTANCE;
    btl_effects_run = true;
}

void btl_screen_end(EngineContext& ctx) {
    ctx.aspect_height = 0;
    psx_apply_projection_offset(0, 0);
    gpu_set_enabled(true);
}

bool btl_frame_begin(EngineContext& ctx) {
    btl_stage_copies_update();
    gfx_frame_pools_reset(ctx);
    // Skipped in a pause, so what the effects drew last stays in the lists and can be shown again.
    if (!btl_paused) btl_scene_resources_tick();

    // The view is the upper part of a picture that is as high as the whole layout. Direct3D takes up the projection
    // when the scene begins, so that has to be right by then.
    psx_set_projection_offset(btl_screen.shift_x, btl_screen.shift_y);
    ctx.aspect_height = float(btl_screen.height);
    set_viewport(btl_screen.height, ctx);
    gfx_set_background_color({.alpha = 1}, ctx);
    gfx_clear(true, true, true, ctx);
    if (!gfx_begin_scene(RenderPass::Scene3d, ctx)) return false;
    // Reduced only after the clear, which has to cover the menu's part too; btl_frame_draw sets
    // the full height again.
    set_viewport(btl_screen.view_height, ctx);
    return true;
}

void btl_view_follow(EngineContext& ctx) {
    btl_special_parent_update();
    psx_set_geom_screen(btl_projection_distance);
    gfx_set_render_pass(RenderPass::Scene3d, ctx);  // with which Direct3D takes up the projection
}

void btl_step_end() {
    // Eight bits wide: after 255 comes 0.
    btl_frame_tick++;
    // Readers such as btl_actor_pan thus see one finished set of positions through a whole step.
    for (BattleActor& actor : btl_actors) actor.screen_position = actor.next_screen_position;
}

void btl_frame_draw(EngineContext& ctx) {
    btl_scene_draw(false, ScenePass::Overlay);
    btl_scene_draw(false, ScenePass::Opaque);
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    gfx_deferred_draw(ctx);
    btl_actors_draw(ActorPass::Blended);
    btl_special_actor_draw(ActorPass::Blended);
    gfx_depth_sort_end_frame(ctx);
    btl_scene_draw(false, ScenePass::Translucent);
    // The one pass that may age the lists, so they advance once a frame.
    btl_scene_draw(btl_effects_run, ScenePass::Last);
    set_viewport(btl_screen.height, ctx);
}
