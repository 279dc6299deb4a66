// Walking: towards a goal, along a route, and along the mesh's border.
#pragma once

#include "minigames/condor/state.h"

void condor_unit_advance(CondorUnit& unit);                   // one step, whatever lies there
void condor_unit_move(CondorState& state, CondorUnit& unit);  // one step on the mesh, and what follows at the goal
void condor_unit_enter_region(const CondorData& data, CondorUnit& unit, int region);

void condor_unit_face(CondorUnit& unit, CondorPoint place);  // sets step and heading
void condor_unit_head_to_goal(CondorUnit& unit, CondorPoint goal);
void condor_unit_halt(CondorUnit& unit);

// The player's units have no route: they just face down the map.
void condor_unit_next_waypoint(const CondorData& data, CondorUnit& unit);
// At the goal again; an enemy at the waypoint that it was walking to.
void condor_unit_reaim(const CondorData& data, CondorUnit& unit);
// After a chase: the same, but a waypoint that lies behind by now is skipped, unless it is the last.
void condor_unit_route_fallback(const CondorData& data, CondorUnit& unit);
