// Loading, the frame with its fixed steps, and the way back to the field.
#include "engine/config.h"
#include "engine/input.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "minigames/submarine/service.h"
#include "minigames/submarine/sounds.h"
#include "minigames/submarine/step.h"
#include "minigames/submarine/view/view.h"
#include "minigames/visit.h"
#include "sound/sound.h"
#include "state/save_vars.h"

namespace {

// After a slow frame no more than two steps are made up, so the mission slows down rather than
// leaps.
constexpr int MOST_STEPS_A_FRAME = 2;
constexpr uint32_t KEY_MINUS = 12, KEY_EQUALS = 13, KEY_F2 = 60;

// Empty until submarine_begin has loaded the archive, and again after submarine_end.
std::optional<SubBatches> batches;  // with them the mission can run
FrameSchedule schedule;

// Called once for each step and not for each frame, so two steps in one frame have their own
// readings of keys and clock.
SubInput read_input(EngineContext& ctx) {
    input_map_frame(ctx);
    const bool can_shrink = app_graphics_mode() == GRAPHICS_MODE_HIGH;
    return {.held = input_held(~0u),
            .pressed = input_pressed(~0u),
            .now_ms = clock_ms(),
            .shrink_key = can_shrink && input_key_down(KEY_MINUS),
            .grow_key = input_key_down(KEY_EQUALS),
            .grid_key = input_key_down(KEY_F2)};
}

}  // namespace

void submarine_begin(EngineContext& ctx) {
    d3d_log_line("----- Submarine Mini Game BEGIN -----\n");
    minigame_arrive(ctx);
    rsd_build_mode_set(false);
    submarine_view_setup(ctx);
    // Cleared before the loading, so that nothing of an earlier visit remains if that fails.
    // Without batches the first frame leaves at once.
    submarine = {};
    if (minigame_open_archive("sub.lgp", LGP_SUBMARINE)) batches = submarine_batches_create(ctx);
    lgp_close(LGP_SUBMARINE);
    if (!batches) return;

    submarine = submarine_load_mission(save_var(VAR_SUBMARINE)[0], clock_ms());
    // Needs the mission that the line before has loaded.
    submarine_sound_setup(submarine.mission);
    schedule = minigame_schedule(SUB_STEPS_PER_SECOND);
}

void submarine_frame(EngineContext& ctx) {
    gfx_set_background_color({.alpha = 1}, ctx);
    gfx_clear_all(ctx);
    if (!batches || submarine.finished) return minigame_leave(MAIN_MODE_SUBMARINE, ctx);

    const int steps = minigame_steps_due(schedule, MOST_STEPS_A_FRAME);
    for (int step = 0; step < steps; step++) submarine_step(submarine, read_input(ctx));
    // Two steps add 1, one adds nothing, and none takes 1 away, which makes a counter that grows
    // by one a frame count steps instead.
    ctx.frames_counted += steps - 1;
    snd_update();

    gfx_frame_pools_reset(ctx);
    if (gfx_begin_scene(RenderPass::Scene3d, ctx)) {
        submarine_draw(submarine, *batches, ctx);
        gfx_end_scene(ctx);
    }
    submarine_draw_debug_overlay(submarine, ctx);
}

void submarine_end(EngineContext& ctx) {
    if (batches) submarine_sound_stop();
    batches.reset();
    // The outcome has to be saved before the state is cleared. The mission's number is written
    // back as it was.
    save_var_set(VAR_SUBMARINE, {save_var(VAR_SUBMARINE)[0], submarine.outcome == SubOutcome::Won, 0});
    submarine = {};
    minigame_put_back(ctx);
    d3d_log_line("----- Submarine Mini Game END -----\n");
}
