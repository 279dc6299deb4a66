// Battles of the sample game in which everything is left to a seed, and what must hold in each of them.
// The sample game must be loaded; these leave the saved game and the kernel as they found them.
#pragma once

#include <bitset>
#include <cstdint>
#include <string>
#include <vector>

int soak_scaled(int count);  // times VELMORA_SOAK

std::vector<int> battles_of_the_game();  // those with an enemy

struct Reached {
    std::bitset<64> commands, formulas, added_effects;
};

struct SoakResult {
    std::string complaint;  // empty when all has held
    uint64_t fingerprint = 0;
};

SoakResult soak_battle(int battle_id, uint32_t seed, Reached& reached);

// The same with random bytes in the scene, the kernel and the party. It need only come through every frame.
// The scene is written into `data_path`.
std::string soak_damaged_battle(int battle_id, uint32_t seed, const std::string& data_path);
