/*
 * Moves a unit step by step towards its goal and keeps it on the walk mesh. condor_unit_move
 * advances the place, then keep_on_mesh looks up the region there or, where none is found, has
 * slide put the unit back and search for another step. The blocked flag lasts from one move to the
 * next and makes the unit aim at its goal again. At the goal an enemy goes on to its next
 * waypoint, while another unit stands still and is announced.
 */
#include "minigames/condor/movement.h"

#include "minigames/condor/mesh.h"
#include "minigames/condor/panels.h"

namespace {

constexpr int AWAY_FROM_BORDER = 64;
// Tried in this order, to one side and the other: a slight turn, just over a quarter turn (1024),
// then somewhat less than half a turn (2048).
constexpr int DETOURS[] = {-128, 128, -1056, 1056, -1824, 1824};

void restore(CondorUnit& unit, const CondorPosition& saved) {
    unit.place = saved.place;
    unit.fraction = saved.fraction;
}

// Off the mesh the unit keeps its old region and tilt.
bool find_region(const CondorData& data, CondorUnit& unit) {
    const int region = condor_mesh_find_near(data, unit.region, unit.place);
    if (region != CONDOR_NO_REGION) condor_unit_enter_region(data, unit, region);
    return region != CONDOR_NO_REGION;
}

// Along the region's first open edge, in the sense that is nearer to the unit's own.
bool turn_along_border(const CondorRegion& region, CondorUnit& unit) {
    const size_t edge = std::ranges::find(region.neighbours, CONDOR_NO_REGION) - region.neighbours.begin();
    if (edge == region.neighbours.size()) return false;
    const int along = condor_step_heading(condor_step_toward(region.corners[edge], region.corners[(edge + 1) % 3]));
    // True if the edge runs a quarter turn or more away from the unit's heading. With along 3000
    // and a heading of 500 the sum is 3524, so the edge is followed backwards. Both senses then
    // lean 64 to the same side of the edge.
    const bool against = condor_wrap_heading(along - condor_step_heading(unit.step) + QUARTER_TURN) >= HALF_TURN;
    unit.step = condor_heading_step(against ? along + HALF_TURN - AWAY_FROM_BORDER : along + AWAY_FROM_BORDER);
    return true;
}

// Takes the unit by value, so the two trial steps leave the real one where it is.
bool stays_on_mesh(const CondorData& data, CondorUnit unit) {
    condor_unit_advance(unit);
    condor_unit_advance(unit);
    return condor_mesh_find_near(data, unit.region, unit.place) != CONDOR_NO_REGION;
}

bool turn_to_detour(const CondorData& data, CondorUnit& unit) {
    for (int detour : DETOURS) {
        // Based on heading, which turn_along_border does not change, not on the step it may have
        // replaced. If all detours fail, the last one stays in step.
        unit.step = condor_heading_step(unit.heading + detour);
        if (stays_on_mesh(data, unit)) return true;
    }
    return false;
}

void slide(const CondorData& data, CondorUnit& unit, const CondorPosition& saved) {
    condor_unit_advance(unit);
    condor_unit_advance(unit);
    // If two steps ahead there is mesh again, the gap is a mere crack and the old step is kept.
    // restore does not undo the region, so the unit then already belongs to the one beyond.
    const bool only_a_crack = find_region(data, unit);
    if (!only_a_crack) unit.blocked = true;
    restore(unit, saved);
    if (only_a_crack || (turn_along_border(data.regions[unit.region], unit) && stays_on_mesh(data, unit)) ||
        turn_to_detour(data, unit))
        condor_unit_advance(unit);
}

void keep_on_mesh(const CondorData& data, CondorUnit& unit, const CondorPosition& saved) {
    if (!condor_point_in_region(data.regions[unit.region], unit.place)) {
        if (!find_region(data, unit)) slide(data, unit, saved);
        return;
    }
    // A blocked unit that is back inside its region tries the direct way with a second advance.
    // Only if that ends on the mesh is it no longer blocked.
    if (!unit.blocked) return;
    condor_unit_reaim(data, unit);
    condor_unit_advance(unit);
    if (find_region(data, unit))
        unit.blocked = false;
    else
        slide(data, unit, saved);
}

// Along each axis on which the unit has come as far as its goal.
void stop_at_goal(CondorUnit& unit) {
    if (unit.goal->x == unit.place.x) unit.step.x = 0;
    if (unit.goal->y == unit.place.y) unit.step.y = 0;
}

void arrive(CondorState& state, CondorUnit& unit) {
    // Cleared before the next waypoint is taken, which may set a new goal at once.
    unit.goal.reset();
    if (unit.is_enemy()) return condor_unit_next_waypoint(*state.data, unit);
    unit.task = CondorTask::Stand;
    unit.action &= ~CONDOR_MOVING;
    condor_message_start(state, CondorMessage::Arrived, unit.slot);
}

// Null at the route's end.
const CondorPoint* next_on_route(const CondorData& data, const CondorUnit& unit) {
    const auto route = data.routes.find(unit.route);
    return route != data.routes.end() && unit.waypoint < std::ssize(route->second) ? &route->second[unit.waypoint]
                                                                                   : nullptr;
}

}  // namespace

