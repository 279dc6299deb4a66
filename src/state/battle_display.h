// What the battle's rules want shown of each actor between its actions.
#pragma once

#include "state/battle_rows.h"
#include "state/battle_statuses.h"

// The animation scripts of a member who waits. An enemy's pose is whichever of its scripts its own script names.
enum : int { POSE_STAND = 0, POSE_WEAK = 1, POSE_LYING = 2 };
enum : int { POSE_CHEER = 12, POSE_RUNNING = 13, POSE_RUN_OFF = 14, POSE_CAPTIVE = 19 };

constexpr int NO_MEMBER = 0xFF;
constexpr int NO_COUNTDOWN = 0xFF;

// The rules put these in place of an enemy's own death type, unless that is a boss's.
enum : int { DEATH_WHITTLED = 7, DEATH_REAPED = 8, FIRST_BOSS_DEATH = 17 };

struct ActorDisplay {
    int character = NO_MEMBER;  // in rows 0-2
    int idle_pose = POSE_STAND;
    int doom_countdown = NO_COUNTDOWN;
    int stone_countdown = NO_COUNTDOWN;
    int death_type = 0;     // of an enemy; whoever loads its model fills this in
    bool back_row = false;  // where a member begins the battle

    // As far as the player has seen, and without those that have no look. Poses, countdowns and the menu go by this.
    Statuses status = 0;
};
inline std::array<ActorDisplay, BATTLE_ROWS> btl_displays;

// The dice of the last throw, two to a byte and the first in its low half: faces 0-5, or 15 for no die. The three
// reels of a limit leave their symbols in the same bytes.
inline std::array<uint8_t, 4> btl_dice_faces{};

// What the slots of the other reel limit stopped on, one for each limit learnt: 0 a miss, 1 a hit, 2 a critical one.
inline std::array<uint8_t, 7> btl_slots_result{};

// From the battle menu.
inline RowMask btl_turn_marker_rows = 0;        // whose command is being chosen: a member, and an enemy that he steers
inline uint16_t bmenu_char0_hp_share = 0xFFFF;  // of character 0's full HP; one of his weapons changes colour with it
