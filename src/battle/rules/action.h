// The action being resolved, and what it does to the target at hand. All rules of an action work on these two records.
#pragma once

#include "battle/rules/actors.h"
#include "battle/rules/affinities.h"
#include "battle/rules/queues.h"
#include "battle/rules/results.h"

// Data can make an action go on for ever. Every such loop ends after this many rounds.
constexpr int MOST_ROUNDS = 64;

// The attack ids behind the spells, summons and skills.
constexpr int FIRST_ABILITY = FIRST_SKILL + SKILL_COUNT, FIRST_LIMIT = 128, FIRST_SCENE_ATTACK = 256;
constexpr int SPELL_FROG = 10, SPELL_DOOM = 54;

// The animation scripts that the rules choose for an actor. Up to 45 and from 60 they are its model's own.
enum : int {
    SCRIPT_CANCELLED = -1,  // the action doesn't happen
    SCRIPT_STEP_FORWARD = 3,
    SCRIPT_CHANGE_BACK = 3,  // of a transformed member
    SCRIPT_STEP_BACK = 4,

    SCRIPT_BLOW = 20,
    SCRIPT_BLOW_AT_ALL = 21,
    SCRIPT_FIRST_OF_TWO = 22,
    SCRIPT_FIRST_OF_FOUR = 24,
    SCRIPT_REAP = 28,
    SCRIPT_SPELL = 29,
    SCRIPT_SKILL = 30,
    SCRIPT_SUMMON = 31,
    SCRIPT_GIVE = 32,
    SCRIPT_THROW = 33,
    SCRIPT_PILFER = 34,  // this and the next five are each followed by their form for several targets
    SCRIPT_SNATCH = 36,
    SCRIPT_STUDY = 38,
    SCRIPT_WHITTLE = 40,
    SCRIPT_GAMBLE = 42,
    SCRIPT_COAX = 44,

    SCRIPT_SUFFER = 46,  // a number and no more
    SCRIPT_DIE = 47,
    SCRIPT_EFFECT_ONLY = 52,
    SCRIPT_LIMIT_FAILS = 53,
    SCRIPT_SUMMON_FAILS = 54,
    SCRIPT_SKILL_FAILS = 55,
    SCRIPT_SPELL_FAILS = 56,
    SCRIPT_PAUSE = 59,

    SCRIPT_FIRST_LIMIT = 60,
    SCRIPT_AFTER_SLOTS = 71,
};

// And for a target.
enum : int {
    REACTION_ENEMY_HURT = 1,
    REACTION_ENEMY_DODGES = 2,
    REACTION_HURT = 5,
    REACTION_DODGES = 8,
    REACTION_BRACES = 10,  // to reflect, or on learning a skill
    REACTION_HALTED = 48,
    REACTION_TO_FRONT = 49,
    REACTION_TO_BACK = 50,
    REACTION_ENEMY_REVIVED = 57,
};

// An attack record's special flags. The usual attack has them all: it is a clear bit that does something.
enum : uint16_t {
    SPECIAL_ON_HP = 0x0001,  // or on MP
    SPECIAL_MAGICAL = 0x0004,
    SPECIAL_NO_DRAIN = 0x0010,
    SPECIAL_DRAINS_ONE_KIND = 0x0020,  // or both HP and MP
    SPECIAL_AFFINITIES = 0x0080,
    SPECIAL_HITS_THE_LIVING = 0x0100,
    SPECIAL_NO_REFLECTION = 0x0200,
    SPECIAL_DEFENDED = 0x0400,
    SPECIAL_SKIPS_THE_FALLEN = 0x0800,
    SPECIAL_CRITICAL_BY_CHANCE = 0x2000,  // or always
};

