// Units that stand too close to point at are lifted into a row, and the player takes one. The battle stands still.
#pragma once

#include "minigames/condor/state.h"

void condor_unit_list_open(CondorState& state, const std::vector<int>& slots);
void condor_unit_list_step(CondorState& state);
