// What the four data files hold: unit types, routes, waves, the damage table, the camera and the walk mesh.
#pragma once

#include <array>
#include <map>
#include <optional>

#include "minigames/condor/directions.h"
#include "model/fixed_matrix.h"
#include "platform/bytes.h"

constexpr int CONDOR_STAGES = 7;
constexpr int CONDOR_DAMAGE_COLUMNS = 20;
constexpr int CONDOR_NO_REGION = -1;

// The unit types that the rules know by number. Those below the leader are the player's.
enum CondorTypeId {
    CONDOR_ARCHER = 4,
    CONDOR_ROLLER = 5,
    CONDOR_TRIPLE_ROLLER = 6,
    CONDOR_LOBBER = 7,
    CONDOR_WIDE_LOBBER = 8,
    CONDOR_BOMB = 11,
    CONDOR_HEALER = 12,
    CONDOR_BOMBER = 13,
    CONDOR_LEADER = 16,
    CONDOR_FIRST_SOLDIER = 17,
    CONDOR_SECOND_SOLDIER = 18,
    CONDOR_THIRD_SOLDIER = 19,  // shoots, if its type has a range
    CONDOR_PROJECTILE = 24,
    CONDOR_SELECTION_MARKER = 26,
    CONDOR_AIM_MARKER = 27,
    CONDOR_TYPES = 28,
};

// The files hold these numbers, and may hold others.
enum class CondorKind : uint8_t { Idle, Fighter, Archer, StraightShooter, Lobber, Healer, Bomber, Marcher };
enum class CondorTargetMode : uint8_t { None, Nearest, MostDamaged, Favoured, LastOneRuns };

enum CondorAnim {
    CONDOR_ANIM_STAND = 0,
    CONDOR_ANIM_WALK = 1,
    CONDOR_ANIM_STRIKE = 2,  // or shoot
    CONDOR_ANIM_HIT = 3,
    CONDOR_ANIM_RELOAD = 5,
    CONDOR_ANIM_WORK = 6,  // heal or throw
    CONDOR_ANIM_STRIKE_EFFECT = 7,
    CONDOR_ANIMS = 8,
};

struct CondorScript {
    struct Frame {
        uint8_t model, hold;
    };
    std::vector<Frame> frames;
    bool loops = false;  // never without frames
};

struct CondorType {
    int price = 0, hp = 0, attack = 0;
    CondorKind kind = CondorKind::Idle;
    int range = 0, sight = 0;  // in steps of 16
    int period = 0;
    int width = 0, depth = 0;
    int reload_after_shot = 0, reload_after_search = 0;
    std::array<std::optional<CondorScript>, CONDOR_ANIMS> scripts = {};
};

struct CondorSpawnEntry {
    int type = 0;
    CondorPoint place = {};
    int route = 0;
    int time = 0;
    CondorTargetMode target_mode = CondorTargetMode::None;
};

// A triangle of the walk mesh, in map coordinates. Edge n runs from corner n to the next.
struct CondorRegion {
    std::array<int, 3> neighbours = {CONDOR_NO_REGION, CONDOR_NO_REGION, CONDOR_NO_REGION};
    std::array<CondorPoint, 3> corners = {};
    CondorPoint low, high;
    int tilt_x = 0, tilt_z = 0;
};

// The last enemy of CondorTargetMode::LastOneRuns changes to one of these.
constexpr int CONDOR_SIDE_ESCAPE_ROUTE = 2, CONDOR_ESCAPE_ROUTE = 10;

struct CondorData {
    std::array<CondorType, CONDOR_TYPES> types;
    std::map<int, std::vector<CondorPoint>> routes;  // those that somebody can take
    std::array<std::vector<CondorSpawnEntry>, CONDOR_STAGES> waves;
    Bytes damage_percents;  // a row for each attacker's class
    int heal_amount = 0;

    PsxMatrix camera;
    int ground_height = 0;  // from the eye; also the projection distance

    std::vector<CondorRegion> regions;
};

// Each answers false for a damaged file.
bool condor_data_parse(ByteView file, CondorData& data);
bool condor_camera_parse(ByteView file, CondorData& data);
bool condor_ids_parse(ByteView file, CondorData& data);      // makes room for the regions ...
bool condor_regions_parse(ByteView file, CondorData& data);  // ... that this reads

// From the archive. A failure has been reported.
std::optional<CondorData> condor_data_load();
