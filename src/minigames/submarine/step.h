// A mission from its start to its end, without a screen.
#pragma once

#include "minigames/submarine/state.h"

struct SubInput {
    uint32_t held = 0, pressed = 0;  // buttons
    uint32_t now_ms = 0;
    bool shrink_key = false, grow_key = false, grid_key = false;
};

// A number above the last mission's means the last. Puts the geometry unit into column-vector mode.
SubState submarine_load_mission(int number, uint32_t now_ms);

void submarine_step(SubState& state, const SubInput& input);

int submarine_score(const SubState& state);
