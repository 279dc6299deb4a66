// The selected unit's orders.
#pragma once

#include "minigames/condor/state.h"

// There are no orders during the preparation, or for nobody: then the cursor stays free, and the answer is false.
bool condor_order_menu_open(CondorState& state);
void condor_order_menu_step(CondorState& state);
void condor_order_confirm(CondorState& state);  // the highlighted one

// The target point is confirmed. Where several units stand there the unit list opens, and gives the order at its end.
void condor_order_apply_selected(CondorState& state);
void condor_order_give(CondorState& state);

// Left and right turn a fixed shooter, on both facing screens.
void condor_facing_start(CondorState& state, const CondorUnit& unit, CondorScreen screen);
void condor_facing_turn(CondorState& state, CondorUnit& unit);
void condor_facing_step(CondorState& state);
