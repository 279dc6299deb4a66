// Signed 32.32 fixed point, in which edges, colours and texture coordinates are stepped.
#pragma once

#include <cstdint>

using FP_32 = int64_t;

// What does not fit, or is no number, gives 0.
constexpr FP_32 sw_float_to_fp32(double value) {
    return value > -0x1p31 && value < 0x1p31 ? static_cast<FP_32>(value * 0x1p32) : 0;
}

constexpr FP_32 fp32_from_int(int value) { return FP_32{value} << 32; }
constexpr int32_t fp32_floor(FP_32 value) { return static_cast<int32_t>(value >> 32); }
constexpr int32_t sw_floor(double value) { return fp32_floor(sw_float_to_fp32(value)); }

// Wraps around: the gradients of a sliver can be of any size.
constexpr FP_32 fp32_advance(FP_32 value, FP_32 step, int count = 1) {
    return static_cast<FP_32>(static_cast<uint64_t>(value) + static_cast<uint64_t>(step) * count);
}
