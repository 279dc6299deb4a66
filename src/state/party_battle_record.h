// What is derived from each party member's character, equipment and orbs. It is never saved: party_recompute_all
// rebuilds it whenever one of those changes.
#pragma once

#include "state/kernel_records.h"

constexpr int MOST_HP = 9999, MOST_MP = 999;
constexpr int LIMITS_OF_A_LEVEL = 3;

struct SupportReaction {
    uint8_t code, target, value;
};

struct PartyCommand {
    uint8_t id;  // 0xFF: none
    uint8_t menu_type;
    uint8_t target_flags;
    uint8_t unplaced;  // during a battle: 0x02 disabled, 0x10 marked
    uint8_t level;
    uint8_t flags;
};

struct PartyAbility {
    uint8_t id;  // 0xFF: none
    uint8_t cost;
    uint8_t level;
    uint8_t link_count, link_level;
    uint8_t attack_flags;
    uint8_t state;  // during a battle: 0x02 disabled, 0x10 marked
    uint8_t flags;  // bits 0-4: supports; bits 5-7: the repeat level
};

// The techniques of the member's current limit level.
struct PartyLimits {
    std::array<uint8_t, LIMITS_OF_A_LEVEL> ids, target_flags;
    uint8_t count;
    uint8_t spare;
    std::array<AttackRecord, LIMITS_OF_A_LEVEL> records;
};

struct PartyBattleRecord {
    uint8_t exp_rate;      // in sixteenths
    uint8_t cover_chance;  // percent
    std::array<uint8_t, STAT_COUNT> stats;
    int16_t attack, defence, magic_attack, magic_defence;
    int16_t hp, max_hp, mp, max_mp;
    uint16_t gauge;
    uint16_t shown_limit;  // the limit gauge x 256
    std::array<uint16_t, 2> status_bars;
    uint8_t limit_level;
    uint8_t command_columns;
    uint8_t spare_1;
    uint8_t orb_flags;
    std::array<SupportReaction, 8> support_reactions;
    uint16_t attack_elements;
    std::array<uint16_t, 3> guard_elements;  // weakest first: the equipment's defence kinds 2, 1 and 0
    uint32_t attack_statuses, guard_statuses;
    std::array<PartyCommand, 16> commands;
    PartyLimits limits;
    std::array<PartyAbility, 96> abilities;  // 56 spells, 16 summons, 24 enemy skills
    WeaponRecord weapon;
    std::array<uint8_t, 3> spare_2;
    uint8_t encounter_lower;
    std::array<uint8_t, 4> spare_3;
    uint8_t money_rate, encounter_raise, special_rate, first_strike;
};

static_assert(offsetof(PartyBattleRecord, stats) == 0x02 && offsetof(PartyBattleRecord, hp) == 0x10);
static_assert(offsetof(PartyBattleRecord, gauge) == 0x18 && offsetof(PartyBattleRecord, shown_limit) == 0x1A);
static_assert(offsetof(PartyBattleRecord, command_columns) == 0x21 && offsetof(PartyBattleRecord, orb_flags) == 0x23);
static_assert(offsetof(PartyBattleRecord, support_reactions) == 0x24);
static_assert(offsetof(PartyBattleRecord, attack_elements) == 0x3C);
static_assert(offsetof(PartyBattleRecord, attack_statuses) == 0x44 && offsetof(PartyBattleRecord, commands) == 0x4C);
static_assert(offsetof(PartyBattleRecord, limits) == 0xAC && offsetof(PartyBattleRecord, limits.records) == 0xB4);
static_assert(offsetof(PartyBattleRecord, abilities) == 0x108 && offsetof(PartyBattleRecord, weapon) == 0x408);
static_assert(offsetof(PartyBattleRecord, encounter_lower) == 0x437);
static_assert(offsetof(PartyBattleRecord, money_rate) == 0x43C && sizeof(PartyBattleRecord) == 1088);

inline std::array<PartyBattleRecord, PARTY_ROWS> party_battle_records{};

// Null for an empty row.
inline PartyBattleRecord* party_battle_record(int row) {
    return save_party_member(row) ? &party_battle_records[row] : nullptr;
}
