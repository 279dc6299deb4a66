// What a won battle hands out.
#pragma once

#include "state/save_record.h"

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

// The end of a battle resets the rewards, fills them in, and gives each party row its experience.
void btl_rewards_reset();
constexpr int NOT_IN_PARTY = -1;
void lvl_member_gain_exp(CharacterRecord& record, uint32_t gain, int row);

// One frame of counting the rows up to what they have gained. True while a row still counts.
bool btl_rewards_exp_step(bool finish);
void btl_rewards_items_apply();

// Half the experience won for each character whose id is a bit of `mask`.
void lvl_reserve_exp_share(uint32_t mask);

// How a member came out of a battle.
struct MemberOutcome {
    int character = NO_CHARACTER;
    int hp = 0, mp = 0, limit_gauge = 0;
    uint32_t statuses = 0;
};

// Also counts the AP won. With `all_limits` the leader, character 0, learns every limit and takes the last level.
void btl_party_write_back(const std::array<MemberOutcome, PARTY_ROWS>& members, bool all_limits);

// The part of an enemy's record that says what it carries.
struct EnemyItems {
    std::array<uint8_t, 4> rates;  // bits 6-7: how it is won; bits 0-5: the chance
    std::array<uint16_t, 4> ids;
};

// `kind` is bits 6-7 of a rate where they stand; `scale` is in 256ths of the usual chance.
constexpr int ENEMY_ITEM_KIND_BITS = 0xC0, ENEMY_ITEM_DROPPED = 0x00, ENEMY_ITEM_STOLEN = 0x80;
constexpr int USUAL_ITEM_CHANCE = 256;
constexpr uint16_t NO_ENEMY_ITEM = 0xFFFF;
uint16_t btl_enemy_item_pick(const EnemyItems& items, int kind, bool always, int scale);
