// Buying: the ring of types on offer turns, and the one in front is placed at the cursor.
#pragma once

#include "minigames/condor/state.h"

std::span<const int> condor_ring_types(const CondorState& state);
int condor_ring_angle_step(const CondorState& state);
inline int condor_ring_shown_type(const CondorState& state) { return condor_ring_types(state)[state.ring.shown]; }

void condor_deploy_open(CondorState& state);  // if the player has asked for it
void condor_deploy_ring_step(CondorState& state);
void condor_facing_after_purchase_step(CondorState& state);  // cancelling takes the purchase back
