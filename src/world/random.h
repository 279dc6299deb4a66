// The world map's own chance: a lagged Fibonacci generator, seeded with the play time at each set-up.
#pragma once

#include <cstdint>

void wm_random_seed(uint32_t seed);
uint8_t wm_random();
