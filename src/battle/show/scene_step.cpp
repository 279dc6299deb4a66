#include "battle/show/scene_step.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/actor_draw.h"
#include "arena/fades.h"
#include "arena/placement.h"
#include "arena/scene.h"
#include "arena/screen.h"
#include "arena/stage_motion.h"
#include "arena/tasks.h"
#include "battle/end_show.h"
#include "battle/menu/menu.h"
#include "battle/rules/gauges.h"
#include "battle/show/hit_reactions.h"
#include "battle/show/messages.h"
#include "battle/show/numbers.h"
#include "battle/show/show.h"
#include "effects/dispatch.h"
#include "effects/events.h"
#include "effects/status_looks.h"
#include "model/packet.h"
#include "model/projection.h"
#include "state/battle_display.h"
#include "state/game_clock.h"

namespace {

constexpr int COUNTDOWN_X = 16, COUNTDOWN_Y = 16;

bool runs_script(int row) {
    const ActorFlags& flags = btl_actors[row].flags;
    return btl_row_taken(row) && !flags.suspended && !(row_is_enemy(row) && flags.no_script);
}

void step_scripts(RowMask rows) {
    for (int row : RowsOf{rows}) {
        if (btl_row_taken(row)) btl_actor_fades_start(row);
        if (runs_script(row)) btl_actor_anim_script_start(row);
    }
    // An enemy whose script was started by a later row's keeps in step with it.
    for (int row : RowsOf{unsigned(rows & ENEMY_SIDE)}) {
        const BattleActor& actor = btl_actors[row];
        if (runs_script(row) && actor.requests.restart_script && actor.script.started_by_other)
            btl_actor_anim_script_start(row);
    }
}

void request_drawing(RowMask rows) {
    for (int row : RowsOf{rows}) {
        const ActorFlags& flags = btl_actors[row].flags;
        const bool enemy = row_is_enemy(row);
        const bool drawn = btl_row_taken(row) && !flags.suspended && (!enemy || flags.on_field);
        if (drawn) eff_actor_status_look_update(row);
        btl_actor_draw_immediate(drawn, enemy ? Attachment::SecondModel : Attachment::Weapon, row);
    }
}

void step_actors(RowMask members) {
    if (btl_effects_run) {
        step_scripts(members | ENEMY_SIDE);
        if (std::exchange(btl_show.effect_due, false)) eff_start_action(btl_attacker_row);
        eff_tasks_run_small();
    }
    eff_loader_thread_poll();
    const bool enemies_first = btl_party_rides();
    request_drawing(enemies_first ? ENEMY_SIDE : members);
    request_drawing(enemies_first ? members : ENEMY_SIDE);
    btl_actors_draw(ActorPass::Opaque);
    btl_hit_events_handle();
}

void btl_idle_pose_update() {
    for (int row = 0; row < BATTLE_ROWS; row++) {
        BattleActor& actor = btl_actors[row];
        ActorScript& script = actor.script;
        script.idle_index = btl_displays[row].idle_pose;
        if (script.reacting || !script.finished || script.index == script.idle_index) continue;
        script.index = script.idle_index;
        actor.requests.restart_script = true;
    }
    btl_actors[SPECIAL_ROW].script.idle_index = 0;
}

// An event that is still unread belongs to this action's targets, so the next one must wait for it.
bool all_idle() {
    return std::ranges::all_of(btl_actors, [](const BattleActor& actor) { return actor.script.finished; }) &&
           eff_main_pool.live == 0 && !eff_events_pending();
}

void draw_over_the_view() {
    WindowBatches& batches = eff_battle_scene->window_batches;
    bmenu_top_texts(batches);
    // In a pause the last frame's sprites are still there.
    if (btl_effects_run)
        for (int row : RowsOf{bmenu_marked_actors()}) eff_actor_cursor_draw(row);
    if (btl_entry_flags & BATTLE_TIMED)
        bmenu_countdown_draw(batches, COUNTDOWN_X, COUNTDOWN_Y, app_countdown_seconds());
}

}  // namespace

void btl_scene_step() {
    btl_stage_animate();
    if (btl_show.countdown > 0) btl_show.countdown--;
    if (btl_show.stage != ShowStage::Loading) step_actors(btl_show.stage == ShowStage::EnemiesShown ? 0 : MEMBER_ROWS);
    btl_end_presentation();
    if (btl_effects_run) {
        bcam_frame(bcam_selector);
        if (gpu_enabled()) bcam_select(bcam_selector, bmenu_choosing_target());
    }
    btl_idle_pose_update();
    btl_special_actor_draw(ActorPass::Opaque);
    psx_set_far_color(0, 0, 0);
    if (btl_effects_run) eff_tasks_run_second();
    eff_tasks_run();
}

void btl_frame_work() {
    eff_loader_thread_poll();
    eff_msg_queue_frame();
    btl_scene_step();
    btl_idle = all_idle();
    btl_battle_frame_update();
    if (gpu_enabled()) {
        draw_over_the_view();
        btl_draw_buffers_flip();
    }
    btl_step_end();
}

void btl_scene_step_reset() {
    eff_tasks_reset();
    btl_action_reset();
    btl_shared_wait = BTL_FADE_FRAMES;
    for (BattleActor& actor : btl_actors) actor.script.finished = true;
}
