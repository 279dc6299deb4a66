// The enemy craft follow their waypoints, heedless of the seabed, until they sink.
#include <cstdlib>

#include "minigames/submarine/roots.h"
#include "minigames/submarine/rules.h"

namespace {

PsxVector way_to_waypoint(const SubState& state, const SubEnemy& enemy) {
    return submarine_units(submarine_place_of(state.waypoints[enemy.waypoint].cells) - enemy.place);
}

// Always by the whole rate, so a craft overshoots and wavers.
void turn_toward(int& angle, int wanted, int rate) {
    // The angle is first brought into the range of one turn, also when it is negative.
    angle = submarine_wrap_angle((angle & (PSX_TURN - 1)) + rate * sign_of(submarine_turn_between(angle, wanted)));
}

void turn(SubEnemy& enemy) {
    turn_toward(enemy.angles.pitch, enemy.wanted_angles.pitch, 4);
    turn_toward(enemy.angles.heading, enemy.wanted_angles.heading, 8);
    // Must follow the turning, because the craft moves along this direction and not by its angles.
    enemy.direction = submarine_angles_to_dir(enemy.angles);
}

// False when it would leave the area.
bool move(const SubState& state, SubEnemy& enemy) {
    const PsxVector next = submarine_advance(enemy.place, enemy.direction, enemy.speed);
    // A refused step changes nothing, so the craft keeps its last place inside the area.
    if (!submarine_is_in_area(next)) return false;
    enemy.place = next;
    const int lacking = enemy.wanted_speed - enemy.speed;
    // Closes an eighth of the gap: 80 lacking adds 10. For a gap of 8 or less it goes by one,
    // since the division would yield zero below 8 and the wanted speed would never be reached.
    enemy.speed += std::abs(lacking) > 8 ? lacking / 8 : sign_of(lacking);
    enemy.waypoint_distance = submarine_length(way_to_waypoint(state, enemy));
    return true;
}

// It drifts on while it heels over.
void sink(const SubState& state, SubEnemy& enemy) {
    constexpr int HEELED = -768, HEEL_RATE = 4;
    // Depth grows with y, so the craft is gone once it has reached the ground of the cell it is
    // over.
    if (enemy.place.y >= state.cells[submarine_cell_at(enemy.place)].depth * SUB_UNIT) {
        enemy.course = SubCourse::Gone;
        return;
    }
    enemy.place.y += SUB_UNIT / 2;
    if (enemy.angles.pitch > HEELED) enemy.angles.pitch -= HEEL_RATE;
    // Level at first, it heels to about 67 degrees in 192 steps. Only for so long does it drift,
    // by a quarter of its direction and without the vertical part, as the sinking has its own
    // rate.
    if (enemy.angles.roll > HEELED) {
        enemy.angles.roll -= HEEL_RATE;
        enemy.place = enemy.place + PsxVector{enemy.direction.x, 0, enemy.direction.z} / 4;
    }
}

void start_sinking(SubState& state, SubEnemy& enemy) {
    // Whatever isn't named here falls back to its default, and only what the wreck needs is
    // carried over.
    enemy = {.course = SubCourse::Sinking,
             .model = enemy.model,
             .place = enemy.place,
             .angles = enemy.angles,
             .direction = enemy.direction};
    state.targets_destroyed++;
}

void pass_waypoint(const SubState& state, SubEnemy& enemy) {
    if (enemy.waypoint_distance >= state.waypoints[enemy.waypoint].reach) return;
    enemy.waypoint = state.waypoints[enemy.waypoint].next;
    // The speed is that of the new goal, so the index has to be advanced first. The stored
    // distance still belongs to the old one until the craft moves again.
    enemy.wanted_speed = state.waypoints[enemy.waypoint].speed;
}

void update(SubState& state, SubEnemy& enemy) {
    if (enemy.course == SubCourse::Sinking) sink(state, enemy);
    if (!enemy.in_play()) return;
    turn(enemy);
    // Only a moving craft can strand. The step in which it does ends here, without firing or
    // passing a waypoint.
    if (enemy.course == SubCourse::Moving && !move(state, enemy)) {
        enemy.course = SubCourse::Stranded;
        return;
    }
    submarine_take_bearing(state.player, enemy);
    // Tested before anything else the craft does, so one without strength doesn't fire in the step
    // in which it starts to sink.
    if (enemy.strength <= 0) return start_sinking(state, enemy);
    pass_waypoint(state, enemy);
    submarine_enemy_fire(state, enemy);
    submarine_sonar_update(state, enemy);
    submarine_tubes_reload(enemy.tubes);
}

}  // namespace

// Copies the paths into the state and puts a craft into the slot of each active start. The starts
// refer to waypoints by index, so the list must be taken over whole and in order. Count and total
// strength are added to, and have to be zero beforehand.
void submarine_place_enemies(SubState& state, const SubMission& mission) {
    state.waypoints = mission.waypoints;
    for (int slot = 0; slot < SUB_ENEMIES; slot++) {
        const SubEnemyStart& start = mission.starts[slot];
        if (!start.active) continue;
        state.enemies[slot] = {.course = SubCourse::Moving,
                               .model = start.model,
                               .place = submarine_place_of(start.cells),
                               .strength = start.strength,
                               .angles = {.heading = start.heading},
                               .speed = start.speed,
                               .wanted_speed = start.cruising_speed,
                               .waypoint = start.waypoint};
        state.target_count++;
        state.target_strength_total += start.strength;
    }
}

// Sets only the wanted angles, and the update turns the craft toward them by its fixed rates.
// Until this is called again a craft keeps to the old bearing, even if its waypoint has changed.
void submarine_enemies_steer(SubState& state) {
    for (SubEnemy& enemy : state.enemies)
        if (enemy.in_play()) enemy.wanted_angles = submarine_angles_toward(way_to_waypoint(state, enemy));
}

void submarine_enemies_update(SubState& state) {
    for (SubEnemy& enemy : state.enemies) update(state, enemy);
}
