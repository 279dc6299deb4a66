// The six missions: seabeds, craft and their paths. Places are in whole cells from the map's centre at the surface.
#pragma once

#include <array>
#include <vector>

#include "minigames/submarine/space.h"

constexpr int SUB_MISSIONS = 6, SUB_ENEMIES = 12;
constexpr int SUB_FIRST_MISSION = 0;  // is won by sinking the lead craft, can't be given up and has no score

// What all missions share
constexpr int SUB_CLOCK_RATE = 60;  // ticks of the mission clock in a second
constexpr int SUB_TIME_LIMIT = 10 * 60 * SUB_CLOCK_RATE;
constexpr int SUB_MINES = 350;
constexpr int SUB_FULL_HULL = 16384;
constexpr int SUB_SPEED_FACTOR = 12288;  // the player's speed in the highest gear that stays in
constexpr int SUB_PLAYER_TORPEDO_SPEED = 49152, SUB_ENEMY_TORPEDO_SPEED = 16384;
constexpr PsxVector SUB_PLAYER_START = {-27, 8, -27};

// Level 0 is no wall: it lies this many cells below the surface, and each further level one deeper.
constexpr int SUB_LEVEL_OFFSET = 8;
using SubLevels = std::array<uint8_t, SUB_GRID * SUB_GRID>;

enum class SubModel { Patrol, Player, Lead, Raider };

struct SubEnemyStart {
    PsxVector cells;
    int strength = 0, heading = 0;
    int speed = 0, cruising_speed = 0;
    bool active = false;
    SubModel model = SubModel::Patrol;
    int waypoint = 0;
};

struct SubWaypoint {
    PsxVector cells;
    int reach = 0;  // in units: a craft that comes nearer turns to the next
    int speed = 0;  // of a craft that heads for it
    int next = 0;
};

struct SubMission {
    SubLevels levels = {};
    std::array<SubEnemyStart, SUB_ENEMIES> starts;
    std::vector<SubWaypoint> waypoints;
};

SubMission submarine_mission(int number);  // 0 to 5
