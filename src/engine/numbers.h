// Arithmetic that the game's formulas rely on, and that C++ lacks or leaves undefined.
#pragma once

#include <bit>
#include <cstdint>

// Cuts the fraction off and keeps the low 32 bits; what is too large even for 64 bits, or no number, gives 0.
inline int32_t float_to_int(double value) {
    return value > -0x1p63 && value < 0x1p63 ? static_cast<int32_t>(static_cast<int64_t>(value)) : 0;
}

// The low 32 bits of a result that was worked out in 64.
constexpr int32_t wrap32(int64_t value) { return static_cast<int32_t>(value); }

constexpr int sign_of(int64_t value) { return (value > 0) - (value < 0); }

// Into 0 .. size - 1, and into -size / 2 .. size / 2 - 1.
constexpr int modulo(int value, int size) { return (value % size + size) % size; }
constexpr int modulo_signed(int value, int size) { return modulo(value + size / 2, size) - size / 2; }

constexpr bool mat_is_power_of_two(uint32_t value) { return std::has_single_bit(value); }

// Always above `value`, so 256 gives 512.
constexpr int32_t mat_next_power_of_two(int32_t value) {
    return value <= 0 ? 1 : static_cast<int32_t>(std::bit_floor(static_cast<uint32_t>(value)) * 2);
}
