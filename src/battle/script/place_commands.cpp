// Commands that place, turn and move actors, and let one ride on another.
#include "arena/action.h"
#include "arena/placement.h"
#include "arena/sounds.h"
#include "battle/script/handlers.h"
#include "battle/script/moves.h"
#include "battle/show/show.h"
#include "state/battle_formation.h"

namespace {

constexpr int ESCAPE_SOUND = 389;

int angle_to(const PsxSVector& point, const BattleActor& from) {
    return psx_atan2(point.x - from.position.x, point.z - from.position.z);
}

int facing_against(const BattleActor& other) { return other.home_facing == 0 ? HALF_TURN : 0; }

bool party_surrounds() { return layout_is_surrounding(btl_layout); }

// Who stands between two groups turns to the one with which he last had to do.
bool turns_after_action(int row) {
    if (row_is_enemy(row)) return party_surrounds() && btl_layout != LAYOUT_SURROUNDING_MIRRORED;
    const bool acted_on_himself = row == btl_first_target_row && row == btl_attacker_row;
    return btl_layout == LAYOUT_SURROUNDED && !btl_multi_target && !acted_on_himself;
}

void face_several(BattleActor& actor) {
    if (party_surrounds()) {
        const int facing = facing_against(actor);  // the actor may be one of them
        for (int row : RowsOf{ENEMY_SIDE}) btl_actors[row].home_facing = facing;
    } else if (btl_layout == LAYOUT_SURROUNDED) {
        if (btl_target_mask & btl_masks.groups[NEAR_FLANK]) actor.rotation.y = 0;
        if (btl_target_mask & btl_masks.groups[FAR_FLANK]) actor.rotation.y = HALF_TURN;
    }
}

PsxSVector focus_position() { return btl_actor(btl_focus_row).position; }
PsxSVector targets_position() { return btl_multi_target ? eff_targets_centre(btl_target_mask) : focus_position(); }

void place_before_focus(int facing, ScriptRun& run) {
    run.actor.position = bas_point_before(run.row, btl_focus_row, facing, run.args[0]);
    run.actor.position.y = int16_t(run.args[1]);
}

}  // namespace

// Facing

Flow bas_yaw_home(ScriptRun& run) {
    run.actor.rotation.y = int16_t(run.actor.home_facing);
    return Flow::Next;
}

Flow bas_face_home(ScriptRun& run) {
    if (btl_layout == LAYOUT_AMBUSH && !row_is_enemy(run.row)) run.actor.home_facing = HALF_TURN;
    return bas_yaw_home(run);
}

Flow bas_face_home_layout(ScriptRun& run) {
    if (btl_layout == LAYOUT_AMBUSH) run.actor.home_facing = HALF_TURN;
    if (btl_layout == LAYOUT_SURROUNDED) run.actor.home_facing = 0;
    return bas_yaw_home(run);
}

Flow bas_face_by_layout(ScriptRun& run) {
    if (btl_layout == LAYOUT_FIRST_STRIKE && row_is_enemy(run.row)) run.actor.home_facing = HALF_TURN;
    if (turns_after_action(run.row))
        run.actor.home_facing =
            facing_against(btl_actor(run.row == btl_attacker_row ? btl_first_target_row : btl_attacker_row));
    return bas_face_home(run);
}

Flow bas_face_focus(ScriptRun& run) {
    if (btl_multi_target) {
        face_several(run.actor);
    } else if (!btl_action_is_unaimed(run.row) && btl_attacker_row != btl_focus_row) {
        const int angle = angle_to(focus_position(), run.actor);
        btl_actor(btl_focus_row).direction = angle;
        run.actor.rotation.y = int16_t(angle + HALF_TURN);
    }
    return Flow::Next;
}

Flow bas_face_targets(ScriptRun& run) {
    run.actor.rotation.y = int16_t(angle_to(eff_targets_centre(btl_target_mask), run.actor) + HALF_TURN);
    return Flow::Next;
}

// The turn begins wherever the actor looks: the first angle only gives its width.
Flow bas_turn_over(ScriptRun& run) {
    const int frames = std::max(run.args[2], 1);
    bas_turn_start(run.row, (run.args[1] - run.args[0]) / frames, frames);
    return Flow::Next;
}

// Placing

Flow bas_set_pos(ScriptRun& run) {
    run.actor.position = psx_short(run.args[0], run.args[1], run.args[2]);
    return Flow::Next;
}

Flow bas_pos_home(ScriptRun& run) {
    run.actor.position = run.actor.home;
    return Flow::Next;
}

Flow bas_home_from_attacker(ScriptRun&) {
    BattleActor& attacker = btl_actor(btl_attacker_row);
    attacker.home.x = attacker.position.x;
    attacker.home.z = attacker.position.z;
    return Flow::Next;
}

