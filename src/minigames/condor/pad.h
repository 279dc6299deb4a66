// From buttons and mouse to the masks that a step asks.
#pragma once

#include <cstdint>

#include "engine/input.h"
#include "minigames/condor/directions.h"

constexpr uint32_t CONDOR_DIRECTIONS = BUTTON_UP | BUTTON_RIGHT | BUTTON_DOWN | BUTTON_LEFT;

struct CondorInput {
    uint32_t buttons = 0;        // that are down
    uint32_t mouse_buttons = 0;  // as BUTTON_CONFIRM and BUTTON_CANCEL
    CondorPoint mouse_moved = {};
};

struct CondorPad {
    uint32_t held = 0, pressed = 0, repeat = 0;
    int repeat_delay = 0;
    CondorPoint stride = {1, 1};  // of one move of the cursor
};

// `down_before` is the caller's memory of the last input's buttons.
void condor_pad_step(CondorPad& pad, const CondorInput& input, uint32_t& down_before);
