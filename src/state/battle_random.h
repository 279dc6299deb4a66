// The battle's random numbers: a walk over a fixed table of the kernel, so the order of the draws is part of the rules.
#pragma once

#include <array>
#include <cstdint>

struct BattleRandom {
    std::array<uint8_t, 8> positions{};
    int selector = 0;         // which of them walks
    uint32_t wide_draws = 0;  // counts btl_rand16; a seed leaves it alone

    bool operator==(const BattleRandom&) const = default;
};
inline BattleRandom btl_random;

void btl_rand_seed(int32_t seed);
void btl_rand_advance();  // the next position takes over

int btl_rand8();
int btl_rand16();
int btl_rand_scaled(int limit);  // 0 to limit - 1
int btl_rand_percent();          // 1 to 100, and 100 hardly ever

// One of the mask's bits, or 0 when it has none. Both draw one byte, even then, but make different things of it.
uint16_t btl_rand_bit(uint16_t mask);    // by the remainder
uint16_t btl_random_bit(uint16_t mask);  // by the product
