// The torpedoes of both sides. One homes while its target lies within 60 degrees, and after that runs straight.
#include <algorithm>
#include <span>

#include "minigames/submarine/roots.h"
#include "minigames/submarine/rules.h"
#include "minigames/submarine/sounds.h"

namespace {

constexpr int RELOAD_STEPS = 96, HOMING_STEPS = 48, STRAIGHT_STEPS = 32, AFTERGLOW_STEPS = 12, TRAIL_STEPS = 16;
constexpr int HIT_RADIUS = 32, DAMAGE = 512;
// Half of 4096, the cosine of 60 degrees. A larger cosine means a smaller angle, so being on
// course is tested with >=.
constexpr int HOMING_CONE = 2048;  // a cosine
constexpr int ENEMY_FIRING_RANGE = 512;

using enum SubTorpedoState;

SubTube* ready_tube(SubTubes& tubes) {
    const auto found = std::ranges::find(tubes, SubTubeState::Ready, &SubTube::state);
    return found != tubes.end() ? &*found : nullptr;
}

SubTorpedo* free_slot(std::span<SubTorpedo> slots) {
    const auto found = std::ranges::find(slots, Free, &SubTorpedo::state);
    return found != slots.end() ? &*found : nullptr;
}

const PsxVector& place_of(const SubState& state, int target) {
    return target == SUB_TARGET_PLAYER ? state.player.place : state.enemies[target].place;
}

int& strength_of(SubState& state, int target) {
    return target == SUB_TARGET_PLAYER ? state.player.hull : state.enemies[target].strength;
}

// The cell and the axes keep their defaults here. A new torpedo is homing, so its first run calls
// submarine_torpedo_steer, which sets both before run uses them.
SubTorpedo launched(const SubState& state, const PsxVector& from, const SubAngles& angles, int speed, int target) {
    SubTorpedo torpedo = {.state = Homing,
                          .countdown = HOMING_STEPS,
                          .place = from,
                          .angles = angles,
                          .speed = speed,
                          .target = target,
                          .target_point = place_of(state, target),
                          .trail_countdown = TRAIL_STEPS};
    // All five points start at the launch place, or the trail would reach back to the middle of
    // the map until enough points had been pushed.
    torpedo.trail.fill(submarine_units(from));
    return torpedo;
}

// A sixteenth of the way, or the least greater share that is a step at all.
void ease_toward(int& angle, int wanted) {
    const int turn = submarine_turn_between(angle, wanted);
    // A turn of 160 moves by 10. A turn of 10 gives 0 for sixteen parts, so eight are taken and it
    // moves by 1. Whole-number division would otherwise stop the torpedo short of its course.
    int parts = 16;
    while (parts > 1 && turn / parts == 0) parts /= 2;
    angle = submarine_wrap_angle(angle + turn / parts);
}

// Answers the cosine of what is left to turn. Only this renews the cell, so a straight runner keeps its last.
int submarine_torpedo_steer(SubTorpedo& torpedo, const SubAngles& wanted, int top_speed) {
    ease_toward(torpedo.angles.pitch, wanted.pitch);
    ease_toward(torpedo.angles.heading, wanted.heading);
    // One full roll takes 16 steps. It turns the body about its own forward axis and leaves the
    // course alone.
    torpedo.angles.roll = (torpedo.angles.roll + PSX_TURN / 16) & (PSX_TURN - 1);
    torpedo.axes = submarine_orientation(torpedo.angles);
    torpedo.cell = submarine_cell_at(torpedo.place);
    const int lacking = top_speed - torpedo.speed;
    // A quarter of what is lacking: 40 below the top speed adds 10. From 4 downward that would
    // shrink to 1 and then 0, so single steps close the gap exactly.
    torpedo.speed += lacking > 4 ? lacking / 4 : sign_of(lacking);
    return submarine_dot(torpedo.axes.forward, submarine_angles_to_dir(wanted));
}

void submarine_torpedo_trail_push(SubTorpedo& torpedo) {
    // Drops the oldest point and frees the first place for the new one.
    std::shift_right(torpedo.trail.begin(), torpedo.trail.end(), 1);
    torpedo.trail[0] = submarine_units(torpedo.place);
    torpedo.trail_countdown = TRAIL_STEPS;
}

void end_run(SubTorpedo& torpedo, SubTorpedoState how) {
    torpedo.state = how;
    torpedo.countdown = AFTERGLOW_STEPS;
}

void strike(SubState& state, SubTorpedo& torpedo) {
    submarine_sound_play(SUB_SOUND_HIT);
    if (torpedo.target == SUB_TARGET_PLAYER) state.shake.amplitude += SUB_SHAKE_KICK;
    // Goes to the target by its slot, whatever else may be near. The strength can fall below 0, so
    // it is compared with > 0 or <= 0 elsewhere.
    strength_of(state, torpedo.target) -= DAMAGE;
    end_run(torpedo, Hit);
}

void pursue(SubState& state, SubTorpedo& torpedo, bool arrived, bool on_course) {
    // A straight runner still heads for the last point it aimed at, but reaching it only ends the
    // run and does no damage.
    if (torpedo.state == Straight) {
        if (arrived) end_run(torpedo, Spent);
    } else if (arrived) {
        strike(state, torpedo);
    } else if (on_course && strength_of(state, torpedo.target) > 0) {
        // The next step steers by this point. It is renewed only while the target has strength
        // left and lies within the cone, so afterwards it stays where the target was last
        // followed.
        torpedo.target_point = place_of(state, torpedo.target);
    } else {
        torpedo.state = Straight;
        // Shortens the run but never lengthens it: 40 steps left become 32, while 10 stay 10.
        torpedo.countdown = std::min(torpedo.countdown, STRAIGHT_STEPS);
    }
}

void glow(SubTorpedo& torpedo) {
    if (--torpedo.countdown <= 0) torpedo.state = Free;
}

// Arrival and course are judged from where it was before the move.
void run(SubState& state, SubTorpedo& torpedo, bool is_players) {
    // Remembered from the start of the step, because pursue may change the state before the misses
    // are counted at the end.
    const bool homing = torpedo.state == Homing;
    const PsxVector way = submarine_units(torpedo.target_point - torpedo.place);
    const int top_speed = is_players ? SUB_PLAYER_TORPEDO_SPEED : SUB_ENEMY_TORPEDO_SPEED;
    // The steering is behind the && on purpose: a straight runner skips it and so keeps its
    // angles, axes and speed.
    const bool on_course =
        homing && submarine_torpedo_steer(torpedo, submarine_angles_toward(way), top_speed) >= HOMING_CONE;

    torpedo.place = submarine_advance(torpedo.place, torpedo.axes.forward, torpedo.speed);
    if (!submarine_is_in_area(torpedo.place)) {
        // Freed at once, without an afterglow, and the return skips the count of misses.
        torpedo.state = Free;
        return;
    }
    if (--torpedo.trail_countdown <= 0) submarine_torpedo_trail_push(torpedo);
    torpedo.bearing = submarine_bearing(state.player, torpedo.place);

    SubCell& cell = state.cells[torpedo.cell];
    // y grows downward, so a ground depth smaller than the torpedo's y means that it has run into
    // the ground.
    if (submarine_mine_set_off(cell, torpedo.place) || cell.depth < submarine_units(torpedo.place).y) {
        end_run(torpedo, Exploded);
        return glow(torpedo);
    }
    if (torpedo.countdown > 0) {
        pursue(state, torpedo, submarine_length(way) < HIT_RADIUS, on_course);
        // If pursue has just ended the run, the countdown is already that of the afterglow, and
        // this takes its first step: 12 becomes 11.
        torpedo.countdown--;
    } else {
        end_run(torpedo, Spent);
    }
    // Counts the moment when homing ends without a blow, either by losing the target or by running
    // out of steps. A straight runner that is spent later was not homing in that step, so no
    // torpedo is counted twice.
    if (is_players && homing && (torpedo.state == Straight || torpedo.state == Spent)) state.torpedo_misses++;
}

}  // namespace

