// One slot of the unit table: a fighter of either side, a projectile, a bomb or the effect of a strike.
#pragma once

#include "minigames/condor/data.h"

constexpr int CONDOR_NOBODY = -1;  // as a slot

struct CondorSlots {
    int first, end;
};
constexpr CondorSlots CONDOR_PLAYER_SLOTS = {0, 20}, CONDOR_ENEMY_SLOTS = {20, 40}, CONDOR_FIGHTER_SLOTS = {0, 40};
constexpr CondorSlots CONDOR_OBJECT_SLOTS = {40, 67};
constexpr int CONDOR_MOST_OF_A_SIDE = 20;

enum class CondorTask { Stand, Walk, Pursue, GoToHeal, Heal, Throw, Fire, Reload };
enum class CondorStrike { None, Begin, Swing, Hit, Recoil, Settle };

// The lamps of the unit's panel show the first three.
enum CondorAction { CONDOR_MOVING = 1, CONDOR_ACTING = 2, CONDOR_AIMING = 4, CONDOR_HAS_SHOT = 0x80 };

constexpr uint8_t CONDOR_SCRIPT_ENDED = 255;  // as a frame's hold
constexpr int CONDOR_JUST_KILLED = 255;       // and waiting for its turn to fade

struct CondorPosition {
    CondorPoint place, fraction;
};

struct CondorUnit {
    bool in_use = false;
    int slot = 0, type = 0, serial = 0;
    CondorKind kind = CondorKind::Idle;
    uint8_t hp = 0, max_hp = 0;  // of a projectile: the steps that it still flies
    int attack = 0, damage_class = 0;
    uint8_t range = 0;
    int width = 0, depth = 0;
    int dying = 0;  // 0 alive; else CONDOR_JUST_KILLED, or the brightness while it fades

    // What it is doing
    CondorTask task = CondorTask::Stand;
    int action = 0;
    bool engaged = false, blocked = false, heal_pending = false, bomb_out = false;
    int countdown = 0, period = 0;  // to the next step of its behaviour
    int stunned = 0, wait = 0, reload = 0;
    CondorTargetMode target_mode = CondorTargetMode::None;
    int target = CONDOR_NOBODY, opponent = CONDOR_NOBODY;
    CondorStrike strike = CondorStrike::None;
    int strike_effect = CONDOR_NOBODY, projectile = CONDOR_NOBODY;
    int owner = CONDOR_NOBODY;  // of a bomb or a strike's effect

    // Where it is and where it goes
    CondorPoint place, fraction, step;
    std::optional<CondorPoint> goal;
    int heading = 0;
    int region = CONDOR_NO_REGION;
    int route = 0, waypoint = 0;

    // How it looks
    CondorAnim anim = CONDOR_ANIM_STAND;
    const CondorScript* script = nullptr;
    size_t script_position = 0;
    int frame = 0;
    uint8_t hold = 0;
    int shown_heading = 0;
    int rot_x = 0, rot_y = 0, rot_z = 0;
    CondorPoint shift;  // from its place to where it is drawn
    int raised = 0;     // towards the eye
    int arc = 0;        // of a lobbed shot: by how many 256ths the shift grows in a step

    bool alive() const { return in_use && dying == 0; }
    bool is_enemy() const { return type >= CONDOR_LEADER; }
    // A missing script counts as over, so that nobody waits for it.
    bool anim_is_over() const { return !script || hold == CONDOR_SCRIPT_ENDED; }
    bool strikes_or_is_hit() const { return anim == CONDOR_ANIM_STRIKE || anim == CONDOR_ANIM_HIT; }
};
