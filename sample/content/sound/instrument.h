// The one small instrument that all sampled sound is played on: sine partials, or a band of noise.
#pragma once

#include <array>
#include <vector>

#include "sample/formats/audio.h"

namespace sample {

struct Partial {
    double ratio;
    double level;
    bool operator==(const Partial&) const = default;
};

struct Timbre {
    std::array<Partial, 3> partials = {};
    double noise = 0;  // above 0: noise around the key instead, from 0.05 (a whistle) to 2 (a roar)
    bool operator==(const Timbre&) const = default;
};
constexpr Timbre SOFT = {{{{1, 1}, {2, 0.15}, {3, 0.04}}}};
constexpr Timbre HARP = {{{{1, 1}, {2, 0.4}, {3, 0.15}}}};
constexpr Timbre BELL = {{{{1, 1}, {2.76, 0.18}, {2, 0.25}}}};
constexpr Timbre WOOD = {{{{1, 1}, {2.3, 0.5}, {3.9, 0.25}}}};
constexpr Timbre REED = {{{{1, 1}, {3, 0.45}, {5, 0.25}}}};
constexpr Timbre METAL = {{{{1, 1}, {1.59, 0.8}, {2.92, 0.6}}}};
constexpr Timbre NOISE = {.noise = 1.2}, BREATH = {.noise = 0.35};

struct Note {
    double start;  // seconds
    double key;    // 69 is 440 Hz, 12 more an octave
    double length;
    Timbre timbre = SOFT;
    double level = 0.3;
    double glide = 0;     // by how many keys it moves from its start to its end
    double swell = 0;     // the share of its length that it takes to come in
    double fade = 7;      // from then on it gets e^fade times softer
    double flutter = 0;   // how often in a second it throbs
    bool steady = false;  // neither begins nor ends: it fills its length so that the end leads into the start
    bool operator==(const Note&) const = default;
};
using Notes = std::vector<Note>;

Notes operator+(Notes notes, const Notes& more);  // both at once
Notes later(double seconds, Notes notes);
Notes louder(double factor, Notes notes);
// The keys one after the other, `gap` seconds apart.
Notes run(const std::vector<double>& keys, double gap, double length, Timbre timbre, double level = 0.22);

size_t sound_frames(double seconds);
Sound play(const Notes& notes);  // loops if all notes are steady

}  // namespace sample
