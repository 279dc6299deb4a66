// The running field's state, shared by its scripts, its per-frame driver and its scene. It is plain values only, so it
// outlasts a battle, during which the map's pictures and models are freed. What other modules know of the field lies
// in state/.
#pragma once

#include <array>
#include <cstdint>
#include <span>

constexpr int FIELD_MAX_ENTITIES = 64;
constexpr int FIELD_MAX_MODELS = 20;
constexpr int FIELD_MAX_LINES = 32;
constexpr uint8_t FIELD_NONE = 255;  // no entity, no model, no line

constexpr int FIELD_UNIT_SHIFT = 12;           // a model's position has this many fraction bits
constexpr int16_t FIELD_NO_POSITION = 0x7FFF;  // as an x or a y
constexpr int FIELD_NO_MUSIC = 88000;

// Directions are bytes: 0 points to -y, 64 to +x, 128 to +y, 192 to -x.

struct Point16 {
    int16_t x = 0, y = 0, z = 0;
    bool operator==(const Point16&) const = default;
};

struct Point32 {
    int32_t x = 0, y = 0, z = 0;
    bool operator==(const Point32&) const = default;
};

struct ScreenPoint {
    int16_t x = 0, y = 0;
    bool operator==(const ScreenPoint&) const = default;
};

struct FieldSegment {
    Point16 from, to;
    bool operator==(const FieldSegment&) const = default;
};

constexpr Point16 fld_point16(Point32 point) {
    return {static_cast<int16_t>(point.x), static_cast<int16_t>(point.y), static_cast<int16_t>(point.z)};
}

constexpr Point32 fld_whole_units(Point32 position) {
    return {position.x >> FIELD_UNIT_SHIFT, position.y >> FIELD_UNIT_SHIFT, position.z >> FIELD_UNIT_SHIFT};
}

// How a turn, a slide or the focus height goes from one value to another. With any other value it never ends.
enum FieldCurve : uint8_t { CURVE_NONE, CURVE_LINEAR, CURVE_SMOOTH, CURVE_FINISHED };

// ---- Models

enum MoveState : uint8_t { MOVE_FREE, MOVE_WALK, MOVE_JUMP = 3, MOVE_CLIMB_UP_DOWN, MOVE_CLIMB_SIDEWAYS };
enum MoveStatus : uint8_t { MOVE_STARTING, MOVE_RUNNING, MOVE_FINISHED };
enum EffectState : uint8_t { FX_NONE, FX_RUNNING, FX_FINISHED };

enum AnimState : uint8_t {
    ANIM_IDLE,
    ANIM_LOOP,
    ANIM_AWAITED,  // plays once while a script waits, and becomes ANIM_AWAITED_DONE
    ANIM_HOLD,
    ANIM_AWAITED_DONE,
    ANIM_THEN_IDLE,
    ANIM_THEN_HOLD,
};

// The animations that every walking model has first.
enum : uint8_t { ANIMATION_STAND, ANIMATION_WALK, ANIMATION_RUN };
constexpr int ANIM_FRAME_STEPS = 16;  // frames and speeds count sixteenths

// Scripts set targets here; the scene moves the model and reports back.
struct FieldModel {
    uint8_t entity = 0;
    uint16_t model_no = 0;
    uint8_t visible = 0;    // drawn when 1
    uint8_t passable = 0;   // others pass through it
    uint8_t cant_talk = 0;  // it can't be talked to
    bool contact_flag = false, talk_flag = false;
    uint16_t solid_range = 0, talk_range = 0;

    Point32 position;
    uint16_t triangle = 0;
    uint8_t facing = 0;
    uint8_t keep_facing = 0;  // else it faces the way it goes

    MoveState move_state = MOVE_FREE;
    MoveStatus move_status = MOVE_STARTING;
    uint16_t move_speed = 0;   // 1/256 unit a frame
    uint16_t saved_speed = 0;  // its own, while the party joins or splits
    uint8_t move_direction = 0, direction_bias = 0;
    int16_t stop_distance = 0;  // in a climb: the buttons' sense
    Point32 start, target;
    uint16_t target_triangle = 0;
    int16_t jump_frames = 0, jump_step = 0;  // of a jump or a climb
    int32_t jump_velocity = 0;

    FieldCurve turn_kind = CURVE_NONE;
    uint8_t turn_frames = 0, turn_step = 0;
    int16_t turn_from = 0, turn_to = 0;  // may lie outside 0-255, to pass through 0

    // Moves only the picture.
    Point32 offset;
    Point16 offset_from, offset_to;
    FieldCurve offset_mode = CURVE_NONE;
    uint16_t offset_frames = 0, offset_step = 0;

