// Experience, levels and the growth that they bring, and the learning of limits.
#pragma once

#include "state/party_battle_record.h"

constexpr int LIMIT_SLOTS = LIMIT_LEVEL_COUNT * LIMITS_OF_A_LEVEL;
int btl_char_limit_of(int character, int slot);

// Raises a character who joins to the level of the others, or to the one that the story has set.
void btl_member_join_level(CharacterRecord& record);

constexpr int TOP_LEVEL = 99;
constexpr uint32_t MOST_EXP = 999'999'999;

// The way that a gain of experience took a character, for the rewards screen to count along.
struct ExpGain {
    int start_level = 0;
    uint32_t from = 0, to = 0;
    std::array<uint32_t, 12> marks{};  // where the starting level began, then the thresholds met, then zeros
};

// Changes the base maxima of HP and MP, not the current values.
ExpGain lvl_apply_exp(CharacterRecord& record, uint32_t gain);

// The experience with which the character leaves `level`.
uint32_t lvl_exp_for_level(int character, int level);

// How far `exp` has come from one threshold to the next.
constexpr int FULL_EXP_BAR = 61;
int lvl_exp_bar(uint32_t exp, uint32_t from, uint32_t to);

// Counts a battle's kills and limit uses. Answers the bits of the limit slots that they taught.
uint16_t lvl_limit_progress(CharacterRecord& record, int kills, int uses);