// What the command, linked orbs and added effects make of the action.
enum : uint32_t {
    ACT_NO_NUMBER = 1 << 0,
    ACT_PILFERS = 1 << 1,
    ACT_WHITTLES = 1 << 2,
    ACT_REACHES_ALL = 1 << 3,
    ACT_FROM_AFAR = 1 << 4,  // the attacker stays where he is
    ACT_GAINS_HP = 1 << 5,
    ACT_GAINS_MP = 1 << 6,
    ACT_ADDS_A_BLOW = 1 << 7,
    ACT_SEVERAL_CHOSEN = 1 << 8,
    ACT_SPREAD_SPENT = 1 << 9,  // it may no longer take several
    ACT_TARGETS_STAND = 1 << 10,
    ACT_TAKES_THE_FALLEN = 1 << 11,
    ACT_DROPS_THE_FALLEN = 1 << 12,
    ACT_KEEPS_CAMERA = 1 << 13,
    ACT_SHOWS_MISSES = 1 << 14,
    ACT_ENDS_WITH_FLOURISH = 1 << 15,
    ACT_IS_ECHO = 1 << 16,  // costs nothing
};

struct StatusChange {
    Statuses inflict = 0, remove = 0, toggle = 0;

    Statuses all() const { return inflict | remove | toggle; }
};

struct FollowUp {
    int attack;
    bool critical = false;
};

constexpr int TARGET_FLAGS_UNSET = 0xFF;
constexpr int NO_ADDED_EFFECT = -1;
constexpr int NO_ACTION_ID = 0xFF;  // a plain blow, without an effect program
constexpr int WEAPON_POWER = 16;
constexpr int FULL_DEFENCE = 512;  // lets nothing through

constexpr int act_hit_mark(int of_record) { return of_record == 0xFF ? -1 : of_record; }

struct ActionRecord {
    // Who does what
    int actor = 0;
    int level = 0;
    Statuses actor_status = 0;  // when the action began
    Priority priority = PRIORITY_AT_ONCE;
    int chosen_command = COMMAND_NOTHING;
    int command = COMMAND_NOTHING;  // what that comes to: two spells are magic, and an enemy's attack may be
    int sub_id = 0;
    int attack = 0;
    int list_slot = -1;  // among a member's abilities
    uint32_t flags = 0;  // ACT_*
    Supports supports;
    int cost = 0;

    // The attack
    int accuracy = 0;
    int formula = 0;  // high half: the class; low half: the id
    int power = 0;
    int first_power = 0;   // before added effects changed it
    int strength = 0;      // the attacker's attack or magic attack
    int thrown_power = 0;  // takes its place
    int bonus_percent = 0;
    uint16_t elements = 0;
    uint16_t special = 0xFFFF;  // SPECIAL_*
    StatusChange change;
    int change_chance = 255;
    int added_effect = NO_ADDED_EFFECT;
    int added_parameter = 0;

    // At whom, and how often
    int target_flags = TARGET_FLAGS_UNSET;
    RowMask chosen_targets = 0;
    RowMask next_targets = 0;  // with which each sub-action begins
    RowMask targets = 0;
    int target_count = 0;  // of the source at hand
    int sub_actions = 1;
    int repeats = 0;
    int random_hits = 0;
    std::array<std::optional<FollowUp>, 8> follow_ups;
    int loads = 0;  // of attack records

    // How it is shown
    ResultKind result_kind = RESULT_ACTION;
    int script = 0;
    int action_id = 0, name_id = 0;
    int camera_single = CAMERA_DEFAULT, camera_several = CAMERA_DEFAULT;
    int hit_sound = -1, critical_sound = -1, miss_sound = -1;
    int hit_mark = -1;
    int hurt_kind = 0;
    int failure = NO_MESSAGE;
    int closing_message = NO_MESSAGE;

    // What came of it
    int hits = 0;  // by the source at hand
    RowMask hit = 0, harmed = 0, felled = 0;
    RowMask unanswering = 0;  // these don't react to it
};
inline ActionRecord btl_act;

struct TargetHit {
    int row = 0;
    Statuses old_status = 0;
    int64_t old_hp = 0, old_mp = 0;
    int defence = 0;
    int accuracy = 0;
    Statuses guarded = 0;
    unsigned affinities = 0;  // their bits

    bool missed = false;
    bool covered = false;  // it has stepped in for another
    bool from_behind = false;
    bool no_number = false;
    bool status_changed = false;
    uint16_t guard_flag = 0;  // EFFECT_BLOW_GUARDED or EFFECT_SPELL_GUARDED
    int64_t damage = 0;
    uint16_t kind = 0;  // DAMAGE_*
    StatusChange change;
    Statuses touched = 0;  // by the action itself

