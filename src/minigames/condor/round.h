// A visit from its start to its result: a round of preparation, then rounds of battle until one is decided.
#pragma once

#include "minigames/condor/state.h"
#include "state/save_vars.h"

constexpr SaveVar<uint8_t> VAR_CONDOR_STAGE = 0xC49, VAR_CONDOR_ROSTER = 0xC53;
constexpr SaveVar<uint8_t> VAR_CONDOR_UNITS_LEFT = 0xC4A, VAR_CONDOR_ENEMIES_BEATEN = 0xC4B;
constexpr SaveVar<uint8_t> VAR_CONDOR_LOST = 0xC4C, VAR_CONDOR_ENEMIES_LEFT = 0xC4F;

// Takes stage, roster and money from the saved game. `data` must outlive the state.
CondorState condor_game_start(const CondorData& data);
void condor_step(CondorState& state, const CondorInput& input);
void condor_save_result(const CondorState& state);
