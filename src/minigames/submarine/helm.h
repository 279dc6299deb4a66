// What the cursor keys do to a pair of angles: to the craft's, and to the camera's.
#pragma once

#include <algorithm>

#include "engine/input.h"
#include "minigames/submarine/space.h"

constexpr int SUB_PITCH_RATE = 4, SUB_HEADING_RATE = 8, SUB_STEEPEST = 1008;

// 1, -1, or 0 for both or neither.
inline int submarine_key_axis(uint32_t held, uint32_t plus, uint32_t minus) {
    return int((held & plus) != 0) - int((held & minus) != 0);
}

// Up pushes the bow down.
inline SubAngles submarine_steered(SubAngles angles, uint32_t held) {
    angles.pitch += SUB_PITCH_RATE * submarine_key_axis(held, BUTTON_DOWN, BUTTON_UP);
    angles.heading += SUB_HEADING_RATE * submarine_key_axis(held, BUTTON_RIGHT, BUTTON_LEFT);
    return {std::clamp(angles.pitch, -SUB_STEEPEST, SUB_STEEPEST), submarine_wrap_angle(angles.heading), angles.roll};
}