    int reaction = REACTION_NONE;
    int number = NUMBER_MISS;
    int sound = -1, hit_mark = -1;
};
inline TargetHit btl_hit;

inline BattleStatusRecord& act_attacker() { return btl_record(btl_act.actor); }
inline BattleStatusRecord& hit_target() { return btl_record(btl_hit.row); }

inline bool act_is(uint32_t any_of) { return btl_act.flags & any_of; }
inline bool act_special(uint16_t flag) { return btl_act.special & flag; }
inline bool act_by_member() { return row_is_member(btl_act.actor); }
inline bool act_by_enemy() { return row_is_enemy(btl_act.actor); }
inline bool act_always_takes_all() {
    return (btl_act.target_flags & (TARGET_WHOLE_SIDE | TARGET_ONE_OR_ALL)) == TARGET_WHOLE_SIDE;
}
inline bool hit_meets(Affinity affinity) { return btl_hit.affinities & affinity_bit(affinity); }

// action_setup.cpp: the whole of an action. While it waits for the messages to end, finishing answers false.
void btl_action_setup(const QueuedAction& entry);
bool btl_action_finish();
void btl_7777_check();
void btl_action_history_clear();

// action_steps.cpp: what each command does.
void act_command_defaults();
void act_command_run();

// study.cpp, echo.cpp
void step_sense();
void step_mimic();
void act_echo_note();  // remembers the action for the next echo
void act_echoes_clear();
bool act_echo_is_pending();  // and counts one off

// attack_load.cpp: where an action gets its numbers. Without a record it is cancelled.
const AttackRecord* act_attack_record_find(int attack);
void act_attack_load();
void act_attack_switch(int attack);  // to another one, with its own target flags
void step_item_load();
void step_weapon_load();
void act_target_flags_default(int flags);
void act_repeat_set(int level);
void act_followup_add(FollowUp follow_up);   // as one more sub-action
int act_limit_place(int member, int limit);  // among those of his limit level; -1 when he doesn't hold it
int act_limit_rank(int member, int limit);   // among all of his character's; -1 likewise

// targets.cpp
void btl_targets_resolve();

// execute.cpp
void btl_action_execute();
void act_present_kind(int script);  // shows the actor alone

// target_hit.cpp: the action meets one target.
struct Reflections {
    std::array<RowMask, BATTLE_ROWS> next_sources{};  // whom each row sends the action on to
    std::array<RowMask, BATTLE_ROWS> picked{};        // whom it sends a friend's spells to
    RowMask spent = 0;
    bool happened = false;
};
void exe_target_resolve(int source, int target, Reflections& reflections);
void exe_results_clear();

// interceptions.cpp
int exe_cover(int target);
void exe_reflect(int source, Reflections& reflections);

// wounds.cpp: HP and MP change hands.
bool exe_kind_immune(int row);
bool exe_damage_immune(int row);
void exe_hp_apply();
void exe_damage_display(EffectEntry& entry);
void exe_drain_accumulate(int source);
void exe_pending_drains_apply();

// takings.cpp: what a member gets out of a hit.
void exe_steal();
void exe_morph();
void exe_skill_learn();
void exe_death_type_set(int row, int type);

// hits.cpp, formulas.cpp
void hit_steps_run(int formula_class);
int dmg_formula_id();  // 0-31
bool dmg_formula_is_fraction();
void dmg_formula_split();
void dmg_formula_run();

// added_effects.cpp
enum AddedPhase : int {
    ADDED_BEFORE_FORMULA,
    ADDED_AFTER_FORMULA,
    ADDED_ON_LOAD,
    ADDED_AFTER_VERDICT,  // hit or not
    ADDED_ON_HIT,
    ADDED_AFTER_PASS,
};
void btl_added_effect_run(AddedPhase phase);

// limit_effects.cpp: the added effects that only limits have.
void added_transform();
void added_reel_result();
void added_party_merge();
void added_slots_result();
