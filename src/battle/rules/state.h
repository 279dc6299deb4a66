// The part of a battle that the enemies' scripts can read and write. They address it by bits, so nothing here may move,
// and any field may hold anything: turn one into an index only through a checked look-up.
#pragma once

#include <cstddef>
#include <type_traits>

#include "state/battle_formation.h"
#include "state/battle_statuses.h"

constexpr uint8_t ACTOR_ABSENT = 0xFF;
constexpr uint8_t NO_BONE = 0xFF;
constexpr uint16_t NO_ITEM = 0xFFFF;

struct BattleStatusRecord {
    Statuses status;
    uint32_t flags;  // ACTOR_*
    uint8_t slot;    // a member's character id, an enemy's index among the scene's three, or ACTOR_ABSENT
    uint8_t level;
    uint8_t spare_1;
    uint8_t affinity;  // as the last scan by a script found it
    uint8_t instance;  // tells enemies of a kind apart; a member has his character id + 16
    uint8_t attack, magic_attack, evade;
    uint8_t idle_pose;
    uint8_t hurt_reaction;
    uint8_t back_blow_eighths;  // what a blow from behind does
    uint8_t size;               // in sixteenths
    uint8_t dexterity, luck;
    uint8_t forced_pose;  // 0: none
    uint8_t covering;     // the `instance` of the member whose blow he has just taken, else 0xFF
    RowMask last_targets;
    RowMask last_attacker, last_blow_attacker, last_spell_attacker;
    uint16_t defence, magic_defence;
    uint16_t enemy_id;
    uint16_t absorbed_elements;
    uint16_t mp, max_mp;
    uint32_t hp, max_hp;
    std::array<uint8_t, 16> spare_2;
    Statuses previous_status;  // that the battle has acted on
    std::array<uint8_t, 4> spare_3;
    uint8_t script_byte;  // begins as 1 for an enemy; only scripts read it
    uint8_t magic_evade;
    uint8_t rank;         // of an enemy: see FormationEntry
    uint8_t anchor_bone;  // or NO_BONE: its model's own
    uint16_t stolen_money;
    uint16_t stolen_item;  // or NO_ITEM
    uint16_t ignored_elements;
    uint8_t dodge_reaction;
    uint8_t spare_4;
    uint32_t money, exp;  // that it is worth
    std::array<uint8_t, 8> spare_5;
};

// Why the battle is over; 0 while it runs.
enum : uint16_t {
    BTL_OVER_HALTED = 0x01,  // only a script sets this
    BTL_OVER_DEFEAT = 0x02,
    BTL_OVER_ESCAPED = 0x04,
    BTL_OVER_ENDED = 0x08,  // by an action
    BTL_OVER_TIME_UP = 0x10,
    BTL_OVER_DECIDED = 0x20,  // one side is down
};

// What the scripts can make of a battle.
enum : uint16_t {
    BTL_MODE_TIME_STOPPED = 0x01,
    BTL_MODE_PROMPT = 0x02,      // time stands while the player is asked
    BTL_MODE_KEPT_HP = 0x04,     // the party may fall back, and finds the enemies as it left them
    BTL_MODE_DUEL = 0x08,        // the limit gauge fills with the time, and a limit is all there is
    BTL_MODE_ALL_LIMITS = 0x10,  // character 0 knows them all afterwards
    BTL_MODE_NO_REWARDS = 0x20,
};

using AiLocalVars = std::array<uint8_t, 128>;

struct BattleState {
    uint8_t last_command, last_sub_id;  // of the action being resolved
    uint8_t story_byte;                 // on its way between a script and the saved game
    uint8_t kept_hp_part;               // 0-3: which of the battles of BTL_MODE_KEPT_HP this is
    uint8_t layout;
    uint8_t transformation;  // the variant of the last one
    std::array<uint8_t, 4> spare_1;
    RowMask present;

    // Filled in before an actor's script runs.
    RowMask self, targets;
    RowMask allies, fallen_allies, foes, fallen_foes;
    RowMask party_present, enemies_present;  // these two by the set-up
    RowMask in_action;

    RowMask scan_result;  // those whom the last scan found to react to its elements
    uint16_t spare_2;
    uint16_t over_flags;  // BTL_OVER_*
    uint16_t last_elements;
    uint16_t duel_frames;  // in which the limit gauge of BTL_MODE_DUEL fills
    uint16_t battle_id;
    uint16_t last_attack;
    uint16_t mode_flags;  // BTL_MODE_*
    uint16_t last_special_flags;
    std::array<uint8_t, 4> spare_3;
    std::array<uint16_t, 2> message_values;
    uint32_t money;

    std::array<BattleStatusRecord, BATTLE_ROWS> actors;
    std::array<AiLocalVars, BATTLE_ROWS> locals;
};
inline BattleState btl_state{};

static_assert(sizeof(BattleStatusRecord) == 104 && offsetof(BattleStatusRecord, idle_pose) == 16);
static_assert(offsetof(BattleStatusRecord, last_targets) == 24 && offsetof(BattleStatusRecord, hp) == 44);
static_assert(offsetof(BattleStatusRecord, previous_status) == 68 && offsetof(BattleStatusRecord, rank) == 78);
static_assert(offsetof(BattleStatusRecord, dodge_reaction) == 86 && offsetof(BattleStatusRecord, money) == 88);
static_assert(offsetof(BattleState, present) == 10 && offsetof(BattleState, party_present) == 24);
static_assert(offsetof(BattleState, over_flags) == 34 && offsetof(BattleState, mode_flags) == 44);
static_assert(offsetof(BattleState, message_values) == 52 && offsetof(BattleState, actors) == 60);
static_assert(sizeof(BattleState) == 2380 && std::has_unique_object_representations_v<BattleState>);
