// Loading, the frame with its fixed steps, and the way back to the field.
#include "engine/config.h"
#include "engine/input.h"
#include "graphics/draw.h"
#include "minigames/coaster/renderer.h"
#include "minigames/coaster/service.h"
#include "minigames/coaster/sounds.h"
#include "minigames/coaster/step.h"
#include "minigames/coaster/view.h"
#include "minigames/visit.h"
#include "sound/sound.h"
#include "state/save_vars.h"

namespace {

constexpr int MOST_STEPS_A_FRAME = 32;

// The parts are filled in this order, each needing the one before, so a renderer implies that
// there is data.
struct Loaded {
    std::optional<CoasterData> data;
    std::optional<CoasterRenderer> renderer;  // the last to be loaded: with it the ride can run
    FrameSchedule schedule;
};

Loaded loaded;

void set_up_view(EngineContext& ctx) {
    psx_set_column_vector_mode(false);
    const auto [x, y, width, height] = app_picture_area();
    gfx_set_viewport(x, y, width, height, ctx);
    mat_model_set(mat_identity(), ctx);
    mat_view_set(mat_identity(), ctx);
    mat_projection_set(COASTER_FIELD_OF_VIEW, COASTER_NEAR_PLANE, COASTER_FAR_PLANE, 0,
                       COASTER_HORIZON_DROP * coaster_view(ctx).scale, width, height, ctx);

    // Each state is set, not just the four that are on: for any other id the mask gives 0, so
    // nothing set before the ride stays on.
    constexpr uint32_t ON = state_bits(STATE_DEPTH_TEST, STATE_DEPTH_WRITE, STATE_DITHER, STATE_PERSPECTIVE);
    for (int id = 0; id < STATE_ID_COUNT; id++) gfx_set_render_state(StateId(id), ON & state_bits(id), ctx);
}

// Failed loading comes this way too, and then writes a result as well. The score is cut to 16
// bits, so 65536 would be stored as 0.
void coaster_return(EngineContext& ctx) {
    save_var_set(VAR_COASTER_RESULT, uint16_t(coaster.score));
    minigame_leave(MAIN_MODE_COASTER, ctx);
}

}  // namespace

void coaster_begin(EngineContext& ctx) {
    minigame_arrive(ctx);
    set_up_view(ctx);
    // Cleared before loading, because after a failure coaster_return still reads the score, and it
    // mustn't be that of an earlier ride.
    coaster = {};
    if (minigame_open_archive("coaster.lgp", LGP_COASTER)) loaded.data = coaster_data_load();
    if (loaded.data) loaded.renderer = coaster_renderer_create(ctx);
    if (!loaded.renderer) return;

    coaster_effects_load();
    coaster = coaster_reset(*loaded.data, coaster_view(ctx));
    coaster_sound_start();
    loaded.schedule = minigame_schedule(COASTER_STEPS_PER_SECOND);
}

void coaster_frame(EngineContext& ctx) {
    gfx_set_background_color({.alpha = 1}, ctx);
    gfx_clear_all(ctx);
    if (!loaded.renderer) return coaster_return(ctx);
    // Tested before the steps, so the picture of the ride's last step is still drawn and the next
    // frame leaves.
    if (coaster_is_over(coaster)) {
        coaster_sound_stop();
        return coaster_return(ctx);
    }

    const int steps = minigame_steps_due(loaded.schedule, MOST_STEPS_A_FRAME);
    input_map_frame(ctx);
    // Input is mapped once, before all steps of the frame. Steps still due when the ride ends are
    // dropped, and with none due the same state is drawn again.
    for (int step = 0; step < steps && !coaster_is_over(coaster); step++)
        coaster_step(coaster, input_held(~0u), clock_ms());
    snd_update();

    gfx_frame_pools_reset(ctx);
    if (!gfx_begin_scene(RenderPass::Scene3d, ctx)) return;
    coaster_draw(coaster, *loaded.renderer, ctx);
    gfx_end_scene(ctx);
}

void coaster_end(EngineContext& ctx) {
    gfx_clear_all(ctx);
    gfx_present(ctx);
    gfx_clear_all(ctx);
    // The effects were loaded just when there was a renderer, so they are unloaded on the same
    // condition.
    if (loaded.renderer) coaster_effects_unload();
    coaster = {};
    loaded = {};
    lgp_close(LGP_COASTER);
    minigame_put_back(ctx);
}

void coaster_on_mouse(const WindowMessage&, EngineContext&) {}
void coaster_on_key(const WindowMessage&, EngineContext&) {}
