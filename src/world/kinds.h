// The numbers by which the world's files and scripts name maps, ground and models, and sets of them.
#pragma once

#include <cstdint>

enum class MapKind : uint8_t { Main = 0, Deep = 2, Small = 3 };

// There are 32; these have a meaning for the program.
enum TerrainType : uint8_t {
    TERRAIN_MEADOW = 0,
    TERRAIN_FOREST = 1,
    TERRAIN_MOUNTAIN = 2,
    TERRAIN_SEA = 3,
    TERRAIN_FORD = 4,
    TERRAIN_RIVER = 5,
    TERRAIN_SHALLOWS = 6,
    TERRAIN_MARSH = 7,
    TERRAIN_DESERT = 8,
    TERRAIN_SNOW = 10,
    TERRAIN_BANK = 11,
    TERRAIN_CLIFF = 12,
    TERRAIN_BRIDGE = 13,
    TERRAIN_SWINGING_BRIDGE = 14,
    TERRAIN_HILLS = 16,
    TERRAIN_BEACH = 17,
    TERRAIN_HARBOUR = 18,
    TERRAIN_DUNES = 24,
    TERRAIN_JUNGLE = 25,
    TERRAIN_OUTER_SEA = 26,
    TERRAIN_CRATER = 27,
    TERRAIN_BRIDGE_END = 29,
};

// An entity is known by its model's id.
enum ModelId : uint8_t {
    MODEL_LAST_WALKER = 2,  // 0 to 2 are the party on foot
    MODEL_AIRSHIP = 3,
    MODEL_WILD_BIRD = 4,  // runs off when it is left
    MODEL_PLANE = 5,      // a boat, unless a script makes it take off
    MODEL_BUGGY = 6,
    MODEL_CANNON = 7,
    MODEL_WARSHIP = 8,
    MODEL_AIRSHIP_TAIL = 9,
    MODEL_WALKING_GIANT = 10,
    MODEL_FLYING_GIANT = 11,
    MODEL_EYRIE = 12,
    MODEL_SUBMARINE = 13,
    MODEL_FAIRGROUND = 14,
    MODEL_ROCKET = 15,
    MODEL_GANTRY = 16,
    MODEL_WRECK = 17,
    MODEL_SUNKEN_ARCH = 18,
    MODEL_TAME_BIRD = 19,
    MODEL_LONG_CANNON = 20,
    MODEL_FIRST_POLE = 21,
    MODEL_LAST_POLE = 23,
    MODEL_BARRIER = 24,
    MODEL_ROCK = 25,
    MODEL_GIANT_CLAM = 26,
    MODEL_SUNKEN_BELL = 27,
    MODEL_OTHER_SUBMARINE = 28,
    MODEL_SAND_GIANT = 29,
    MODEL_DEEP_GIANT = 30,
    MODEL_LAST_DRAWN = 31,  // those after it have no model
    MODEL_TRACK_LEADER = 38,
    MODEL_SECOND_BIRD = 41,
    MODEL_THIRD_BIRD = 42,
    MODEL_CHASER = 100,  // no entity; it only looks for ground
};

// Some of the numbers 0 to 63: terrain types or model ids.
struct IdSet {
    uint64_t bits = 0;

    constexpr bool has(int id) const { return id >= 0 && id < 64 && (bits >> id & 1); }
    constexpr IdSet operator|(IdSet more) const { return {bits | more.bits}; }
};
constexpr IdSet ids(auto... each) { return {((uint64_t{1} << each) | ...)}; }

constexpr IdSet WALKERS = ids(0, 1, 2);
constexpr IdSet BIRDS = ids(MODEL_WILD_BIRD, MODEL_TAME_BIRD, MODEL_SECOND_BIRD, MODEL_THIRD_BIRD);
constexpr IdSet POLES = ids(MODEL_FIRST_POLE, MODEL_FIRST_POLE + 1, MODEL_LAST_POLE);
constexpr IdSet FORESTS = ids(TERRAIN_FOREST, TERRAIN_JUNGLE);

// What a triangle of the terrain says about itself.
struct TerrainWord {
    uint8_t type = TERRAIN_MEADOW;
    uint8_t trigger = 0;  // any but 0: no battles
    uint8_t region = 0;
    bool lure = false;
};
constexpr int FIRST_CALLING_TRIGGER = 3;  // from here on, the mesh's function (trigger - 3) is called
constexpr int TRIGGER_BARRIER = 7;        // can't be crossed

// Sixtieths of a second in one update.
constexpr int WM_FRAME_STEP = 2;
