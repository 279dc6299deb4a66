// Commands that steer the script itself: waits, loops, skips, ends, and the scripts of others.
#include "arena/action.h"
#include "arena/camera/view.h"
#include "arena/fades.h"
#include "battle/script/animation_step.h"
#include "battle/script/handlers.h"
#include "battle/script/timed_tasks.h"
#include "battle/show/show.h"
#include "effects/dispatch.h"
#include "state/battle_display.h"

namespace {

void finish(ActorScript& script) {
    script.started_by_other = script.reacting = false;
    script.finished = true;
}

Flow go_idle(ScriptRun& run) {
    run.actor.script.index = run.actor.script.idle_index;
    run.restart();
    return Flow::Next;
}

// The animation starts that many frames in.
Flow play_from(int animation, int frames, ScriptRun& run) {
    run.actor.animation.number = animation;
    run.actor.animation.frames_played = uint8_t(frames);
    while (frames-- > 0) btl_anim_step(run.row);
    return Flow::Animate;
}

}  // namespace

Flow bas_nop(ScriptRun&) { return Flow::Next; }

Flow bas_end(ScriptRun& run) {
    finish(run.actor.script);
    run.actor.script.idle_index = btl_displays[run.row].idle_pose;
    return go_idle(run);
}

Flow bas_halt(ScriptRun& run) {
    finish(run.actor.script);
    run.repeat_command();
    return Flow::Rest;
}

// The end of an idle script, which so follows the actor's pose. Unlike bas_end it finishes no action.
Flow bas_idle_if_next_c0(ScriptRun& run) {
    ByteReader next(run.code, run.actor.script.position);
    if (run.actor.script.wait != 0 || next.u8() != MARK_IDLE) return Flow::Next;
    run.play(run.code[0]);
    return go_idle(run);
}

Flow bas_wait_set(ScriptRun& run) {
    run.actor.script.wait = uint8_t(run.args[0]);
    return Flow::Next;
}

Flow bas_wait_set_shared(ScriptRun& run) {
    run.actor.script.wait = uint8_t(btl_shared_wait);
    return Flow::Next;
}

Flow bas_shared_wait(ScriptRun& run) {
    btl_shared_wait = run.args[0];
    return Flow::Next;
}

Flow bas_wait(ScriptRun& run) {
    if (run.actor.script.wait == 0) return Flow::Next;
    run.actor.script.wait--;
    run.repeat_command();
    return Flow::Rest;
}

Flow bas_wait_effects(ScriptRun& run) {
    const bool target_done = run.row == btl_first_target_row || btl_actor(btl_first_target_row).script.finished;
    if (target_done && eff_main_pool.live == 0)
        run.actor.script.finished = true;
    else
        run.repeat_command();
    return Flow::Rest;
}

Flow bas_loop(ScriptRun& run) {
    run.actor.script.position = 0;
    return run.skip_past(MARK_LOOP);
}

Flow bas_loop_while_loading(ScriptRun& run) { return eff_loader_busy ? bas_loop(run) : Flow::Next; }

Flow bas_skip_for_enemy(ScriptRun& run) { return row_is_enemy(run.row) ? run.skip_past(MARK_ENEMY) : Flow::Next; }

Flow bas_skip_if_small(ScriptRun& run) {
    return run.actor.look.statuses & STATUS_SMALL ? run.skip_past(MARK_SMALL) : Flow::Next;
}

Flow bas_anim_catch_up(ScriptRun& run) { return play_from(run.args[0], run.actor.animation.frames_played, run); }

Flow bas_anim_catch_up_freeze(ScriptRun& run) {
    bas_after(0, eff_second_pool, [] { btl_camera_frozen = true; });
    return bas_anim_catch_up(run);
}

Flow bas_anim_random_phase(ScriptRun& run) {
    return play_from(run.args[1], (btl_show.scripts.animation_phase += 3) & 15, run);
}

// For an enemy that is made of several: one part sets the others going.
Flow bas_run_other_script(ScriptRun& run) {
    const int row = run.row + run.args[0];
    if (!row_is_enemy(row) || !btl_actors[row].flags.on_field) return Flow::Next;
    BattleActor& other = btl_actors[row];
    const ActorScript& own = run.actor.script;
    if (!own.started_by_other) {
        other.home_facing = run.actor.home_facing;
        other.rotation.y = int16_t(other.home_facing);
    } else if (!own.reacting || (btl_multi_target && btl_show.scripts.reaction_row != run.row)) {
        return Flow::Next;
    }
    other.script.index = run.args[1];
    other.script.finished = false;
    other.script.started_by_other = true;
    other.requests.restart_script = true;
    return Flow::Next;
}
