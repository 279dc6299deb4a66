// All that a ride consists of while it runs. Steps change it; drawing only reads it.
//
// x runs right, y down. A position along a rail or a path is 16.16 fixed point: 65536 is one point. Four rail points
// are a block. Matrices act on row vectors.
#pragma once

#include <bitset>

#include "minigames/coaster/data.h"
#include "model/fixed_matrix.h"

constexpr int32_t COASTER_POINT = 0x10000;
constexpr int COASTER_FULL_CHARGE = 128;
constexpr int COASTER_SLOTS = 100;

enum CoasterKind {
    OBJ_PATH = 0,
    OBJ_PATH_FACING = 1,
    OBJ_SWAY = 2,
    OBJ_FOLLOW_CAMERA = 3,
    OBJ_RISER = 4,
    OBJ_SPINNER = 5,
    OBJ_TURNER = 7,
    OBJ_ROCKET = 8,
    OBJ_DEBRIS = 9,
    OBJ_CART = 10,
    OBJ_BURST = 11,
    OBJ_SPRAY = 12,
    OBJ_TURNER_ALT = 13,
    OBJ_JUMPER = 14,
    OBJ_DROP = 15,
    OBJ_RING = 16,
    OBJ_DELAYED_PATH = 17,
    OBJ_HOMING = 100,
    OBJ_SMOKE = 201,
    OBJ_SPARK = 202,
    OBJ_CHIP = 203,
    OBJ_TIMED = 230,
    OBJ_SCORE_GATE = 250,
    OBJ_RIDE_START = 252,
    OBJ_RIDE_END = 253,
    OBJ_HOLD_AND_GO = 254,
    OBJ_BRAKE = 255,
};

// The parameters that mean the same to all targets. 3 to 8 are each kind's own.
enum CoasterParameter {
    P_POINTS = 0,
    P_LOOPS = 1,
    P_LAST_BLOCK = 2,
    P_REACTION = 10,
    P_TILT = 11,
    P_STRENGTH = 13,  // destroyed below 0
    P_FLASH = 14,
    P_SPAWN_SOUND = 17,
    P_DESTROY_SOUND = 18,
};

enum CoasterReaction { HIT_SPARKS = 1, HIT_CHIPS, HIT_TILT, HIT_QUIET, HIT_SHATTER };

// The models that the program knows. Chips, sparks and fireworks come in threes, the spinner has a second look.
enum CoasterModelNumber {
    MODEL_RIDE_END = 29,
    MODEL_BRAKE = 30,
    MODEL_RING = 41,
    MODEL_DROP = 42,
    MODEL_SKY = 59,
    MODEL_CHIP = 60,
    MODEL_SPARK = 63,
    MODEL_FIREWORK = 68,
    MODEL_CART = 79,
    MODEL_SPINNER = 91,
};

struct CoasterInstance {
    int model = 0;
    PsxMatrix to_camera = {};
};

struct CoasterObject {
    bool in_use = false;
    int kind = 0, model = 0;
    CoasterParameters parameters = {};
    PsxVector position = {};
    PsxSVector angles = {};
    bool first = true;  // until its first step
    int age = 0;        // steps since then
    int life = 1;       // it ends at 0; pieces count it down
    bool hit = false;   // acted on in its next step

    uint8_t path = 0;
    int32_t path_speed = 0, path_position = 0;

    // For some kinds
    PsxVector velocity = {}, origin = {};
    int32_t tilt = 0, tilt_goal = 0;
    int count = 0;  // of the steps in which it has turned, or pushed the car
    uint32_t start_ms = 0;
    bool released = false;

    CoasterInstance instance = {};
    bool placed = false;  // `instance` is ready to be drawn
};

// The track pieces or scenery triangles that are near enough to be drawn.
struct CoasterWindow {
    static constexpr size_t MOST_INDEXES = 12000;

    std::vector<int16_t> indexes;  // the oldest first
    std::bitset<MOST_INDEXES> holds;
    size_t next_addition = 0, next_removal = 0;
    int removals_due = 0;  // lists
};

// Where the picture lies, in pixels. The hit test needs it as much as the drawing does.
struct CoasterView {
    MATRIX to_screen;  // from the camera's space
    int scale = 1;     // pixels for each unit of 320 x 240
    int origin_x = 0, origin_y = 0;
};

struct CoasterGuns {
    int sight_x = 160, sight_y = 120;  // in units
    int charge = COASTER_FULL_CHARGE;
    bool firing = false;  // a shot goes off in this step
    bool reloading = false;
    int beam_picture = 0;
    std::array<PsxPoint, 2> muzzles = {};  // in pixels
};

// What was destroyed last, small and spinning behind its points.
struct CoasterPoints {
    int model = 0;  // 0: nothing
    int16_t value = 0;
    int timer = 0;
    PsxSVector spin = {};
    bool visible = false;
};

struct CoasterShownPoints {
    CoasterInstance instance;
    int value = 0;
};

struct CoasterSounds {
    int ride_volume = 0, beam_volume = 0;
    bool beam_on = false;
    bool second_channel = false;  // effects take turns on channels 1 and 2
};

enum class CoasterFault { Rail, Triangle, Path, Model, Count };

struct CoasterState {
    const CoasterData* data = nullptr;
    CoasterView view = {};

    bool paused = false, pause_held = false;
    bool display_on = false, finished = false;
    uint32_t now_ms = 0;
    int32_t score = 0;

    // The car
    int32_t speed = 10000;
    uint32_t ride_position = 0;
    PsxVector ride_point = {};  // the eye
    PsxMatrix camera = psx_matrix_identity();

    // Blocks
    uint32_t block_accumulator = 0xFFFE;  // runs about a point ahead of the car
    int block_counter = 0;
    bool first_block = true;
    CoasterWindow track = {}, scenery = {};

    // Objects
    std::array<CoasterObject, COASTER_SLOTS> objects = {};
    std::vector<int> freed_slots = {};  // the last is taken first; then come those never used
    int live_count = 0;
    CoasterSpawnEntry last_entry = {};  // whose parameters every spawn gets
    int last_block = 0;
    size_t spawn_cursor = 0;

    CoasterGuns guns = {};
    CoasterPoints points = {};
    CoasterSounds sounds = {};

    // For this step's picture
    std::optional<CoasterShownPoints> shown_points = {};
    std::optional<uint8_t> fade_alpha = {};

    std::bitset<size_t(CoasterFault::Count)> faults_logged = {};
};

// The ride that the module is running.
inline CoasterState coaster;

// An index in the data leads nowhere and is skipped. Each kind is logged once a ride.
void coaster_skip(CoasterState& state, CoasterFault fault);
