// The game's one random generator. It is our own, so that a seed gives the same game on every machine.
#pragma once

#include <cstdint>

void eng_srand(uint32_t seed);
int eng_rand();  // 0 to 32767
