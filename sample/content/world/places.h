// What the world's ground, its scripts and the rooms must agree on. Places are in cells: see land.h.
#pragma once

#include "sample/content/world/land.h"

namespace sample::world {

// To a field, maps 1 to 64 are these.
enum Entry {
    ENTRY_VILLAGE = 1,
    ENTRY_WOOD,
    ENTRY_SIGNPOST,
    ENTRY_PASS,
    ENTRY_QUAY,
    ENTRY_VOYAGE = 36,
    ENTRY_SNOWFIELD = 60
};

// The ways back into the fields.
enum Location { LOCATION_VILLAGE = 1, LOCATION_WOOD = 2, LOCATION_AFTER_BATTLE = 33 };

// The game ties a region's number to the kinds of ground that have battles of their own there.
enum Region {
    DOWNS = 0,
    LARKMEAD = 1,
    OPEN_SEA = 3,
    WASTE = 4,
    TANGLE = 6,
    HUSHWOOD = 7,
    TETHER_ISLES = 9,
    RIDGE = 11,
    BOWL_RIM = 12,
    BOWL = 13  // without battles
};

enum Model {
    AIRSHIP = 3,
    WILD_BIRD = 4,
    PLANE = 5,
    BUGGY = 6,
    CANNON = 7,
    WARSHIP = 8,
    AIRSHIP_TAIL = 9,
    STONE_WALKER = 10,
    SKY_RAY = 11,
    EYRIE = 12,
    SUBMARINE = 13,
    BIG_WHEEL = 14,
    ROCKET = 15,
    GANTRY = 16,
    WRECK = 17,
    SUNKEN_ARCH = 18,
    TAME_BIRD = 19,
    LONG_CANNON = 20,
    FIRST_POLE = 21,
    DOME = 24,
    MENHIR = 25,
    GIANT_CLAM = 26,
    SUNKEN_BELL = 27,
    OTHER_SUBMARINE = 28,
    SAND_CRAB = 29,
    JELLYFISH = 30,
};

// The story's progress in each chapter.
constexpr int CHAPTER_WHEELS = 0, CHAPTER_WINGS = 1000, CHAPTER_COMET = 1620;

// Ground that calls the script. Two in one mesh need different codes, from 3 to 6.
struct Door {
    Plot plot;
    int trigger;
};
constexpr Door VILLAGE_DOOR = {{199, 151, 2, 2}, 3}, WOOD_DOOR = {{219, 161, 1, 2}, 3};
constexpr Door CHAPTER_SIGN = {{194, 153}, 4}, BIRD_SIGN = {{194, 156}, 5}, PASS_SIGN = {{196, 146}, 4},
               VOYAGE_SIGN = {{197, 160}, 4};
constexpr Door SIGNPOSTS[] = {CHAPTER_SIGN, BIRD_SIGN, PASS_SIGN, VOYAGE_SIGN};
constexpr Door RUNWAY = {{202, 168, 2, 2}, 3};
constexpr Door SNOWFIELD_EXIT = {{30, 17, 4, 2}, 3};

constexpr Spot VILLAGE_ARRIVAL = {197.2f, 152}, WOOD_ARRIVAL = {217.4f, 162}, SNOWFIELD_ARRIVAL = {32, 42};
constexpr Spot WILD_BIRD_HOME = {198.3f, 156.4f}, TAME_BIRD_HOME = {200.6f, 156.4f};
constexpr Spot BUGGY_HOME = {193.4f, 150.6f}, AIRSHIP_HOME = {202, 160.8f};
constexpr Spot PLANE_HOME = {202, 164.45f}, SUBMARINE_HOME = {195, 164.45f}, WARSHIP_HOME = {195, 168};

constexpr Spot MARSH_MIDDLE = {217, 142.5f}, DESERT_MIDDLE = {186, 128}, CRATER_MIDDLE = {240, 150};
constexpr Spot WRECK_PLACE = {197, 184};

// The three maps. Later in the story an islet has risen in the main world's block 50.
Land island(bool with_islet);
Land sea_floor();  // one block, which repeats
Land snowfield();

}  // namespace sample::world
