// The painter's small mathematics: triples for places and for light, and noise.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "sample/numbers.h"

namespace sample {

struct Triple {
    float x = 0, y = 0, z = 0;

    constexpr Triple() = default;
    constexpr Triple(auto first, auto second, auto third) : x(float(first)), y(float(second)), z(float(third)) {}
};

// Red, green and blue as amounts of light, which add up and multiply. 1 is white.
using Light = Triple;

constexpr Triple operator+(Triple a, Triple b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Triple operator-(Triple a, Triple b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Triple operator*(Triple a, Triple b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
constexpr Triple operator/(Triple a, Triple b) { return {a.x / b.x, a.y / b.y, a.z / b.z}; }
constexpr Triple operator*(Triple a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
constexpr float dot(Triple a, Triple b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline float length(Triple a) { return std::sqrt(dot(a, a)); }
inline Triple unit(Triple a) { return a * (1 / length(a)); }
constexpr Triple blend(Triple from, Triple to, float share) { return from + (to - from) * share; }

// The light that a screen colour 0xRRGGBB gives off.
constexpr Light paint(uint32_t hex) {
    Triple bytes = Triple(hex >> 16, hex >> 8 & 255, hex & 255) * (1.0f / 255);
    return bytes * bytes;
}

// Which stretch of length 1 a value lies in, and how far into it.
constexpr int cell_of(float value) { return int(value) - (value < float(int(value))); }
constexpr float within_cell(float value) { return value - float(cell_of(value)); }

// Chance from 0 to 1, always the same for the same numbers.
constexpr float chance(int a, int b = 0, int c = 0) {
    uint32_t bits = uint32_t(a) * 0x9E3779B1 + uint32_t(b) * 0x85EBCA77 + uint32_t(c) * 0xC2B2AE3D;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6D;
    bits = (bits ^ bits >> 12) * 0x297A2D39;
    return float(bits >> 8) / (1 << 24);
}

// Hills and hollows from 0 to 1, about one unit wide. They repeat after `period` units, a power of two.
inline float noise(float x, float y, int period = 1 << 16) {
    int column = cell_of(x), row = cell_of(y);
    float across = ramp(0, 1, x - float(column)), down = ramp(0, 1, y - float(row));
    auto along_row = [&](int at) {
        at &= period - 1;
        float left = chance(column & (period - 1), at);
        return left + (chance((column + 1) & (period - 1), at) - left) * across;
    };
    float upper = along_row(row);
    return upper + (along_row(row + 1) - upper) * down;
}

// The same with finer ones on top.
inline float rough_noise(float x, float y) { return 0.65f * noise(x, y) + 0.35f * noise(2.7f * x + 5, 2.7f * y); }

// A run of chance for scattering things.
struct Dice {
    int seed = 0, throws = 0;

    float between(float low, float high) { return low + (high - low) * chance(seed, throws++, 1); }
    Triple direction() {
        float height = between(-1, 1), angle = between(0, 6.2832f), radius = std::sqrt(1 - height * height);
        return {radius * std::cos(angle), radius * std::sin(angle), height};
    }
};

}  // namespace sample
