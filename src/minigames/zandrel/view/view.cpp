/*
 * Sets up the projection, loads what a race is drawn with and puts each frame together. A frame
 * first gathers: the phase chooses the camera, and the screen, scene and models are filled from
 * the race's state. Then the opaque parts are drawn, and after them the blended ones, which need
 * the finished picture behind them. The camera has to be applied before anything is gathered that
 * is projected through it.
 */
#include "minigames/zandrel/view/view.h"

#include "graphics/draw.h"
#include "graphics/state.h"
#include "minigames/zandrel/view/screens.h"
#include "model/projection.h"
#include "ui/text.h"

namespace {

constexpr float NEAR_PLANE = 100, FAR_PLANE = 80000;
constexpr int SCREEN_DISTANCE = 270;

void set_projection(EngineContext& ctx) {
    ctx.near_plane = NEAR_PLANE;
    ctx.far_plane = FAR_PLANE;
    psx_set_fov_reference(ZAN_HEIGHT);
    psx_set_column_vector_mode(false);
    anm_set_rotation_flags(ANM_FLAGS_BATTLE);
    // The viewport follows the graphics mode, so the layout must be set by now. It starts 4 units
    // down and is 232 high, which puts its middle at 4 + 116 = 120, the centre given to the
    // geometry unit below.
    const FloatRect picture = zan_on_screen({0, 0, ZAN_WIDTH, ZAN_HEIGHT});
    gfx_set_viewport(int(picture.x), int(picture.y), int(picture.width), int(picture.height), ctx);
    mat_view_set(mat_identity(), ctx);
    psx_apply_projection_offset(0, 0);
    psx_set_geom_offset(160, 120);
    psx_set_geom_screen(SCREEN_DISTANCE);
}

// The view goes to two places, the geometry unit and the float model matrix. The view matrix
// itself stays the identity from set_projection.
void zan_camera_apply(const PsxMatrix& view, EngineContext& ctx) {
    psx_geom_matrix() = psx_transpose_matrix_full(view);
    mat_model_set(psx_matrix_to_float(view), ctx);
}

// Yaw and pitch come from the line between the two points; atan2 gives 0 for a direction without
// length, so coinciding points do no harm. The x difference is taken the other way round from z: a
// target 1000 further along both x and z gives a yaw of -45 degrees.
PsxMatrix zan_look_at(const PsxSVector& eye, const PsxSVector& look) {
    const float dx = float(eye.x - look.x), dy = float(look.y - eye.y), dz = float(look.z - eye.z);
    const float pitch = float(mat_rad_to_deg(std::atan2(dy, std::hypot(dx, dz))));
    const float yaw = float(mat_rad_to_deg(std::atan2(dx, dz)));
    PsxMatrix view =
        psx_matrix_from_float(mat_mul(mat_mul(mat_rotation_y(yaw), mat_rotation_x(pitch)), mat_rotation_z(180)));
    // Moving by the negated, turned eye brings the eye to the origin of view space.
    const PsxVector turned = psx_apply_matrix(view, eye);
    return psx_trans_matrix(view, {-turned.x, -turned.y, -turned.z});
}

// Puts the origin into the betting screen's lower right.
PsxMatrix showroom() {
    // With the screen distance of 270 the origin lands at x = 160 + 320 * 270 / 900 = 256 and y =
    // 120 + 240 * 270 / 900 = 192.
    PsxMatrix view;
    return psx_trans_matrix(psx_rot_matrix_xyz(psx_short(0, 0, HALF_TURN), view), {320, 240, 900});
}

void gather(const ZanState& race, ZanView& view, EngineContext& ctx) {
    // Emptied in every phase, or the models of the last frame would be drawn again on the results
    // screen.
    view.models.placed.clear();
    if (race.phase == ZanPhase::Betting) {
        zan_camera_apply(showroom(), ctx);
        zan_draw_betting(race, view.screen);
        zan_betting_bird_view(race, view.models);
    } else if (race.phase == ZanPhase::Race) {
        zan_camera_apply(zan_look_at(race.camera.eye_smooth, race.camera.look_smooth), ctx);
        zan_course_draw_window(race, mat_model_to_screen(ctx.gfx->model_matrix), view.scene);
        zan_objects_window(race, view.models);
        zan_runners_place(race, view.models);
        zan_draw_hud(race, view.screen);
    } else if (race.phase == ZanPhase::Results) {
        zan_draw_results(race, view.screen);
    }
}

void draw_models(bool late, ZanModels& models, EngineContext& ctx) {
    gfx_set_render_state(STATE_BILINEAR, true, ctx);
    zan_models_draw(late, models, ctx);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
}

}  // namespace

std::optional<ZanView> zan_view_load(const ZanState& race, EngineContext& ctx) {
    set_projection(ctx);
    win_set_layout(zan_graphics_mode());
    // The models come first because they alone can make the load fail; nothing else has been
    // loaded by then.
    std::optional<ZanModels> models = zan_models_load(race, ctx);
    if (!models) return std::nullopt;
    return ZanView{zan_screen_textures_load(race.entry, ctx), zan_scene_load(race.entry.short_course, ctx),
                   std::move(*models)};
}

// Between two phases nothing is gathered, so the picture stays black.
void zan_draw_frame(const ZanState& race, ZanView& view, EngineContext& ctx) {
    gfx_frame_pools_reset(ctx);
    if (!gfx_begin_scene(RenderPass::Scene3d, ctx)) return;
    gather(race, view, ctx);

    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    zan_screen_draw(false, view.screen, ctx);
    win_font_flush(ctx);
    zan_scene_draw(false, view.scene, ctx);
    draw_models(false, view.models, ctx);

    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    zan_scene_draw(true, view.scene, ctx);
    draw_models(true, view.models, ctx);
    zan_screen_draw(true, view.screen, ctx);  // last, so that the tint lies over the glowing scenery too
    zan_fade_draw(race.fade.shown, view.screen, ctx);
    gfx_end_scene(ctx);
}
