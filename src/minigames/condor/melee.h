// Hand to hand: two who touch become a pair and take turns at striking.
#pragma once

#include "minigames/condor/state.h"

// Kept in 8 bits: the balance of stored stages may rest on that.
uint8_t condor_damage_of(const CondorData& data, int attack, int damage_class, const CondorUnit& target);

void condor_unit_engage(CondorState& state, CondorUnit& unit);
void condor_unit_melee_step(CondorState& state, CondorUnit& unit);

// One step of a strike that began as CondorStrike::Begin.
enum class CondorBlow { GoesOn, Survived, Killed };
CondorBlow condor_melee_strike(CondorState& state, CondorUnit& attacker, CondorUnit& victim);
