// The world map as a module of the engine: its display, its 30 frames a second, and handing the game on.
#include "engine/config.h"
#include "engine/frame_schedule.h"
#include "engine/input.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "model/fixed_matrix.h"
#include "model/pose.h"
#include "model/projection.h"
#include "sound/sound.h"
#include "state/field_words.h"
#include "state/modes.h"
#include "state/request.h"
#include "ui/layout.h"
#include "world/camera.h"
#include "world/entities/model_lists.h"
#include "world/errors.h"
#include "world/mode.h"
#include "world/saved_state.h"
#include "world/service.h"
#include "world/steps.h"
#include "world/view/overlays.h"
#include "world/view/passes.h"
#include "world/view/textures.h"

namespace {

// A frame is due about every 33 ms, and one that took more than about 45 ms counts as late.
constexpr Ticks FRAME_PERIOD = TICKS_PER_SECOND / 30, LATE_FRAME = TICKS_PER_SECOND / 22;

FrameSchedule schedule = {.period = FRAME_PERIOD};
Ticks frame_start = 0;
// Set by wm_frame and read by wm_end, which hands the game on only after the map was left, not
// when the menu opens or an update fails.
bool has_left = false;

// Answers whether the last frame took so long that this one makes two updates.
bool wait_for_frame() {
    const Ticks now = clock_ticks();
    const bool catch_up = wm_mode.catch_up_allowed && now - frame_start > LATE_FRAME;
    // Two updates are about to run in this frame, so the due time moves on by the extra one's
    // period as well.
    if (catch_up) schedule.due += FRAME_PERIOD;
    if (now > schedule.due + FRAME_PERIOD) schedule.due = now;  // what one extra update can't make up is given up
    frame_schedule_wait(schedule);
    frame_start = clock_ticks();
    return catch_up;
}

void set_up_display() {
    const auto [x, y, width, height] = app_picture_area();
    wm_display = {x, y, width, height, app_graphics_mode() == GRAPHICS_MODE_HIGH ? 2 : 1};
    anm_set_rotation_flags(ANM_FLAGS_FIELD);
    psx_set_column_vector_mode(true);
    psx_set_fov_reference(240);
    psx_set_far_color(0, 0, 0);
    input_set_repeat(REPEAT_DELAY_MS, REPEAT_INTERVAL_MS);
}

void free_map() {
    wm_textures_free();
    wm_models_free();
}

// The map id is set for every exit. The ending goes by a mode request and leaves the modes alone;
// a battle goes by way of the swirl, and any other exit straight to the field.
void hand_over() {
    fld_current_map_id = app_mode_request_arg;
    if (wm_handover.kind == EXIT_TO_ENDING) {
        app_mode_request = REQ_ENDING_MOVIE;
        return;
    }
    app_current_mode = MAIN_MODE_WORLD_MAP;
    app_next_mode = wm_handover.kind == EXIT_TO_BATTLE ? MAIN_MODE_SWIRL : MAIN_MODE_FIELD;
}

UpdateOutcome update(bool drawn, EngineContext& ctx) {
    input_map_frame(ctx);
    gfx_frame_pools_reset(ctx);
    wm_mode.draw_enabled = drawn;
    return wm_update();
}

// A late frame makes its first update undrawn and a second one with drawing on. If the first
// leaves, fails or opens the menu there is no second, so draw_enabled stays false and no passes
// are drawn.
UpdateOutcome update_and_draw(bool catch_up, EngineContext& ctx) {
    UpdateOutcome outcome = update(!catch_up, ctx);
    if (catch_up && outcome == UpdateOutcome::Stay && !wm_in_menu) {
        ctx.frames_counted += 1;
        outcome = update(true, ctx);
    }
    if (outcome != UpdateOutcome::Failed && wm_mode.draw_enabled) wm_draw_passes(ctx);
    return outcome;
}

}  // namespace

void wm_begin(EngineContext& ctx) {
    d3d_log_line("-=-=[START OF WORLD MAP!!!]=-=-\n");
    // wm_in_menu is still set on the way back from the menu; the display, the mode and the errors
    // are then kept as they were.
    if (!wm_in_menu) {
        set_up_display();
        wm_mode = {};
        wm_errors_forget();
        has_left = false;
    }
    win_set_layout(app_graphics_mode());
    ctx.near_plane = WM_NEAR_PLANE;
    ctx.far_plane = WM_FAR_PLANE;
    gfx_set_viewport(wm_display.x, wm_display.y, wm_display.width, wm_display.height, ctx);
    wm_mode.catch_up_allowed = true;
    wm_flash_off();
    // The time spent loading or in the menu must not count, or the first frame would look late and
    // make two updates.
    frame_start = schedule.due = clock_ticks();
}

void wm_end(EngineContext&) {
    psx_apply_projection_offset(0, 0);
    // While the menu is open the map stays loaded for the way back. wm_shutdown frees it if the
    // program ends there.
    if (!wm_in_menu) free_map();
    if (has_left) hand_over();
    d3d_log_line("-=-=[END OF WORLD MAP!!!]=-=-\n");
}

void wm_frame(EngineContext& ctx) {
    const bool catch_up = wait_for_frame();
    snd_update();
    gfx_set_background_color({.alpha = 1}, ctx);
    gfx_clear(true, true, true, ctx);
    // Without a scene there is no update either, so the world stands still for this frame.
    if (!gfx_begin_scene(RenderPass::Scene3d, ctx)) return;
    const UpdateOutcome outcome = update_and_draw(catch_up, ctx);
    gfx_end_scene(ctx);

    has_left = outcome == UpdateOutcome::Left;
    // Failing and leaving both go back to app_main_module, so the quit mode has to be set before
    // that request. The menu is opened only if the map stays.
    if (outcome == UpdateOutcome::Failed) app_next_mode = MAIN_MODE_QUIT;
    if (outcome != UpdateOutcome::Stay) {
        eng_request_module(app_main_module, ctx);
    } else if (wm_in_menu) {
        eng_request_module(wm_menu_module, ctx);
    }
}

void wm_shutdown() {
    if (wm_in_menu) free_map();
}
