// Random battles: the steps that lead to a roll, and the roll.
#pragma once

#include <cstdint>
#include <optional>

#include "world/kinds.h"

struct WmEncounters {
    int steps = 0;        // frames of walking; there is a roll after every 17
    int accumulator = 0;  // the danger, in 65,536ths
    bool enabled = true;  // the script's switch
    int last_battle = 0;  // outlasts a visit
};
inline WmEncounters wm_encounters;

void wm_encounters_reset();
void wm_encounter_delay_long();
void wm_encounter_delay_short();

void wm_encounter_step();

// A battle word: the id and WM_BATTLE_* flags.
std::optional<uint32_t> wm_encounter_roll(const TerrainWord& ground, int model);
