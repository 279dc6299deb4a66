// Where the battle under way is fought, and by whom. The three records are as "battle/scene.bin" holds them.
#pragma once

#include <cstddef>

#include "state/battle_rows.h"

constexpr uint16_t NO_BATTLE = 0xFFFF;
constexpr int SCENE_ENEMY_KINDS = 3, SCENE_ATTACK_COUNT = 32;

// The layout byte. Four of them put the party round the enemies, and differ in distance and in who stands where.
enum BattleLayout : uint8_t {
    LAYOUT_FACE_TO_FACE,
    LAYOUT_FIRST_STRIKE,  // the enemies have their backs turned
    LAYOUT_AMBUSH,        // the party has
    LAYOUT_SURROUNDING,
    LAYOUT_SURROUNDED,
    LAYOUT_SURROUNDING_WIDE,
    LAYOUT_SURROUNDING_WIDEST,
    LAYOUT_SURROUNDING_MIRRORED,
    LAYOUT_NO_ROWS,  // face to face, with the whole party in front
    LAYOUT_COUNT,
};

// The party stands on both sides of the enemies.
constexpr bool layout_is_surrounding(int layout) {
    return layout >= LAYOUT_SURROUNDING && layout <= LAYOUT_SURROUNDING_MIRRORED && layout != LAYOUT_SURROUNDED;
}

enum : uint16_t {
    SETUP_IN_STEP = 0x02,  // the enemies' idle animations are not staggered
    SETUP_ESCAPE_POSSIBLE = 0x04,
    SETUP_CHEER = 0x08,
    SETUP_FIRST_STRIKE_POSSIBLE = 0x10,
};

struct SceneSetup {
    uint16_t stage;
    uint16_t follow_on;     // the battle that a victory leads to, or NO_BATTLE
    uint16_t escape_count;  // how often running must succeed
    uint16_t spare;
    std::array<uint16_t, 4> candidates;  // for the next bout of a series
    uint16_t flags;                      // SETUP_*
    uint8_t layout;                      // a BattleLayout, once the scene has been read
    uint8_t intro_camera;
};

struct CameraPlacement {
    std::array<int16_t, 3> eye, focus;
};
using CameraPlacements = std::array<CameraPlacement, 4>;

// An actor's flags, which its script may change. An enemy takes the lowest five from its formation entry.
enum : uint32_t {
    ACTOR_VISIBLE = 1 << 0,    // at the entrance
    ACTOR_FAR_FLANK = 1 << 1,  // in the last of the three groups
    ACTOR_DRAWN = 1 << 2,      // from the start
    ACTOR_TARGETABLE = 1 << 3,
    ACTOR_SCRIPTED = 1 << 4,  // its script takes its turns
    ACTOR_DEFENDING = 1 << 5,
    ACTOR_BACK_ROW = 1 << 6,
    ACTOR_TURNED_ROUND = 1 << 7,
    ACTOR_PROOF_TO_BLOWS = 1 << 8,
    ACTOR_PROOF_TO_SPELLS = 1 << 9,
    ACTOR_NEEDS_NO_MP = 1 << 10,
    ACTOR_COVERED = 1 << 11,
    ACTOR_UNDYING = 1 << 12,  // nothing fells it outright, and no death is shown
    ACTOR_DEATH_HANDLED = 1 << 13,
    ACTOR_ELUSIVE = 1 << 14,  // everything misses
};

constexpr uint16_t NO_ENEMY = 0xFFFF;

struct FormationEntry {
    uint16_t enemy;  // or NO_ENEMY. The file has its id; the set-up makes that an index into `enemy_ids`
    int16_t x, y, z;
    uint16_t rank;   // the row that it stands in: smaller is nearer the party
    uint16_t cover;  // an enemy is covered by one of a nearer rank with which it has a bit in common
    uint32_t flags;  // ACTOR_*; after the set-up, as the enemy's opening script left them
};
using FormationEntries = std::array<FormationEntry, ENEMY_SLOT_COUNT>;

static_assert(sizeof(SceneSetup) == 20 && offsetof(SceneSetup, flags) == 16);
static_assert(sizeof(CameraPlacement) == 12 && sizeof(FormationEntry) == 16);

struct BattleFormation {
    int battle_id = 0;
    std::array<uint16_t, SCENE_ENEMY_KINDS> enemy_ids{};  // which are also the numbers of their models
    SceneSetup setup{};
    CameraPlacements cameras{};
    FormationEntries entries{};  // slot n stands in row FIRST_ENEMY_ROW + n
};
inline BattleFormation btl_formation;

// In this battle the surrounded party faces one way, and nothing announces the layout.
constexpr int BATTLE_SILENTLY_SURROUNDED = 982;

// The options of a battle: `btl_flags` as the field or the world map left them.
enum : uint16_t {
    BATTLE_TIMED = 0x0002,  // the countdown is shown, and ends the battle
    BATTLE_FIRST_STRIKE = 0x0004,
    BATTLE_NO_ESCAPE = 0x0008,
    BATTLE_NO_FANFARE = 0x0020,
    BATTLE_SERIES = 0x0040,
    BATTLE_NO_REWARDS = 0x0080,
    BATTLE_NO_CHEER = 0x0100,
};
inline uint16_t btl_entry_flags = 0;

// How it ended: `btl_flags` afterwards.
enum : uint16_t { BATTLE_WAS_LOST = 0x01, BATTLE_TIME_RAN_OUT = 0x02, BATTLE_WAS_LEFT = 0x08 };