    uint8_t anim = 0;
    AnimState anim_state = ANIM_IDLE;
    int16_t anim_speed = ANIM_FRAME_STEPS, anim_frame = 0;
    int16_t anim_last = 0;  // a whole frame
    uint8_t idle_anim = 0;
    int16_t idle_speed = ANIM_FRAME_STEPS, base_speed = ANIM_FRAME_STEPS;

    EffectState fx_state = FX_NONE;
    int16_t fx_step = 0;
    uint32_t fx_data = 0;    // where in the script block the effect's operands stand
    uint8_t blink_mode = 0;  // 1: no blinking
    int16_t blink_timer = 0;

    bool operator==(const FieldModel&) const = default;
};

// A line on the floor whose events start scripts of its owner. The scene raises the flags, the interpreter takes them.
struct FieldLine {
    FieldSegment segment;
    uint8_t enabled = 0;  // checked when 1
    uint8_t owner = 0;
    uint8_t mode = 0;  // 1: near it the player doesn't slide along walls
    bool near = false, cross = false, approach = false, confirm = false, enter = false, leave = false;
    uint8_t direction = 0;  // from the player to the line
    bool facing = false;

    bool operator==(const FieldLine&) const = default;
};

// ---- Scripts

constexpr int SCRIPT_LEVELS = 8;
constexpr int SCRIPT_BASE_LEVEL = SCRIPT_LEVELS - 1;

enum LevelState : uint8_t { LEVEL_IDLE, LEVEL_AWAITED, LEVEL_FINISHED };

struct ScriptLevel {
    uint16_t saved_pc = 0;  // where it was interrupted, or the start of a queued script; 0: nothing
    uint8_t script_no = 0;
    uint8_t waiter = FIELD_NONE;  // the entity that waits for its end
    LevelState state = LEVEL_IDLE;
    bool request_served = false;  // the request that it waits for is done

    bool operator==(const ScriptLevel&) const = default;
};

// Any stage but none pauses the entity's script.
enum PartyWalkStage : uint8_t { STAGE_NONE, STAGE_WALKING, STAGE_TURNING, STAGE_DONE };

// A script at a lower level interrupts one at a higher level, which resumes when the first returns.
struct FieldEntityState {
    uint16_t pc = 0;
    uint8_t level = SCRIPT_BASE_LEVEL;
    std::array<ScriptLevel, SCRIPT_LEVELS> levels;
    uint16_t wait = 0;
    PartyWalkStage disabled = STAGE_NONE;
    uint8_t model = FIELD_NONE;
    uint8_t line = FIELD_NONE;

    bool operator==(const FieldEntityState&) const = default;
};

struct RequestWaiter {
    uint8_t entity = FIELD_NONE;
    uint8_t level = 0;
    bool operator==(const RequestWaiter&) const = default;
};

// ---- Fades and the camera

enum FadeType : int16_t {
    FADE_NONE,
    FADE_IN,
    FADE_OUT,
    FADE_LEAVE_MAP,
    FADE_HOLD,
    FADE_ADD_IN,
    FADE_ADD_OUT,
    FADE_DIRECT_IN,
    FADE_DIRECT_OUT,
    FADE_ADD_DIRECT_IN,
    FADE_ADD_DIRECT_OUT,
    FADE_MOVE_ADD,
    FADE_MOVE_SUBTRACT,
    FADE_LEAVE_FOR_MENU,
};

using FadeColour = std::array<int16_t, 3>;  // red, green, blue

struct FadeState {
    FadeType type = FADE_NONE;
    int16_t level = 0, speed = 0;
    FadeColour colour{}, start{}, target{};
    uint8_t hold = 0;  // the field isn't drawn
    bool mid_tone = false, direct = false, start_fade = false;

    bool operator==(const FadeState&) const = default;
};

enum ScrollMode : uint8_t {
    SCROLL_PLAYER,
    SCROLL_FOLLOW_MODEL,
    SCROLL_TO_MODEL_LINEAR,
    SCROLL_TO_MODEL_SMOOTH,
    SCROLL_HOLD_POINT,
    SCROLL_TO_POINT_LINEAR,
    SCROLL_TO_POINT_SMOOTH,
};
enum ScrollState : uint8_t { SCROLL_PENDING, SCROLL_RUNNING, SCROLL_FINISHED };

// What the script asks of the camera.
struct ScrollOrder {
    ScrollMode mode = SCROLL_PLAYER;
    ScrollState state = SCROLL_PENDING;
    uint8_t model = 0;
    uint16_t frames = 0;
    ScreenPoint target;

