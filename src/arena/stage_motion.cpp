/*
 * Moves and draws the stage of a fight. btl_scene_parents_init puts the objects at their starts,
 * for which the stage must be loaded, since its data names the kind. btl_stage_animate then runs
 * once a frame and picks the animator of that kind from a table. An animator loads an object's
 * matrix and draws parts of the stage under it; the matrix stays current until another is loaded.
 * In a pause drawing goes on, while the steps of movement are left out.
 */
#include "arena/stage_motion.h"

#include "arena/scene.h"
#include "model/packet.h"
#include "model/projection.h"
#include "state/battle_formation.h"
#include "state/game_clock.h"

namespace {

constexpr int GROUND = 0, ENEMY_PLATFORM = 1;  // among the objects

// StageKind::Track: eight pieces of scenery pass one behind the other.
constexpr int FIRST_SEGMENT = 2, SEGMENT_COUNT = 8;
constexpr int FIRST_SEGMENT_START = 30000, SEGMENT_LENGTH = 10000, SEGMENT_SPEED = 1000;

// StageKind::Lifts: two lengths of shaft, the second below the first.
constexpr int UPPER_SHAFT = 2, LOWER_SHAFT = 4, SHAFT_LENGTH = 12500, SHAFT_SPEED = 100;
constexpr int BOB_PERIOD = 32, BOB_STEP = 25;

constexpr int WHEEL_HEIGHT = -2500;

// For the track these are the beats of two bumps; for the lifts, the phases of the two platforms,
// half a period apart.
std::array<int, 2> bob_counters;

bool hidden(int flag) { return btl_stage_flags & flag; }
bool running() { return !btl_paused; }

int data_byte(size_t offset) { return ByteReader(btl_scene_stage_data(eff_battle_scene), offset).u8(); }

void draw_parts(std::initializer_list<int> parts) { std::ranges::for_each(parts, btl_stage_part_draw); }

void draw_under(int object, std::initializer_list<int> parts) {
    btl_draw_matrix_set(btl_stage_objects[object]);
    draw_parts(parts);
}

void turn(int16_t& angle, int step) {
    if (running()) angle += step;
}

int segment_start(int object) { return FIRST_SEGMENT_START - (object - FIRST_SEGMENT) * SEGMENT_LENGTH; }

// A bump in every fourth frame, and a deeper one in every 32nd.
void btl_stage_ground_bob() {
    auto& [short_beat, long_beat] = bob_counters;
    // The long beat reaches 0 together with the short one, so the deep bump is -120, the others
    // -40.
    btl_stage_objects[GROUND].position.y = int16_t((short_beat == 0 ? -40 : 0) + (long_beat == 0 ? -80 : 0));
    short_beat = (short_beat - 1) & 3;
    long_beat = (long_beat - 1) & (BOB_PERIOD - 1);
}

void btl_stage_platform_bob(int object) {
    int& counter = bob_counters[object];
    // Sixteen steps one way and sixteen back bring the object to where it began. With counters
    // starting at 0 and 16, the ground runs between -25 and 375, the enemies' platform between
    // -375 and 25.
    btl_stage_objects[object].position.y += counter >= BOB_PERIOD / 2 ? BOB_STEP : -BOB_STEP;
    counter = (counter - 1) & (BOB_PERIOD - 1);
}

// The first segment's end and the last one's start don't fit into 16 bits: those two wander through the whole range.
void btl_stage_segment_step(int object) {
    draw_under(object, {8, 9, 10});
    int16_t& z = btl_stage_objects[object].position.z;
    // Object 3 starts at 20000; drawn at 30000, it drops back and moves on to 21000. The pieces
    // share their parts and lie one length apart, which hides the jump.
    if (z == segment_start(object) + SEGMENT_LENGTH) z = int16_t(segment_start(object));
    if (running()) z += SEGMENT_SPEED;
}

void animate_track() {
    if (!hidden(STAGE_HIDE_GROUND)) {
        // The ground's matrix was loaded before this, so a bump shows in the next frame.
        if (running()) btl_stage_ground_bob();
        draw_parts({1, 5, 6, 7, 11});
    }
    if (hidden(STAGE_HIDE_ALL_BUT_GROUND)) return;
    if (!hidden(STAGE_HIDE_BACKDROP)) draw_under(1, {4, 3, 2});
    for (int i = 0; i < SEGMENT_COUNT; i++) btl_stage_segment_step(FIRST_SEGMENT + i);
}

// From part 5 on there is more ground, up to the part that the data block names, and then whatever stands on it.
void animate_still() {
    // With 9 here, parts 1 and 5 to 8 are ground, and 9 up to the count are props; parts are
    // numbered from 1.
    const int first_prop = data_byte(1);
    if (!hidden(STAGE_HIDE_GROUND)) {
        btl_stage_part_draw(1);
        for (int part = 5; part < first_prop; part++) btl_stage_part_draw(part);
    }
    if (hidden(STAGE_HIDE_ALL_BUT_GROUND)) return;
    if (!hidden(STAGE_HIDE_BACKDROP)) draw_parts({2, 3, 4});
    for (int part = first_prop; part <= btl_scene_stage_part_count(eff_battle_scene); part++) btl_stage_part_draw(part);
}

void raise_shaft(int object, int start) {
    int16_t& y = btl_stage_objects[object].position.y;
    // From 0 the upper shaft climbs to -12500 and goes on at -100. The lower one runs from 12500
    // to 0 in step, so it arrives where the upper began.
    if (running()) y = int16_t((y == start - SHAFT_LENGTH ? start : y) - SHAFT_SPEED);
    draw_under(object, {3, 4, 5, 9, 10});
}

void animate_lifts() {
    if (hidden(STAGE_HIDE_ALL_BUT_GROUND)) return;
    draw_parts({1, 7});
    draw_under(ENEMY_PLATFORM, {2, 8});
    raise_shaft(UPPER_SHAFT, 0);
    raise_shaft(LOWER_SHAFT, SHAFT_LENGTH);
    draw_under(3, {6});
    // The platforms bob after they have been drawn; load_floors takes up the new heights in the
    // next frame.
    if (!running()) return;
    btl_stage_platform_bob(GROUND);
    btl_stage_platform_bob(ENEMY_PLATFORM);
}

void animate_clouds() {
    if (!hidden(STAGE_HIDE_GROUND)) draw_parts({1});
    if (hidden(STAGE_HIDE_ALL_BUT_GROUND)) return;
    if (!hidden(STAGE_HIDE_BACKDROP)) draw_parts({2, 3, 4});
    for (int layer = 0; layer < 3; layer++) {
        turn(btl_stage_objects[1 + layer].angles.y, 1 << layer);
        draw_under(1 + layer, {5 + layer});
    }
}

// Only the third wheel has a part; effects may hang their own on the others.
void animate_wheels() {
    if (!hidden(STAGE_HIDE_GROUND)) draw_parts({1, 5});
    if (hidden(STAGE_HIDE_ALL_BUT_GROUND)) return;
    if (!hidden(STAGE_HIDE_BACKDROP)) {
        draw_parts({2});
        draw_under(4, {3, 4});
    }
    turn(btl_stage_objects[1].angles.z, 8);
    turn(btl_stage_objects[2].angles.z, 6);
    turn(btl_stage_objects[3].angles.x, 4);
    // Wheel 3 comes last so that its matrix is the one loaded when part 8 is drawn.
    for (int wheel : {1, 2, 3}) {
        btl_stage_objects[wheel].position.y = WHEEL_HEIGHT;
        btl_draw_matrix_set(btl_stage_objects[wheel]);
    }
    draw_parts({8});
}

// By StageKind.
constexpr void (*ANIMATORS[])() = {animate_track,  animate_still,  animate_lifts,
                                   animate_clouds, animate_wheels, animate_still};

// The actors need these two, even when none of the stage is drawn.
void load_floors() {
    btl_draw_matrix_set(btl_stage_objects[ENEMY_PLATFORM]);
    // The ground goes last because the animators draw their first parts without loading a matrix.
    btl_draw_matrix_set(btl_stage_objects[GROUND]);
}

bool is_rainy() { return btl_formation.setup.stage == RAINY_STAGE; }

}  // namespace

