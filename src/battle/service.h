// What the application and the other modules use of the battle. Its shared words are in state/battle_words.h.
#pragma once

#include "state/modes.h"
#include "state/save_record.h"

// Finishes what party_member_recompute began, and must follow it every time. An empty row is passed over.
void btl_member_stats_recompute(int row);
void btl_party_rates_compute();

constexpr int LIMIT_SLOTS = 12;  // three for each limit level
constexpr int NO_LIMIT = 127;
int btl_char_limit_of(int character, int slot);

// Raises a character who joins to the level of the others, or to the one that the story has set.
void btl_member_join_level(CharacterRecord& record);

// What the rewards screen shows of a party row.
struct RewardsRow {
    uint32_t to_next = 0;
    uint32_t shown_exp = 0;
    uint8_t bar = 0;          // 0-61
    uint8_t shown_level = 0;  // 0: the row is not shown
    uint16_t new_limits = 0;  // a bit for each limit slot
};

constexpr int16_t NO_SPOIL = -1;
constexpr int SPOIL_FIRST_ORB = 384;
struct Spoil {
    int16_t item = NO_SPOIL;  // an inventory id, or an orb's id + SPOIL_FIRST_ORB
    int16_t count = 0;
    bool present = false;  // the player keeps it
};

struct BattleRewards {
    uint32_t exp = 0, ap = 0, money = 0;
    std::array<RewardsRow, PARTY_ROWS> rows;
    std::array<Spoil, 4> spoils;
};
inline BattleRewards btl_rewards;

// For each party row, the orbs that gained a level: bits 0-7 the weapon's slots, bits 8-15 the armour's.
inline std::array<uint16_t, PARTY_ROWS> btl_orb_growth_masks{};

// Where the game goes after the rewards screen.
inline MainMode btl_return_mode = MAIN_MODE_NONE;

// The end of a battle resets the rewards, fills them in, and gives each party row its experience.
void btl_rewards_reset();
constexpr int NOT_IN_PARTY = -1;
void lvl_member_gain_exp(CharacterRecord& record, uint32_t gain, int row);

// One frame of counting the rows up to what they have gained. True while a row still counts.
bool btl_rewards_exp_step(bool finish);
void btl_rewards_items_apply();
