// Fixed-point numbers, angles and vectors: 4096 is 1.0, and an angle of 4096 is a full turn.
// The work is done in floating point and cut toward zero, never rounded: the game's numbers rest on that.
#pragma once

#include <cstdint>

#include "graphics/matrix.h"
#include "platform/bytes.h"

constexpr int PSX_ONE = 4096;
constexpr int PSX_TURN = 4096, HALF_TURN = PSX_TURN / 2, QUARTER_TURN = PSX_TURN / 4;

// Game data and effect programs address these records by byte offsets.
struct PsxSVector {
    int16_t x = 0, y = 0, z = 0, pad = 0;
    bool operator==(const PsxSVector&) const = default;
};

struct PsxVector {
    int32_t x = 0, y = 0, z = 0;
    bool operator==(const PsxVector&) const = default;
};

constexpr PsxVector operator+(const PsxVector& a, const PsxVector& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr PsxVector operator-(const PsxVector& a, const PsxVector& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr PsxVector operator-(const PsxVector& v) { return {-v.x, -v.y, -v.z}; }
constexpr PsxVector operator*(const PsxVector& v, int factor) { return {v.x * factor, v.y * factor, v.z * factor}; }
constexpr PsxVector operator/(const PsxVector& v, int parts) { return {v.x / parts, v.y / parts, v.z / parts}; }
constexpr PsxVector operator>>(const PsxVector& v, int bits) { return {v.x >> bits, v.y >> bits, v.z >> bits}; }

struct PsxPoint {  // on the screen
    int16_t x = 0, y = 0;
    bool operator==(const PsxPoint&) const = default;
};

struct PsxColor {
    uint8_t r = 0, g = 0, b = 0, code = 0;
    bool operator==(const PsxColor&) const = default;
};

// From one kind of vector to another. Numbers that don't fit keep their low bits.
constexpr PsxSVector psx_short(int x, int y, int z) { return {int16_t(x), int16_t(y), int16_t(z)}; }
constexpr PsxSVector psx_short(const PsxVector& v) { return psx_short(v.x, v.y, v.z); }
constexpr PsxVector psx_long(const PsxSVector& v) { return {v.x, v.y, v.z}; }
constexpr Vec3 psx_floats(const PsxSVector& v) { return {float(v.x), float(v.y), float(v.z)}; }
constexpr Vec3 psx_floats(const PsxVector& v) { return {float(v.x), float(v.y), float(v.z)}; }
PsxVector psx_truncate(const Vec3& v);

inline PsxSVector psx_read_short(ByteReader& in) { return {in.s16(), in.s16(), in.s16()}; }  // six bytes: no pad

float psx_degrees(int angle);
int psx_sin(int angle);
int psx_cos(int angle);
int psx_atan2(int y, int x);  // -2048..2048

// Both answer 0 for a negative number.
int psx_sqrt(int value);
int psx_sqrt12(int value);  // of a fixed-point number

// These scale `in` to the length 4096 and answer the square of its old length. `out` may be `in`; its pad stays.
int psx_vector_normal(const PsxVector& in, PsxVector& out);
int psx_vector_normal_s(const PsxVector& in, PsxSVector& out);
int psx_vector_normal_ss(const PsxSVector& in, PsxSVector& out);

PsxVector psx_outer_product0(const PsxVector& a, const PsxVector& b);   // the cross product of whole numbers
PsxVector psx_outer_product12(const PsxVector& a, const PsxVector& b);  // ... of fixed-point numbers
