// The battle module: a visit's begin and end, and the frame that joins the rules, the show and the menu.
#include "arena/action.h"
#include "arena/actor.h"
#include "arena/files/names.h"
#include "arena/overlays.h"
#include "arena/scene.h"
#include "arena/screen.h"
#include "battle/host.h"
#include "battle/menu/menu.h"
#include "battle/pacer.h"
#include "battle/rules/phases.h"
#include "battle/service.h"
#include "battle/show/show.h"
#include "effects/dispatch.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "model/packet.h"
#include "sound/sound.h"
#include "state/game_clock.h"
#include "state/modes.h"
#include "ui/layout.h"

namespace {

constexpr int LAST_SOUND_LIST = 15;

void logic_step(bool drawn, EngineContext& ctx) {
    if (btl_effects_run) btl_view_follow(ctx);
    gpu_set_enabled(drawn);
    if (btl_phase != BTL_PHASE_LEFT) btl_main_loop();
    gpu_set_enabled(true);
}

void gather_menu_view() {
    for (int row = 0; row < BATTLE_ROWS; row++) {
        const BattleActor& actor = btl_actors[row];
        bmenu_view.actors[row] = {actor.screen_position.x, actor.screen_position.y, actor.home_facing != 0};
    }
    bmenu_view.may_pause = btl_show.stage == ShowStage::Running;
    bmenu_view.effect_sequence = btl_effect_sequence;
    bmenu_view.dimmed = btl_blackout_level.has_value();
    bmenu_view.dim_alpha = uint8_t(btl_blackout_level.value_or(0));
}

void run_menu() {
    gather_menu_view();
    for (int step = 1; step <= BMENU_STEPS_A_FRAME; step++) {
        menu_set_draw_enabled(step == BMENU_STEPS_A_FRAME);
        bmenu_frame();
    }
    bmenu_draw_layers();
}

}  // namespace

void btl_begin(EngineContext& ctx) {
    d3d_log_line("[BATTLE] Entering FRAME_INITIALIZE\n");
    app_transition_code = 0;
    btl_show = {};
    btl_host_fill();
    btl_visit_begin();
    b3d_folders_set();
    btl_screen_begin(ctx);
    bmenu_textures_load();
    btl_pacer_reset();
    d3d_log_line("[BATTLE] Exitting FRAME_INITIALIZE\n");
}

void btl_frame(EngineContext& ctx) {
    if (btl_frame_begin(ctx)) {
        btl_effects_run = !btl_paused;
        if (btl_frame_is_late()) {
            // The menu takes no steps for this one, so the gauges lose its time.
            logic_step(false, ctx);
            btl_pace_undrawn_step();
            ctx.frames_counted += 1;
        }
        logic_step(true, ctx);
        btl_frame_draw(ctx);
        if (app_transition_code == TRANSITION_BATTLE_MENU) run_menu();
        btl_frame_limit();
        gfx_end_scene(ctx);
    } else {
        btl_frame_limit();
    }
    snd_update();
}

void btl_end(EngineContext& ctx) {
    d3d_log_line("[BATTLE] Entering FRAME_QUIT\n");
    eff_loader_thread_wait();
    snd_preload_wait(LAST_SOUND_LIST);
    btl_visit_end();
    bmenu_textures_free();
    btl_scene_free();
    btl_screen_end(ctx);
    btl_paused = false;
    d3d_log_line("[BATTLE] Exitting FRAME_QUIT\n");
}
