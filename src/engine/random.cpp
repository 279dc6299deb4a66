#include "engine/random.h"

namespace {
uint32_t state = 1;
}

void eng_srand(uint32_t seed) { state = seed; }

int eng_rand() {
    state = state * 214013 + 2531011;
    return state >> 16 & 0x7FFF;
}
