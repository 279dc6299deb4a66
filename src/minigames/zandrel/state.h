// A visit of the race: one record, made anew at each begin. A step changes it, and drawing only reads it.
#pragma once

#include "minigames/zandrel/cards.h"
#include "minigames/zandrel/course.h"
#include "minigames/zandrel/entry.h"

constexpr int ZAN_RUNNERS = 6;
constexpr int ZAN_PLAYERS_BIRD = 0, ZAN_MIRROR_BIRD = 1;

enum ZanAnimation { ZAN_RUN, ZAN_DASH, ZAN_WIN, ZAN_STAND, ZAN_LOSE, ZAN_TIRED };
constexpr int ZAN_ANIMATION_FRAMES[] = {24, 18, 20, 20, 20, 18};
constexpr int ZAN_CLOCK_PER_FRAME = 256;

// How an opponent plans its race.
enum ZanStyle { ZAN_STEADY, ZAN_CHASER, ZAN_FRONT_RUNNER, ZAN_LANE_KEEPER };

// Whatever goes round the track: a bird, or the camera's lead runner.
struct ZanMover {
    int point = 0, next = 0;  // the line that it has passed, and the one that it runs to
    int16_t speed = 0;        // 64 is a unit a frame
    int16_t lane = 0;
    PsxSVector position = {};
    int rest_x = 0, rest_z = 0;  // 4096ths of a unit
    int16_t height_smooth = 0;
    int16_t heading = 0, heading_target = 0;  // it runs towards (sin, -cos)
};

// The narrow fields wrap as the race has always had them.
struct ZanRunner : ZanMover {
    ZanAbilities abilities;
    GameText name;
    ZanStyle style = ZAN_STEADY;
    int terrain_mask = 0;  // the terrains that slow it
    int column = 0;        // of the lane table
    int max_step = 0;      // of its lane, at one point
    int home_lane = 0;
    bool automatic = true;

    int16_t target_speed = 0;
    int16_t cruise = 0;  // its speed before the track and the field have their say
    int adjust = 0;      // percent by which the target speed changes at the next point
    int dash = 0;        // points
    int32_t stamina = 0;
    int stuck = 0;  // frames since it last passed a line

    int rank = 0;   // 0 leads
    int place = 0;  // from 1, once it has finished
    bool finished() const { return place != 0; }

    ZanAnimation animation = ZAN_RUN, clocked_animation = ZAN_RUN;
    int16_t animation_clock = 0;
};

struct ZanCamera {
    ZanCameraRecord record;
    int record_point = 0;  // of the bird that set it off
    bool record_changed = true, snap = true;
    PsxSVector eye = {}, look = {};                // as wanted
    PsxSVector eye_smooth = {}, look_smooth = {};  // as shown
    ZanWindow window;
    int track_height = 0;  // under the watched runner
    ZanMover lead;
    int lead_source = 0;  // the runner that it was copied from
};

struct ZanBoardEntry {
    int runner = 0;
    int label = 0;  // the picture that says how it fares
};

enum class ZanPhase { Start, Betting, RaceSetup, Race, Places, Results, Leave, Left };

struct ZanFade {
    static constexpr int BLACK = 256, SPEED = 16;
    int level = BLACK - 1, step = -SPEED;
    int shown = BLACK - 1;  // the level before this frame's step
};

struct ZanState {
    ZanEntry entry;
    ZanCourse course;  // its camera events are used up on the way

    ZanPhase phase = ZanPhase::Start;
    int phase_frames = 0;
    ZanFade fade;
    uint32_t buttons = 0;  // as the last frame left them
    int selected_runner = 0;

    std::array<ZanRunner, ZAN_RUNNERS> runners;
    int start_count = 0;
    int stopped_count = 0;  // grows in each frame by the runners that stand
    int last_runner = 0;
    int furthest_point = 0;  // to which any has come
    int idle_frames = 0;     // since then
    int winner = 0;
    bool second_decided = false;
    bool music_faded = false;
    int stamina_presses = 0;
    uint32_t stamina_button = 0;  // the one that counted last
    std::array<ZanBoardEntry, ZAN_RUNNERS> board;
    std::array<int, ZAN_OBJECTS> object_steps = {};
    ZanCamera camera;

    ZanBetting betting;
    int results_frames = 0;

    static constexpr int START_FRAME = 60;
    bool race_started() const { return start_count >= START_FRAME; }
    bool is_ridden(int runner) const { return entry.player_rides && runner == ZAN_PLAYERS_BIRD; }
    bool is_mirror(int runner) const { return entry.mirror_race && runner == ZAN_MIRROR_BIRD; }
};
