// What the rules have decided and the player is still to see. The rules write these lists; the result player goes
// through `entries` from the first to the end mark, and the rules then empty them. Both lists always have an end mark.
#pragma once

#include <optional>

#include "state/battle_rows.h"
#include "state/battle_statuses.h"

enum ResultKind : int {
    RESULT_BLACKOUT = 0,
    RESULT_ACTION = 1,  // the actor runs an animation script
    RESULT_MESSAGE = 2,
    RESULT_EFFECT = 3,  // the action's effect once more, without the actor: it is repeated or has bounced
    RESULT_RESIZE = 4,
    RESULT_LOOK = 5,  // the actor's statuses have changed
    RESULT_KINDS,
};

// Besides the numbers of the camera scripts.
enum : int { CAMERA_DEFAULT = -1, CAMERA_FOLLOW_ON = -2, CAMERA_VICTORY = -3, CAMERA_KEEP = -4 };

constexpr int NOBODYS_ROW = 10;  // of a message that is about no actor

struct ResultEntry {
    int actor = NO_ACTOR;  // NO_ACTOR ends the list. A row, but for a message
    ResultKind kind = RESULT_BLACKOUT;
    int camera = CAMERA_DEFAULT;

    // RESULT_ACTION and RESULT_EFFECT
    int script = 0;         // the actor's animation script
    int command = 0;        // a BattleCommand; with `action_id` it names the effect program
    int action_id = 0;      // 0xFF: none
    int name_id = 0;        // with `command` it names the action; for coins, a tenth of the amount
    int first_effect = -1;  // the targets are `effects` from here to the next end mark

    // RESULT_MESSAGE
    int message = 0;  // for text_name(TEXT_BATTLE_MESSAGE, ...)
    int delay = 0;
    int duration = 0;  // 0: as the player has set it
    bool cue = false;

    // RESULT_RESIZE
    int size = 0;  // the new one, in sixteenths
    int frames = 0;

    // RESULT_LOOK
    std::optional<Statuses> status = {};  // without: those that the player sees by then
};

enum : uint16_t {
    EFFECT_HIT = 0x01,
    EFFECT_REFLECTED = 0x02,
    EFFECT_FELLED = 0x04,  // show the target's death; only the last of its entries has this
    EFFECT_STATUS_CHANGED = 0x08,
    EFFECT_BLOW_GUARDED = 0x10,
    EFFECT_SPELL_GUARDED = 0x20,
};

constexpr int REACTION_COVER = 9, REACTION_NONE = 51;
constexpr int NO_DAMAGE_RESULT = -1;

// One target of an action. A target that is hit several times has several.
struct EffectEntry {
    int target = NO_ACTOR;          // NO_ACTOR ends an action's targets
    int source = 0;                 // the attacker or the mirror; with REACTION_COVER, the member who is covered
    int reaction = REACTION_NONE;   // the target's animation script
    int damage = NO_DAMAGE_RESULT;  // an index into `damages`
    uint16_t flags = 0;             // EFFECT_*
    Statuses status = 0;            // the target's, after the hit
};

// In place of a number.
enum : int { NUMBER_MISS = -1, NUMBER_DEATH = -2, NUMBER_FULL_RECOVERY = -3 };

enum : uint16_t { DAMAGE_RESTORES = 0x01, DAMAGE_CRITICAL = 0x02, DAMAGE_TO_MP = 0x04 };

struct DamageResult {
    int actor = NO_ACTOR;
    int number = NUMBER_MISS;
    uint16_t kind = 0;     // DAMAGE_*
    int hp = -1, mp = -1;  // after the hit; btl_damage_result_show passes them on to the menu
    int sound = -1;        // -1: none
    int hit_mark = -1;     // -1: none
};

struct BattleResults {
    std::array<ResultEntry, 64> entries;
    std::array<EffectEntry, 128> effects;
    int entry_count = 0, effect_count = 0;

    std::array<DamageResult, 128> damages;  // a ring
    int next_damage = 0;
};
inline BattleResults btl_results;