void condor_unit_advance(CondorUnit& unit) {
    condor_add_step(unit.step.x, unit.place.x, unit.fraction.x);
    condor_add_step(unit.step.y, unit.place.y, unit.fraction.y);
}

void condor_unit_move(CondorState& state, CondorUnit& unit) {
    if (!unit.goal || unit.step == CondorPoint{}) return;
    const CondorPosition saved = {unit.place, unit.fraction};
    stop_at_goal(unit);  // here too: with a leftover fraction even the least step would carry it past
    condor_unit_advance(unit);
    keep_on_mesh(*state.data, unit, saved);
    stop_at_goal(unit);
    if (unit.step == CondorPoint{}) arrive(state, unit);
}

void condor_unit_enter_region(const CondorData& data, CondorUnit& unit, int region) {
    unit.region = region;
    unit.rot_x = data.regions[region].tilt_x;
    unit.rot_z = data.regions[region].tilt_z;
}

void condor_unit_face(CondorUnit& unit, CondorPoint place) {
    unit.step = condor_step_toward(unit.place, place);
    unit.heading = condor_step_heading(unit.step);
}

void condor_unit_head_to_goal(CondorUnit& unit, CondorPoint goal) {
    unit.goal = goal;
    condor_unit_face(unit, goal);
}

void condor_unit_halt(CondorUnit& unit) {
    unit.goal.reset();
    unit.step = {};
}

// waypoint is the index after the current goal, since it is raised as the goal is set. At the
// route's end an enemy stops and faces up the map.
void condor_unit_next_waypoint(const CondorData& data, CondorUnit& unit) {
    unit.fraction = unit.step = {};
    if (!unit.is_enemy()) {
        unit.goal.reset();
        unit.heading = CONDOR_HEADING_DOWN;
        return;
    }
    if (const CondorPoint* next = next_on_route(data, unit)) {
        unit.waypoint++;
        return condor_unit_head_to_goal(unit, *next);
    }
    unit.action &= ~CONDOR_MOVING;
    unit.heading = CONDOR_HEADING_UP;
}

void condor_unit_reaim(const CondorData& data, CondorUnit& unit) {
    if (unit.is_enemy()) {
        // Stepping back one makes condor_unit_next_waypoint choose the same goal: on the way to
        // entry 2 the index is 3, becomes 2, and is 3 again afterwards.
        if (unit.waypoint > 0) unit.waypoint--;
        return condor_unit_next_waypoint(data, unit);
    }
    // Without a goal the step is zero, and its heading comes out as 0, down the map.
    unit.step = unit.goal ? condor_step_toward(unit.place, *unit.goal) : CondorPoint{};
    unit.heading = condor_step_heading(unit.step);
}

void condor_unit_route_fallback(const CondorData& data, CondorUnit& unit) {
    condor_unit_reaim(data, unit);
    // A goal whose y is not smaller than the unit's does not lie further up the map. The index
    // already points past that goal, so next_on_route tells whether another one follows.
    if (unit.goal && unit.goal->y >= unit.place.y && next_on_route(data, unit)) condor_unit_next_waypoint(data, unit);
}
