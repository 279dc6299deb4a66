#include "world/random.h"

#include <array>

namespace {

constexpr int LONG_LAG = 521, SHORT_LAG = 32, SEED_WORDS = 17;

std::array<uint8_t, LONG_LAG> state;
int last_read = 0;

void mix() {
    for (int i = 0; i < LONG_LAG; i++) state[i] ^= state[(i + LONG_LAG - SHORT_LAG) % LONG_LAG];
}

}  // namespace

void wm_random_seed(uint32_t seed) {
    std::array<uint32_t, LONG_LAG> words;
    uint32_t word = 0;
    for (int k = 0; k < SEED_WORDS; k++) {
        for (int bit = 0; bit < 32; bit++) {
            seed = seed * 1566083941 + 1;
            word = word >> 1 | (seed & 0x80000000);
        }
        words[k] = word;
    }
    words[16] = words[16] << 23 ^ words[0] >> 9 ^ words[15];
    for (int k = SEED_WORDS; k < LONG_LAG; k++) words[k] = words[k - 17] << 23 ^ words[k - 16] >> 9 ^ words[k - 1];

    for (int k = 0; k < LONG_LAG; k++) state[k] = static_cast<uint8_t>(words[k]);
    for (int round = 0; round < 3; round++) mix();
    last_read = LONG_LAG - 1;
}

uint8_t wm_random() {
    if (++last_read >= LONG_LAG) {
        mix();
        last_read = 0;
    }
    return state[last_read];
}