    bool operator==(const ScrollOrder&) const = default;
};

// How far above a model's feet the camera looks.
struct FocusState {
    int16_t height = 0, from = 0, to = 0;
    uint8_t frames = 0, step = 0;
    FieldCurve mode = CURVE_NONE;

    bool operator==(const FocusState&) const = default;
};

struct ShakeState {
    bool on = false;
    uint8_t phase = 0, index = 0;
    int8_t offset = 0;  // the outcome, in pixels
    int16_t amplitude = 0, from = 0, to = 0, frames = 0, step = 0;

    bool operator==(const ShakeState&) const = default;
};

// Background layers 2 (lower) and 3 (upper) move by themselves.
struct LayerSettings {
    ScreenPoint scroll;  // 1/16 pixel a frame
    int16_t depth = 0;

    bool operator==(const LayerSettings&) const = default;
};

constexpr int PALETTE_SLOT_COUNT = 64;
constexpr int PALETTE_SLOT_COLOURS = 16;

struct FieldState {
    // The interpreter
    std::array<FieldEntityState, FIELD_MAX_ENTITIES> entities;
    uint8_t entity_count = 0;
    uint8_t current_entity = 0;
    uint8_t always_run_entity = FIELD_NONE;     // runs even while disabled
    std::array<uint8_t, 11> member_entity{};    // by character, the two guests included
    std::array<uint8_t, 256> temp_vars{};       // the bank that isn't saved
    uint8_t random_index = 0, random_step = 1;  // never reset
    RequestWaiter request_waiter;
    bool first_dispatch = false;  // no script frame has run since the display was set up
    bool windows_reset_pending = false;

    // People and floor
    std::array<FieldModel, FIELD_MAX_MODELS> models;
    uint8_t model_count = 0, next_model = 0;
    uint8_t player_model = 0;  // always below FIELD_MAX_MODELS
    std::array<uint8_t, 3> player_anims = {ANIMATION_STAND, ANIMATION_WALK, ANIMATION_RUN};
    std::array<FieldLine, FIELD_MAX_LINES> lines;
    uint8_t line_count = 0;
    std::array<uint8_t, 64> triangle_blocks{};  // a bit for each of the first 512 triangles
    int16_t scale = 0;                          // 512: people of the usual size
    bool near_line = false;                     // the player is near a line of mode 1
    uint8_t formation_index = 0;                // these two belong to the encounters, and are never reset
    int16_t last_formation = 0;

    // Switches of the scripts
    uint8_t control_lock = 0;
    uint8_t control_lock_saved = 0;  // as a script last set it
    uint8_t menu_lock = 0;
    uint8_t gateways_off = 0;
    uint8_t encounter_table = 0;
    uint8_t run_speed = 0;  // also: the background stays under a movie
    uint8_t no_cull = 0;
    uint8_t pointer_off = 0;
    uint8_t movie_skip = 0;
    uint8_t music_lock = 0;
    uint16_t wanted_image = 0;

    // Music and movies
    int field_music = FIELD_NO_MUSIC;
    bool movie_active = false;
    bool movie_unseen = false;  // the last one couldn't be shown
    int16_t movie_frame = 0;
    uint16_t movie_fake_frame = 0;  // for scripts that wait for the frames of a movie that is skipped or unseen

    // The picture
    FadeState fade;
    ScrollOrder scroll;
    FocusState focus;
    ShakeState shake_x, shake_y;
    LayerSettings layer2, layer3;
    std::array<uint8_t, 64> bg_group_state{};  // group 0's byte is also the kind of mini-game asked for
    std::array<uint16_t, PALETTE_SLOT_COUNT * PALETTE_SLOT_COLOURS> palette_slots{};

    bool operator==(const FieldState&) const = default;
};

inline FieldState fld;

// A length or a speed as it is for people of this map's size.
inline int fld_scaled(int value) { return value * fld.scale / 512; }

inline std::span<FieldModel> fld_models() { return std::span(fld.models).first(fld.model_count); }
inline FieldModel& fld_player() { return fld.models[fld.player_model]; }
inline int fld_model_index(const FieldModel& model) { return static_cast<int>(&model - fld.models.data()); }

// Null for an entity without a model and for a number that is no entity's.
inline FieldModel* fld_entity_model(int entity) {
    if (entity < 0 || entity >= fld.entity_count) return nullptr;
    int model = fld.entities[entity].model;
    return model < FIELD_MAX_MODELS ? &fld.models[model] : nullptr;
}

// A fixed shuffle of 0-255 that all of the field's chance comes from.
extern const std::array<uint8_t, 256> FIELD_RANDOM_TABLE;
