// A player who takes whatever the menu would let him take, and parties for him to play with.
#pragma once

#include <random>

#include "tests/battle/driver/driver.h"

struct Dice {
    std::minstd_rand source;

    explicit Dice(uint32_t seed) : source(seed * 2654435761u + 1) {}
    int below(int limit) { return source() / 16 % limit; }
    int between(int low, int high) { return low + below(high - low + 1); }
    bool one_in(int count) { return below(count) == 0; }
    int row_of(RowMask rows);  // NO_ACTOR for none
};

// Also stops the reels.
Turn random_turn(int actor, Dice& dice);

// One to three characters with random levels, limits, rows and wounds; some with other weapons, orbs and an accessory.
// Some of every item that the kernel knows, money, and the settings of time.
void random_party(Dice& dice);
