#include "state/battle_random.h"

#include <bit>

#include "state/kernel.h"

namespace {

uint16_t nth_bit(unsigned mask, int n) {
    for (; n > 0; n--) mask &= mask - 1;
    return mask & -mask;
}

}  // namespace

void btl_rand_seed(int32_t seed) {
    for (size_t index = 0; index < btl_random.positions.size(); index++) btl_random.positions[index] = seed >> index;
    btl_random.selector = 0;
}

void btl_rand_advance() { btl_random.selector = (btl_random.selector + 1) % btl_random.positions.size(); }

int btl_rand8() { return kernel_data.battle.random[btl_random.positions[btl_random.selector]++]; }

int btl_rand16() {
    int low = btl_rand8();
    if (btl_random.wide_draws++ % 8 != 0) btl_rand_advance();
    return btl_rand8() << 8 | low;
}

int btl_rand_scaled(int limit) { return btl_rand8() * limit >> 8; }

int btl_rand_percent() { return btl_rand16() * 99 / 0xFFFF + 1; }

uint16_t btl_rand_bit(uint16_t mask) {
    int draw = btl_rand8();
    return mask ? nth_bit(mask, draw % std::popcount(mask)) : 0;
}

uint16_t btl_random_bit(uint16_t mask) { return nth_bit(mask, btl_rand_scaled(std::popcount(mask))); }
