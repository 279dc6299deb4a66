#include "battle/host.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/hooks.h"
#include "arena/screen.h"
#include "arena/sounds.h"
#include "battle/entrance.h"
#include "battle/menu/menu.h"
#include "battle/rules/host.h"
#include "battle/script/interpreter.h"
#include "battle/show/result_player.h"
#include "battle/show/show.h"
#include "effects/overhead.h"
#include "state/battle_formation.h"
#include "state/battle_words.h"
#include "state/game_clock.h"
#include "state/played_game.h"
#include "state/request.h"
#include "state/save_vars.h"
#include "state/world_words.h"

namespace {

bool time_held() {
    const bool under_way = btl_show.stage == ShowStage::Running || btl_show.stage == ShowStage::Ending;
    return !under_way || btl_hold_flag || btl_effect_sequence;
}

void request_game_over() {
    app_mode_request = REQ_GAME_OVER;
    btl_flags = 0;
    app_transition_code = 0;  // a fight won too late has no rewards screen
}

MainMode by_way_of_rewards(MainMode destination) {
    btl_return_mode = destination;
    return app_transition_code == TRANSITION_REWARDS ? MAIN_MODE_MENU_DIRECT : destination;
}

MainMode mode_after_field_battle() {
    if ((btl_flags & BATTLE_WAS_LOST) && !played_game.battle_no_game_over) request_game_over();
    return by_way_of_rewards(MAIN_MODE_FIELD);
}

MainMode mode_after_world_battle() {
    if (btl_flags & BATTLE_WAS_LEFT) {
        app_transition_code = 0;  // whoever has driven off all foes has won too, but there is nothing to share out
        return MAIN_MODE_WORLD_MAP;
    }
    const bool too_late = (played_game.world_battle & WM_BATTLE_COUNTDOWN) && app_countdown_seconds() == 0;
    if ((btl_flags & BATTLE_WAS_LOST) || too_late) {
        request_game_over();
        return MAIN_MODE_FIELD;
    }
    return by_way_of_rewards(played_game.world_battle & WM_BATTLE_ENDS_IN_FIELD ? MAIN_MODE_FIELD
                                                                                : MAIN_MODE_WORLD_MAP);
}

void leave() {
    const MainMode next = app_next_mode == MAIN_MODE_QUIT ? MAIN_MODE_QUIT : btl_choose_next_mode();
    app_leave_module(MAIN_MODE_BATTLE, next, *eng_context_get());
}

}  // namespace

MainMode btl_choose_next_mode() {
    if (btl_flags & BATTLE_WAS_LEFT) save_var_set(VAR_BATTLES_LEFT, save_var(VAR_BATTLES_LEFT) + 1);
    return app_current_mode == MAIN_MODE_FIELD ? mode_after_field_battle() : mode_after_world_battle();
}

void btl_host_fill() {
    btl_host = {
        .load_step = btl_load_step,
        .play_results = btl_result_player_step,
        .time_held = time_held,
        .message_up = [] { return btl_show.message_up; },
        .effects_run = [] { return btl_effects_run; },
        .anchor_bone = [](int row, int bone) { btl_actor(row).special_parts[SPECIAL_ANCHOR] = uint8_t(bone); },
        .end_sound = btl_sound_end,
        .leave = leave,
    };
    bmenu_host_fill(btl_host);
    btl_hooks = {.run_script = btl_anim_script_run, .draw_overhead = eff_actor_overhead_draw};
}