void submarine_tubes_reload(SubTubes& tubes) {
    // The tubes load side by side. The first call for an empty tube sets 96 steps and the 96th
    // after it makes the tube ready.
    for (SubTube& tube : tubes) {
        if (tube.state == SubTubeState::Empty)
            tube = {SubTubeState::Loading, RELOAD_STEPS};
        else if (tube.state == SubTubeState::Loading && --tube.steps_left <= 0)
            tube.state = SubTubeState::Ready;
    }
}

// Only at a locked target. The tubes lie right and left in turn.
void submarine_torpedo_fire(SubState& state) {
    SubPlayer& player = state.player;
    SubTube* tube = ready_tube(player.tubes);
    SubTorpedo* slot = free_slot(std::span(state.torpedoes).first(SUB_TORPEDOES_A_SIDE));
    const auto locked = std::ranges::find(state.enemies, SubSonar::Locked, &SubEnemy::sonar);
    // All three are checked before anything changes, so a tube is not emptied when there is no
    // slot or no lock. With several locked craft the first slot's is the target.
    if (!tube || !slot || locked == state.enemies.end()) return;

    const SubCameraPreset& preset = state.camera.preset;
    const int side = (tube - player.tubes.data()) % 2 ? -preset.torpedo_side_offset : preset.torpedo_side_offset;
    // The axes are 4096 long, as is a unit in a place, so offsets in units need no shift. `up`
    // points along +y, which is downward, so a positive up offset lies below the craft.
    const PsxVector from = player.place + player.axes.right * side + player.axes.up * preset.torpedo_up_offset;
    *slot = launched(state, from, player.angles, std::max(player.speed, SUB_PLAYER_TORPEDO_SPEED / 2),
                     int(locked - state.enemies.begin()));
    *tube = {};
    submarine_sound_play(SUB_SOUND_LAUNCH);
}

// A craft fires only while the player's sonar has it.
void submarine_enemy_fire(SubState& state, SubEnemy& enemy) {
    // Firing is enabled from the end of the grace period until the mission is decided, so a craft
    // that has its target early still waits.
    if (!state.enemy_fire_enabled || !enemy.faces_player || enemy.sonar == SubSonar::None) return;
    SubTube* tube = ready_tube(enemy.tubes);
    SubTorpedo* slot = free_slot(std::span(state.torpedoes).last(SUB_TORPEDOES_A_SIDE));
    if (!tube || !slot || enemy.bearing.range >= ENEMY_FIRING_RANGE) return;
    *slot = launched(state, enemy.place, enemy.angles, SUB_ENEMY_TORPEDO_SPEED / 2, SUB_TARGET_PLAYER);
    *tube = {};
}

void submarine_torpedoes_update(SubState& state) {
    for (int slot = 0; SubTorpedo & torpedo : state.torpedoes) {
        // The slot alone tells the side, which sets the top speed and whether a miss counts
        // against the score.
        const bool is_players = slot++ < SUB_TORPEDOES_A_SIDE;
        if (torpedo.runs())
            run(state, torpedo, is_players);
        else if (torpedo.state != Free)
            glow(torpedo);
    }
}
