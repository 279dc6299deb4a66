// A value by the frame: the curve of a fade, a growth or a tint.
//
//     4096                                             always the same
//     {{0, 0}, {5, 128}, {40, 128}, {45, 0}}           key points {frame, value}; before and beyond them it stands
//     still
//     {{0, 0}, {10, 8192, Curve::Slowing}}             a key says how it is reached
//     growing(4096, 512)                               so much more in each frame
#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>

enum class Curve : uint8_t {
    Line,
    Slowing,     // a quarter of a sine
    Quickening,  // the same backwards
    Smooth,      // slow at both ends
};

// `progress` and the answer run from 0 to 4096.
int eff_curve(Curve curve, int progress);

struct RampKey {
    int value = 0;
    int16_t frame = 0;
    Curve curve = Curve::Line;

    constexpr RampKey() = default;
    constexpr RampKey(int at_frame, int its_value, Curve reached_by = Curve::Line)
        : value(its_value), frame(int16_t(at_frame)), curve(reached_by) {}
};

struct Ramp {
    static constexpr int MAX_KEYS = 8;
    std::array<RampKey, MAX_KEYS> keys = {};
    int key_count = 1;
    // A motion that is added to the keys. After each frame the step keeps so many 4096ths of itself, and then changes.
    int step = 0, step_change = 0, step_kept = 4096;

    constexpr Ramp(int always = 0) : keys{RampKey(0, always)} {}
    constexpr Ramp(std::initializer_list<RampKey> in_order) : key_count(0) {
        for (const RampKey& key : in_order) keys.at(key_count++) = key;
    }

    int operator()(int frame) const;
};

constexpr Ramp growing(int start, int step, int step_change = 0) {
    Ramp ramp = start;
    ramp.step = step;
    ramp.step_change = step_change;
    return ramp;
}

// With `kept` 3072 the step loses a quarter in each frame.
constexpr Ramp damped(int start, int step, int kept) {
    Ramp ramp = growing(start, step);
    ramp.step_kept = kept;
    return ramp;
}

// A Fade's level: full until `start`, and gone `frames` later.
constexpr Ramp fading_out(int start, int frames) { return {{start, 0}, {start + frames, 4096}}; }
// The same as a Brightness or a tint.
constexpr Ramp dimming(int start, int frames) { return {{start, 128}, {start + frames, 0}}; }
