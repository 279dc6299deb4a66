// The battle's random numbers: a walk over a fixed table of the kernel, so the order of the draws is part of the rules.
#pragma once

#include "state/kernel.h"

struct BattleRandom {
    std::array<uint8_t, 8> positions{};
    int selector = 0;  // which of them walks
};
inline BattleRandom btl_random;

inline int btl_rand8() { return kernel_data.battle.random[btl_random.positions[btl_random.selector]++]; }