PsxMatrix btl_object_matrix(const BattleObject& object) {
    PsxMatrix own = psx_matrix_identity();
    if (object.angles != PsxSVector{}) psx_rot_matrix_yxz(object.angles, own);
    psx_trans_matrix(own, psx_long(object.position));
    return object.parent ? psx_comp_matrix(*object.parent, own) : own;
}

void btl_draw_matrix_set(BattleObject& object) { psx_geom_matrix() = object.matrix = btl_object_matrix(object); }

void btl_matrix_scale_set(PsxMatrix& matrix, const PsxVector& scale) {
    psx_geom_matrix() = psx_scale_matrix(matrix, scale);
}

StageKind btl_stage_kind() {
    return eff_battle_scene && eff_battle_scene->stage ? StageKind(data_byte(0)) : StageKind::Still;
}

void btl_scene_parents_init(RandomFunction random) {
    bob_counters = {0, BOB_PERIOD / 2};
    btl_stage_objects = {};
    if (btl_stage_kind() == StageKind::Track)
        for (int object = FIRST_SEGMENT; object < FIRST_SEGMENT + SEGMENT_COUNT; object++)
            btl_stage_objects[object].position.z = int16_t(segment_start(object));
    if (btl_stage_kind() == StageKind::Lifts) btl_stage_objects[LOWER_SHAFT].position.y = SHAFT_LENGTH;
    load_floors();

    btl_stage_flags = 0;
    eff_stage_fade_colour = {};
    eff_stage_fade_level = 0;
    if (is_rainy()) eff_rain_init(random);
}

void btl_stage_animate() {
    // Rain comes before load_floors because a drawn drop replaces the current matrix, which the
    // floors then set again.
    if (is_rainy() && !hidden(STAGE_HIDE_RAIN)) eff_rain_frame();
    psx_set_far_color(eff_stage_fade_colour.r, eff_stage_fade_colour.g, eff_stage_fade_colour.b);
    load_floors();
    if (const auto kind = size_t(btl_stage_kind()); kind < std::size(ANIMATORS)) ANIMATORS[kind]();
}

void btl_stage_part_draw(int part) {
    if (!gpu_enabled() || !eff_battle_scene) return;
    // Level 2048 gives 127, and 4096 or more gives 0. A negative level would exceed 255 and so
    // counts as 0.
    const int brightness = btl_depth_intensity(std::max(eff_stage_fade_level, 0));
    b3d_stage_part_draw(colour_with_alpha(psx_get_far_color(), brightness), part, eff_battle_scene->stage.get(),
                        hidden(STAGE_HIDE_GROUND_DEPTH));
}

const PsxMatrix& btl_actor_parent(int row) {
    // On the lifts the two sides stand on different platforms, and a row that is not a member's,
    // the special one included, goes with the enemies'.
    if (btl_stage_kind() == StageKind::Lifts)
        return btl_stage_objects[row_is_member(row) ? GROUND : ENEMY_PLATFORM].matrix;
    return row == SPECIAL_ROW ? btl_camera_matrix : btl_stage_objects[GROUND].matrix;
}