Flow bas_step(int length, int turn, ScriptRun& run) {
    const int angle = run.actor.rotation.y + turn;
    run.actor.position.x -= psx_sin(angle) * length >> 12;
    run.actor.position.z -= psx_cos(angle) * length >> 12;
    return Flow::Next;
}

Flow bas_place_at_focus(ScriptRun& run) {
    place_before_focus(btl_actor(btl_focus_row).direction, run);
    return Flow::Next;
}

Flow bas_place_before_focus(ScriptRun& run) {
    const int facing = btl_actor(btl_focus_row).home_facing;
    btl_show.scripts.facing_locked = true;
    place_before_focus(facing, run);
    run.actor.rotation.y = int16_t(bas_approach_angle(facing));
    return Flow::Next;
}

// Covering: the actor takes the other's place, and pushes him out of the attacker's way.
Flow bas_event_row_swap(ScriptRun& run) {
    BattleActor& other = btl_actor(btl_event_row);
    run.actor.position = other.home;
    run.actor.rotation.y = int16_t(other.home_facing);
    other.position = bas_point_before(btl_event_row, run.row, btl_actor(btl_attacker_row).rotation.y, run.args[0]);
    return Flow::Next;
}

Flow bas_event_row_home(ScriptRun&) {
    btl_actor(btl_event_row).position = btl_actor(btl_event_row).home;
    return Flow::Next;
}

// Riding

Flow bas_hold_focus(int roll, ScriptRun& run) {
    BattleActor& focus = btl_actor(btl_focus_row);
    focus.ride = ActorRide{run.row, run.args[0]};
    focus.position = {};
    focus.rotation = psx_short(0, 0, roll);
    focus.flags.no_shadow = true;
    return Flow::Next;
}

Flow bas_release_focus(ScriptRun&) {
    BattleActor& focus = btl_actor(btl_focus_row);
    focus.ride.reset();
    focus.position = focus.home;
    focus.rotation = {};
    focus.flags.no_shadow = false;
    return Flow::Next;
}

// Moving. A walk has an operand between its distance and its frames that nothing reads.

Flow bas_move_to_focus(ScriptRun& run) {
    bas_walk_start({run.row, run.args[0], run.args[2], targets_position()});
    return Flow::Next;
}

Flow bas_move_delayed(ScriptRun& run) {
    btl_show.scripts.move_delay = run.args[0];
    bas_walk_start({run.row, run.args[1], run.args[3], targets_position()});
    return Flow::Next;
}

Flow bas_move_motion_word(ScriptRun& run) {
    bas_walk_start({run.row, run.args[0], run.args[1], focus_position()});
    return Flow::Next;
}

Flow bas_move_to_centre_x2(ScriptRun& run) {
    const PsxSVector centre = eff_targets_centre(btl_target_mask);
    bas_walk_start({run.row, 0, run.args[0], psx_short(2 * centre.x, 0, 2 * centre.z)});
    return Flow::Next;
}

Flow bas_hop_to_focus(ScriptRun& run) {
    bas_hop_start({.row = run.row, .distance = run.args[0], .destination = targets_position()}, run.args[1]);
    return Flow::Next;
}

Flow bas_leap_to_focus(ScriptRun& run) {
    bas_leap_start({run.row, run.args[0], run.args[4], focus_position()}, run.args[1], int8_t(run.args[3]),
                   run.args[2]);
    return Flow::Next;
}

Flow bas_jump_to_focus(ScriptRun& run) {
    bas_jump_start({run.row, run.args[0], run.args[4], focus_position()}, run.args[1], run.args[3], run.args[2]);
    return Flow::Next;
}

Flow bas_move_home(ScriptRun& run) {
    bas_move_home_start(run.row, run.args[1], run.args[0]);
    return Flow::Next;
}

Flow bas_slide(ScriptRun& run) {
    bas_slide_start(run.row, {run.args[0], 0, run.args[1]}, run.args[2]);
    return Flow::Next;
}

Flow bas_rise(ScriptRun& run) {
    const int frames = std::max(run.args[1], 1);
    bas_slide_start(run.row, {0, run.args[0] / frames, 0}, frames);
    return Flow::Next;
}

Flow bas_run_away(ScriptRun& run) {
    if (!std::exchange(btl_show.scripts.escape_sound_played, true)) btl_sfx_play_at_actor(ESCAPE_SOUND, NO_ACTOR);
    bool toward_minus_z = btl_layout == LAYOUT_AMBUSH || (party_surrounds() && run.actor.home_facing != 0);
    if (btl_layout == LAYOUT_SURROUNDED) {
        // Through the flank that is open.
        toward_minus_z = btl_masks.closed_flanks == 0;
        run.actor.rotation.y = toward_minus_z ? HALF_TURN : 0;
    }
    bas_slide_start(run.row, {0, 0, toward_minus_z ? -run.args[0] : run.args[0]}, run.args[1]);
    return Flow::Next;
}
