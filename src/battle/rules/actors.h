// What the rules keep of each actor beside its status record, out of the scripts' reach.
#pragma once

#include <algorithm>
#include <optional>
#include <utility>

#include "battle/rules/state.h"
#include "party/member_stats.h"
#include "state/battle_formation.h"
#include "state/party_battle_record.h"

constexpr int NO_LETTER = 0xFFFF;

// The stats that an attack can raise or lower for the rest of the battle.
enum StatKind : int {
    PCT_ATTACK,
    PCT_MAGIC_ATTACK,
    PCT_DEFENCE,
    PCT_MAGIC_DEFENCE,
    PCT_EVADE,
    PCT_DEXTERITY,
    PCT_COUNT
};

// AccessoryRecord::auto_status_kind.
enum AccessoryKind : int {
    ACCESSORY_QUICK,
    ACCESSORY_FRENZY,
    ACCESSORY_DOOM,
    ACCESSORY_MIRROR,
    ACCESSORY_PILFER,
    ACCESSORY_COAX,
    ACCESSORY_GUARDS,
    ACCESSORY_PLAIN = 0xFF,
};

enum StatusTimer : int {
    TIMER_HALTED,
    TIMER_NUMB,
    TIMER_DOOM,
    TIMER_HARDENING,
    TIMER_BLOW_GUARD,
    TIMER_SPELL_GUARD,
    TIMER_VENOM,
    TIMER_DROWSY,
    TIMER_MENDING,
    TIMER_WANING,
    TIMER_WARDED,
    TIMER_UNTOUCHED,
    TIMER_COUNT,
};

// What has happened to an actor; it goes with it when a script hands the actor over to another row.
struct ActorHistory {
    std::array<int, TIMER_COUNT> timers{};
    std::array<int, PCT_COUNT> percents{};
    int hp_drift = 0;  // in 32,768 units of its time
    int mirror_bounces = 0;
    bool robbed = false, whittled = false;  // either way it leaves no spoils
    bool kill_credited = false;
    bool studied = false;
    bool transformed = false;
    bool opening_move_due = false;  // its next action is announced
    bool lucky_blow_due = false;
};

// Time that has passed and is not spent yet.
struct ActorClocks {
    int own = 0, countdown = 0;  // since the last action
    int own_rest = 0, countdown_rest = 0, drift_rest = 0;
};

struct BattleTiming : ActorHistory {
    // These three for each tick.
    int time_unit = 0;
    int countdown_rate = 0;
    int gauge_speed = 0;

    int gauge = 0;
    bool hurried = false;  // by a full limit gauge, until this one is full too
    ActorClocks clocks;

    Statuses guarded = 0;  // these neither come nor go
    int accessory = ACCESSORY_PLAIN;
    int letter = NO_LETTER;     // after its name, when there are several of its kind
    int substitute = NO_ACTOR;  // takes what is aimed at it, once it is gone
    int action_count = 0;
    int death_type = 0;  // its model's own

    int64_t shown_hp = 0;  // as far as the player has seen the hits
    int shown_mp = 0;
};

struct WeaponBattleRecord {
    uint8_t target_flags = 0;
    int action_id = 0, formula = 0, accuracy = 0, critical_bonus = 0;
    int hit_mark = 0;
    std::array<int, 3> sounds{};  // hit, critical, miss
    int camera = 0;
    uint16_t elements = 0, special_flags = 0;
    Statuses statuses = 0;
};

// What linked orbs gave an action, kept so that its echo has it too.
struct Supports {
    uint8_t flags = 0;  // SUPPORT_*
    int repeats = 0;
};

struct MemberBattleRecord {
    CharacterRecord* character = nullptr;
    WeaponBattleRecord weapon;
    bool long_range = false;
    PartyCommand first_command{};  // as the battle found it

    int limit_level = 0;  // 0: he has no limits
    int limit_gauge = 0;
    int shown_limit_gauge = 0;  // follows when the action has been played
    uint32_t limit_rate = 0;

    int start_max_hp = 0, start_max_mp = 0;
    int hp_cap = MOST_HP, mp_cap = MOST_MP;  // also of the damage that he takes
    int listed_mp = 0;                       // with which his lists were worked out
    unsigned stale_lists = 0, useless_lists = 0;

    Statuses accessory_statuses = 0;
    int coaxed = NO_ACTOR;
    std::array<std::optional<Supports>, 2> echoes;

    int kills = 0, limit_uses = 0;
    uint32_t skills = 0, start_skills = 0;  // 0: he can't learn any
};

// What STATUS_CAPTIVE does. The attack that inflicts it chooses.
enum CaptiveMode : int { CAPTIVE_AWAY, CAPTIVE_WANING, CAPTIVE_FREE, CAPTIVE_POSED };

struct BattleData {
    std::array<BattleTiming, BATTLE_ROWS> timing;
    std::array<MemberBattleRecord, PARTY_ROWS> members;

    int gauge_unit = 0;
    int normal_dexterity = 0;
    int global_clock = 0;      // passed and not spent yet
    uint16_t random_word = 0;  // drawn anew in each frame

    CaptiveMode captive_mode = CAPTIVE_AWAY;
    RowMask departed = 0;  // gone for good, and worth nothing
    RowMask merged = 0;    // members who have become one
};
inline BattleData btl_data;

constexpr BattleStatusRecord ABSENT_ACTOR = {
    .slot = ACTOR_ABSENT, .size = 16, .enemy_id = NO_ENEMY, .anchor_bone = NO_BONE, .stolen_item = NO_ITEM};

// The row must be valid.
inline BattleStatusRecord& btl_record(int row) { return btl_state.actors[row]; }
inline BattleTiming& btl_timing(int row) { return btl_data.timing[row]; }
inline bool btl_has(int row, Statuses any_of) { return btl_record(row).status & any_of; }
inline bool btl_is_absent(int row) { return btl_record(row).slot == ACTOR_ABSENT; }

// Null for a row that is no member's.
inline MemberBattleRecord* btl_member(int row) {
    return row_is_member(row) && btl_data.members[row].character ? &btl_data.members[row] : nullptr;
}

RowMask btl_member_rows();  // those that have a MemberBattleRecord
RowMask btl_rows_with(Statuses any_of);
void btl_presence_masks_update();
void btl_shown_hp_mp_copy();

int btl_group_of(int row);    // in `btl_masks.groups`; the middle one for a row that is in none
bool btl_ally_side(int row);  // whether it fights for the party
bool btl_hp_critical(int row);
bool btl_is_captive_away(int row);
bool btl_has_long_reach(int member);

int btl_stat_pct_apply(int row, int value, StatKind kind);
void btl_stat_pct_add(int row, int amount, std::initializer_list<StatKind> kinds);

// Numbers from files and scripts can be 0 where none should be.
constexpr int64_t divide_or_zero(int64_t value, int64_t divisor) { return divisor ? value / divisor : 0; }
