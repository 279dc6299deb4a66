// All that changes during a mission. The rules write it; the view only reads it.
#pragma once

#include <optional>

#include "minigames/submarine/missions.h"

constexpr int SUB_STEPS_PER_SECOND = 30;

enum class SubMine : uint8_t { None, Live, Hit };

struct SubCell {
    int16_t depth = 0;  // of the ground
    SubMine mine = SubMine::None;
    int16_t mine_depth = 0;  // of its lower tip; it is a cell high
    int16_t countdown = 0;   // until a mine that was hit is gone
};

enum class SubTubeState { Empty, Loading, Ready };

struct SubTube {
    SubTubeState state = SubTubeState::Empty;
    int steps_left = 0;
};
using SubTubes = std::array<SubTube, 4>;

// What the player is warned of in this step.
enum SubStatus : uint32_t {
    SUB_STATUS_PROBE = 0x1,  // rock is near
    SUB_STATUS_BLOCKED = 0x2,
    SUB_STATUS_MINE_NEAR = 0x4,
    SUB_STATUS_ENEMY_SENSED = 0x400,
    SUB_STATUS_TORPEDO_RUNNING = 0x800,
};

constexpr int SUB_GEAR_STOP = 9;

struct SubPlayer {
    PsxVector place;
    int cell = 0;
    int hull = SUB_FULL_HULL;
    SubAngles angles;
    SubAxes axes;
    SubAngles lean;  // how long the helm has been held, -16..16 each: the craft banks and the view swings by it
    int gear = SUB_GEAR_STOP, speed = 0;
    uint32_t status = 0;
    SubTubes tubes;
};

// Where something lies from the player.
struct SubBearing {
    PsxVector toward;  // a unit vector
    int range = 0;
    int cos = 0;   // 4096: dead ahead
    int side = 0;  // positive: to the right
};

enum class SubCourse { Gone, Moving, Stranded, Sinking };  // stranded: at the edge of the area, where it can be shot
enum class SubSonar { None, Pinged, Fading, Tracked, Locked };

struct SubEnemy {
    SubCourse course = SubCourse::Gone;
    SubModel model = SubModel::Patrol;
    PsxVector place;
    int strength = 0;
    SubAngles angles, wanted_angles;
    PsxVector direction;
    int speed = 0, wanted_speed = 0;
    int waypoint = 0, waypoint_distance = 0;

    SubBearing bearing;
    bool in_view = false, faces_player = false, in_sonar_range = false;
    SubSonar sonar = SubSonar::None;
    int sonar_timer = 0;
    SubTubes tubes;

    bool in_play() const { return course == SubCourse::Moving || course == SubCourse::Stranded; }
    bool is_sensed() const { return in_play() && in_sonar_range && sonar != SubSonar::None; }
};

enum class SubTorpedoState { Free, Homing, Straight, Exploded, Spent, Hit };

constexpr int SUB_TORPEDOES_A_SIDE = 16;        // the player's slots come first
constexpr int SUB_TARGET_PLAYER = SUB_ENEMIES;  // any other target is an enemy's slot

struct SubTorpedo {
    SubTorpedoState state = SubTorpedoState::Free;
    int countdown = 0;
    PsxVector place;
    int cell = 0;
    SubAngles angles;
    SubAxes axes;
    int speed = 0;
    int target = 0;  // while it homes
    PsxVector target_point;
    SubBearing bearing;
    std::array<PsxVector, 5> trail;  // in units, the newest first
    int trail_countdown = 0;

    bool runs() const { return state == SubTorpedoState::Homing || state == SubTorpedoState::Straight; }
};

struct SubPing {
    bool active = false;
    int radius = 0;
    int age = 0;  // steps
};

struct SubCameraSetting {
    SubAngles angles;
    int distance = 0, projection_distance = 0;
};

struct SubCameraPreset {
    SubCameraSetting setting;
    bool banks;        // the craft leans into a turn
    bool keeps_pitch;  // whatever the craft's
    int torpedo_side_offset, torpedo_up_offset;
    int ping_range;
};

struct SubCameraTransition {
    SubCameraSetting from, to;
    SubAngles turn;    // may go the long way round
    int progress = 0;  // to 4096
    int rate = 0;
};

constexpr float SUB_NEAR_PLANE = 3, SUB_FAR_PLANE = 65536;

struct SubCamera {
    int view = 1;  // 0 to 3
    bool free_look = false;
    SubCameraPreset preset = {};  // the one in force
    SubCameraSetting now;
    std::optional<SubCameraTransition> transition;
    SubAngles rotation;  // follows the craft's, with some lag
    float far_plane = SUB_FAR_PLANE;
    int shrink = 0;  // of the view, in the 640 x 480 mode

    // The camera is set before the craft moves, so the craft is shown as it was then.
    PsxMatrix matrix;
    PsxVector shown_place;
    SubAngles shown_angles;
    PsxPoint shown_shake;
};

constexpr int SUB_SHAKE_KICK = 512;

struct SubShake {
    int amplitude = 0, decay = -128;
    int phase_x = 0, phase_y = 0;
    PsxPoint offset;
};

enum SubMessage : uint32_t {
    SUB_MESSAGE_TITLE = 0x01,
    SUB_MESSAGE_QUIT_PROMPT = 0x02,
    SUB_MESSAGE_PAUSE = 0x04,
    SUB_MESSAGE_WON = 0x08,
    SUB_MESSAGE_LOST = 0x10,
    SUB_MESSAGE_TIME_UP = 0x20,
    SUB_MESSAGE_KILLS = 0x40,
    SUB_MESSAGE_SCORE = 0x80,
    SUB_MESSAGE_RED_TINT = 0x100,
};

struct SubInstruments {
    int steps = 0;  // of the trace and the icons
    int sweep = 0;  // begins anew with each ping
};

// In ticks of SUB_CLOCK_RATE. It moves by whole seconds of real time, whatever the step rate.
struct SubClock {
    int last = 0, elapsed = 0;

    int seconds() const { return elapsed / SUB_CLOCK_RATE; }
    int remaining() const { return SUB_TIME_LIMIT - elapsed; }
};

// No key but the grid's is bound: the others are set in a debugger.
struct SubDebugSwitches {
    bool frame_rate = false, position = false, camera = false, clock_stopped = false;
    bool grid = false, grid_key_down = false;
};

enum class SubOutcome { Running, Won, HullLost, TimeUp, GivenUp };

struct SubState {
    int mission = 0;
    std::array<SubCell, SUB_GRID * SUB_GRID> cells;
    std::vector<SubWaypoint> waypoints;

    SubPlayer player;
    std::array<SubEnemy, SUB_ENEMIES> enemies;
    std::array<SubTorpedo, 2 * SUB_TORPEDOES_A_SIDE> torpedoes;
    SubPing ping;
    bool enemy_fire_enabled = false;
    int alarm_level = 0;  // the alarm sounds unless it is 0

    int target_count = 0, targets_destroyed = 0, target_strength_total = 0;
    int torpedo_misses = 0, time_bonus = 0;

    SubClock clock;
    bool paused = false, prompt_open = false, prompt_yes = false;
    SubOutcome outcome = SubOutcome::Running;
    int end_countdown = 0;
    bool finished = false;  // the module can be left

    SubCamera camera;
    SubShake shake;
    SubInstruments instruments;
    uint32_t messages = 0;
    SubDebugSwitches debug;

    bool is_over() const { return outcome != SubOutcome::Running; }
};

extern SubState submarine;
