// What the fighters do of their own accord.
#pragma once

#include "minigames/condor/state.h"

constexpr int CONDOR_ALARMING = 88;

// Deaths, behaviour, melee and animation of all fighters; then the alarm and the limit for new units.
void condor_units_step(CondorState& state);

// One turn of one unit, by its kind.
void condor_behaviour_step(CondorState& state, CondorUnit& unit);

// Whom a marching enemy would go for now, by its target mode.
int condor_choose_target(CondorState& state, CondorUnit& unit);
