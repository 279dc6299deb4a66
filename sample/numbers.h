// The arithmetic that pictures, figures and sounds share.
#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

namespace sample {

constexpr float PI = std::numbers::pi_v<float>, DEGREE = PI / 180;

// Softly from 0 at `from` to 1 at `to`, which may be the smaller one.
constexpr float ramp(float from, float to, float value) {
    float share = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}
constexpr float ease(float share) { return ramp(0, 1, share); }

// How far (x, y) is from the stroke that runs from the origin to (dx, dy).
inline float distance_to_stroke(float x, float y, float dx, float dy) {
    const float along = dx == 0 && dy == 0 ? 0 : std::clamp((x * dx + y * dy) / (dx * dx + dy * dy), 0.0f, 1.0f);
    const float off_x = x - along * dx, off_y = y - along * dy;
    return std::sqrt(off_x * off_x + off_y * off_y);
}

}  // namespace sample
