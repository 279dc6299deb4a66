// What is derived from each party member's character, equipment and orbs. It is never saved: party_recompute_all
// rebuilds it whenever one of those changes.
#pragma once

#include "state/kernel_records.h"

constexpr int MOST_HP = 9999, MOST_MP = 999;
constexpr int LIMIT_LEVEL_COUNT = 4, LIMITS_OF_A_LEVEL = 3;
constexpr int NO_LIMIT = 127;

// The abilities of a member, which are also the first attack ids.
constexpr int SPELL_COUNT = 56, SUMMON_COUNT = 16, SKILL_COUNT = 24;
constexpr int FIRST_SUMMON = SPELL_COUNT, FIRST_SKILL = FIRST_SUMMON + SUMMON_COUNT;
constexpr int COMMANDS_OF_A_COLUMN = 4;
constexpr uint8_t NO_ABILITY = 0xFF;  // also no command
constexpr uint8_t UNLIMITED_USES = 0xFF;

// In `orb_flags`.
enum : uint8_t { ORB_FLAG_LORE = 0x01, ORB_FLAG_LONG_REACH = 0x04, ORB_FLAG_SWAP = 0x08 };  // swap: max HP and max MP

// In the `flags` of a command or an ability. Strength is 0-5, each a tenth more power and cost.
enum : uint8_t { SUPPORT_DRAIN_MP = 0x01, SUPPORT_DRAIN_HP = 0x02, SUPPORT_PILFER = 0x08, SUPPORT_ADDED_BLOW = 0x10 };
constexpr int SUPPORT_STRENGTH_SHIFT = 5;
constexpr int support_strength(uint8_t flags) { return flags >> SUPPORT_STRENGTH_SHIFT; }

enum ReactionTime : int { REACT_ON_FALLING, REACT_AT_START, REACT_AS_COUNTER };
enum ReactionDeed : int { REACT_WITH_SPELL, REACT_WITH_COMMAND, REACT_WITH_BLOW };  // a summon is a spell here
constexpr uint8_t reaction_code(ReactionTime time, ReactionDeed deed) { return 3 * time + 1 + deed; }
enum : uint8_t { ANY_COMMAND = 253, ANY_SPELL, ANY_SUMMON };

struct SupportReaction {
    uint8_t code;    // a reaction_code, or 0
    uint8_t target;  // the attack id or the command, or ANY_*
    uint8_t value;   // on falling, how often; otherwise the chance in percent
};

struct PartyCommand {
    uint8_t id;  // 0xFF: none
    uint8_t menu_type;
    uint8_t target_flags;
    uint8_t unplaced;  // during a battle: ENTRY_* (battle/rules/list_states.h)
    uint8_t level;
    uint8_t flags;
};

struct PartyAbility {
    uint8_t id;  // 0xFF: none
    uint8_t cost;
    uint8_t uses;                   // how often a spell may take a whole side, or a summon be called
    uint8_t link_count, link_uses;  // a volley: its length, and how often it may be cast
    uint8_t attack_flags;           // its target flags
    uint8_t state;                  // during a battle: ENTRY_*
    uint8_t flags;                  // SUPPORT_*
};
constexpr PartyAbility EMPTY_ABILITY = {.id = NO_ABILITY};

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
