#include "field/walking/movement.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/input.h"
#include "field/file.h"
#include "field/people/models.h"
#include "sample/content/rooms/rooms.h"
#include "state/field_words.h"
#include "state/played_game.h"
#include "tests/field/stage.h"

namespace {

constexpr uint32_t UP = BUTTON_UP, DOWN = BUTTON_DOWN, LEFT = BUTTON_LEFT, RIGHT = BUTTON_RIGHT, RUN = BUTTON_CANCEL;

FieldModel &player = fld.models[0], &other = fld.models[1];

bool script_ended() { return fld.temp_vars[0]; }
int triangle_at(int x, int y) { return sample::triangle_at(stage_floor(), x, y); }

// The player, 34 wide, starts at (0, 10) and runs the script; another person, 30 wide, stands far away.
void start(const std::string& code = "5F 12 01") {
    stage_start(
        {.model_count = 2,
         .entities = {{byte_code("A1 00 A0 00"), byte_code(code + " 80 50 00 01 33 01")}, {byte_code("A1 00")}}});
    played_game.place = {0, 10};
    fent_player_place();
    stage_put(other, -140, -140);
}

void tilt_floor(int per_x, int per_y) {
    for (WalkTriangle& triangle : fld_file.walkmesh) {
        for (Point16& corner : triangle.corners) corner.z = (corner.x * per_x + corner.y * per_y) / 100;
    }
}

void lock(int triangle) { fld.triangle_blocks[triangle / 8] |= 1 << triangle % 8; }

void near_holding_line() {
    fld.lines[0] = {.segment = {{-100, 120, 0}, {100, 120, 0}}, .enabled = 1, .mode = 1};
    fld.near_line = true;
}

std::array<int, 4> place_and_facing(const FieldModel& model) {
    auto [x, y, z] = fld_whole_units(model.position);
    return {x, y, z, model.facing};
}

TEST(Movement, ByTheButtons) {
    const struct {
        const char* what;
        Action prepare;
        uint32_t held;
        int frames;
        std::array<int, 4> place_and_facing;
        bool contact = false;
    } cases[] = {
        {"walk", DO(), UP, 5, {0, 30, 0, 128}},
        {"run", DO(), DOWN | RUN, 5, {0, -70, 0, 0}},
        {"fast walk", DO(fld.run_speed = 1), RIGHT, 5, {30, 10, 0, 64}},
        {"fast run", DO(fld.run_speed = 1), LEFT | RUN, 3, {-72, 10, 0, 192}},
        {"small people", DO(fld.scale = 256), UP, 5, {0, 20, 0, 128}},
        {"up and right win", DO(), UP | DOWN | LEFT | RIGHT, 5, {14, 24, 0, 96}},
        {"left wins alone", DO(), LEFT | RIGHT, 5, {-20, 10, 0, 192}},
        {"down left", DO(), DOWN | LEFT, 5, {-15, -5, 0, 224}},
        {"down right", DO(), DOWN | RIGHT, 5, {14, -5, 0, 32}},
        {"bias", DO(), UP | BUTTON_PAGE_UP, 5, {-15, 24, 0, 160}},
        {"other bias", DO(), UP | BUTTON_PAGE_UP | BUTTON_PAGE_DOWN, 5, {14, 24, 0, 96}},
        {"control direction", DO(fld_file.triggers.control_direction = 64), UP, 5, {20, 10, 0, 64}},
        {"facing kept", DO(player.keep_facing = 1), UP, 5, {0, 30, 0, 0}},
        {"locked", DO(fld.control_lock = 1), UP, 5, {0, 10, 0, 0}},
        {"wall ahead", DO(), UP, 40, {0, 114, 0, 128}},
        {"sliding", DO(stage_put(player, 0, 116)), UP | RIGHT, 1, {3, 117, 0, 80}},
        {"sliding on", DO(stage_put(player, 0, 116)), UP | RIGHT, 3, {11, 119, 0, 72}},
        {"sliding left", DO(stage_put(player, 0, 116)), UP | LEFT, 3, {-12, 119, 0, 184}},
        {"no sliding", DO(stage_put(player, 0, 116), near_holding_line()), UP | RIGHT, 3, {0, 116, 0, 80}},
        {"corner", DO(stage_put(player, 116, 115)), UP | RIGHT | RUN, 3, {116, 115, 0, 96}},
        {"slope in x", DO(tilt_floor(76, 0)), RIGHT, 11, {35, 10, 26, 64}},
        {"slope in y", DO(tilt_floor(0, 76)), UP, 11, {0, 45, 34, 128}},
        {"unknown triangle", DO(player.triangle = 0xFFFF), UP, 5, {0, 30, 0, 128}},
        {"unknown triangle by a wall",
         DO(lock(triangle_at(60, 10)), stage_put(player, 145, -30), player.triangle = 0xFFFF),
         RIGHT | RUN,
         1,
         {145, -30, 0, 64}},
        {"locked triangle", DO(lock(triangle_at(60, 10))), RIGHT, 10, {16, 10, 0, 64}},
        {"person ahead", DO(stage_put(other, 100, 10, 127)), RIGHT, 20, {32, 10, 0, 64}, true},
        {"person above", DO(stage_put(other, 100, 10, 128)), RIGHT, 20, {80, 10, 0, 64}},
        {"person below", DO(stage_put(other, 100, 10, -127)), RIGHT, 20, {80, 10, 0, 64}},
        {"person not solid", DO(stage_put(other, 100, 10), other.passable = 1), RIGHT, 20, {80, 10, 0, 64}},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        start();
        row.prepare();
        for (int frame = 0; frame < row.frames; frame++) stage_frame(row.held);
        EXPECT_EQ(place_and_facing(player), row.place_and_facing);
        EXPECT_EQ(player.triangle, triangle_at(row.place_and_facing[0], row.place_and_facing[1]));
        EXPECT_EQ(other.contact_flag, row.contact);
    }
}

TEST(Movement, AJumpToATriangleThatTheFloorLacksEndsOnTheGround) {
    start("C0 00 00 1E 00 EC FF FF FF 0A 00");
    tilt_floor(100, 0);
    for (int frame = 0; frame < 13; frame++) stage_frame();
    EXPECT_TRUE(script_ended());
    EXPECT_EQ(place_and_facing(player), (std::array{30, -20, 30, 0}));
    fld.control_lock = 0;
    stage_frame(DOWN);
    EXPECT_EQ(place_and_facing(player), (std::array{30, -24, 30, 0}));
}

// The climbs lead from (100, 10, 0) over 30 steps to (4, 10, 72).
constexpr int CLIMBING = 2;
std::string climb(const char* mode) { return std::string("C2 00 00 04 00 0A 00 48 00 00 00 ") + mode + " 02 07 01"; }

TEST(Movement, ByScript) {
    enum { UNDER_WAY, ENDS, ENDS_WHERE_IT_BEGAN };  // an end comes with the last frame
    const struct {
        std::string code;
        uint32_t held;
        int frames;
        std::array<int, 4> place_and_facing;
        int outcome;
    } cases[] = {
        {"33 01 A8 00 1E 00 0A 00", 0, 19, {30, 10, 0, 192}, ENDS},
        {"33 01 A9 00 64 00 28 00", 0, 9, {100, 40, 0, 0}, ENDS},
        {"33 01 AA 01", 0, 15, {48, 10, 0, 192}, ENDS},
        {"C0 00 00 00 00 0A 00 00 00 0A 00", 0, 6, {50, 10, 48, 0}, UNDER_WAY},
        {"C0 00 00 00 00 0A 00 00 00 0A 00", 0, 13, {0, 10, 0, 0}, ENDS},
        {"C0 00 00 00 00 0A 00 00 00 00 00", 0, 2, {0, 10, 0, 0}, ENDS},
        {climb("00"), DOWN, 11, {68, 10, 24, 7}, UNDER_WAY},
        {climb("00"), RIGHT, 11, {100, 10, 0, 7}, UNDER_WAY},
        {climb("00"), UP, 3, {100, 10, 0, 7}, ENDS_WHERE_IT_BEGAN},
        {climb("00"), DOWN, 33, {4, 10, 72, 7}, ENDS},
        {climb("01"), UP, 33, {4, 10, 72, 7}, ENDS},
        {climb("02"), RIGHT, 33, {4, 10, 72, 7}, ENDS},
        {climb("03"), LEFT, 33, {4, 10, 72, 7}, ENDS},
        {climb("03"), RIGHT, 3, {100, 10, 0, 7}, ENDS_WHERE_IT_BEGAN},
        {"33 01 " + climb("00"), UP, 11, {68, 10, 24, 7}, UNDER_WAY},
        {"33 01 " + climb("00"), UP, 33, {4, 10, 72, 7}, ENDS},
        {"A7 00 00 04 00 0A 00 46 00 " + climb("00"), 0, 3, {4, 10, 72, 7}, ENDS},
        {"B4 00 40 00 04 01", 0, 2, {100, 10, 0, 16}, UNDER_WAY},
        {"B4 00 40 00 04 02", 0, 2, {100, 10, 0, 9}, UNDER_WAY},
        {"B4 00 40 01 04 01", 0, 2, {100, 10, 0, 208}, UNDER_WAY},
        {"B4 00 40 00 04 01", 0, 6, {100, 10, 0, 64}, ENDS},
        {"B4 00 40 00 00 02", 0, 2, {100, 10, 0, 64}, ENDS},
        {"B4 00 40 00 04 04", 0, 20, {100, 10, 0, 0}, UNDER_WAY},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.code + " for " + std::to_string(row.frames));
        start(row.code);
        stage_put(player, 100, 10);
        stage_put(other, -40, 10);
        other.passable = 1;
        for (int frame = 0; frame < row.frames; frame++) {
            EXPECT_FALSE(script_ended()) << frame;
            stage_frame(row.held);
        }
        EXPECT_EQ(script_ended(), row.outcome != UNDER_WAY);
        EXPECT_EQ(place_and_facing(player), row.place_and_facing);
        EXPECT_TRUE(player.move_state < MOVE_CLIMB_UP_DOWN || player.anim == CLIMBING);
        auto [x, y, z, facing] = row.place_and_facing;
        EXPECT_EQ(player.triangle, row.outcome == ENDS ? triangle_at(x, y) : triangle_at(100, 10));
    }
}

void send_other_to(int x, int y) {
    other.target = {x * 4096, y * 4096};
    other.move_state = MOVE_WALK;
}

TEST(Movement, OthersStepRoundAPersonAndStopAtWallsExceptOnTwoMaps) {
    for (int map : {STAGE_MAP, 263, 558}) {
        start();
        fld_current_map_id = map;
        stage_put(other, -100, 10);
        send_other_to(100, 10);
        int nearest = 1000, farthest_left = -1000;
        for (int frame = 0; frame < 100; frame++) {
            stage_frame();
            auto [x, y, z] = fld_whole_units(other.position);
            nearest = std::min<int>(nearest, std::hypot(x, y - 10));
            farthest_left = std::max<int>(farthest_left, y);
        }
        EXPECT_TRUE(other.move_status == MOVE_FINISHED && other.position == other.target) << map;
        EXPECT_TRUE(nearest >= 32 || map != STAGE_MAP) << nearest;
        EXPECT_EQ(farthest_left, 10) << "who is in the way is passed on the right";
        EXPECT_FALSE(player.contact_flag);

        send_other_to(200, 10);
        for (int frame = 0; frame < 100; frame++) stage_frame();
        EXPECT_EQ(other.position.x > 150 * 4096, map != STAGE_MAP) << map;
    }
}

TEST(Movement, TinyAndUprightTrianglesDoNotSlowAStep) {
    for (WalkTriangle ground : {WalkTriangle{{{{0, 0, 0}, {0, 15, 0}, {15, 15, 0}}}, {-1, -1, -1}},
                                WalkTriangle{{{{0, 0, 0}, {0, 90, 0}, {0, 90, 90}}}, {-1, -1, -1}}}) {
        start();
        fld_file.walkmesh = {ground};
        player.solid_range = 0;
        stage_frame(UP);
        EXPECT_EQ(player.position.y, 14 * 4096);
    }
}

TEST(Movement, ASlideMovesOnlyThePictureAndLetsGoOfLines) {
    start("C3 00 00 01 28 00 D8 FF 08 00 04 00 C4");
    fld.lines[5].facing = true;
    for (int frame = 0; frame < 2; frame++) stage_frame();
    EXPECT_TRUE((player.offset == Point32{10, -10, 2}) && !fld.lines[5].facing);
    for (int frame = 0; frame < 4; frame++) stage_frame();
    EXPECT_TRUE((player.offset == Point32{40, -40, 8}) && script_ended());
    EXPECT_EQ(place_and_facing(player), (std::array{0, 10, 0, 0}));
}

TEST(Movement, ThePlayersAnimationAndStepCountFollowRealSteps) {
    StagePeople people;
    start();
    const struct {
        uint32_t held;
        int frames, anim, frame, steps;
    } walk[] = {{UP, 21, 1, 1, 21}, {0, 2, 0, 2, 21}, {UP | RUN, 1, 2, 1, 22}, {UP | RUN, 3, 0, 3, 22}};
    for (auto [held, frames, anim, frame, steps] : walk) {
        for (int count = 0; count < frames; count++) stage_frame(held);
        EXPECT_EQ((std::array{+player.anim, player.anim_frame / 16, played_game.encounter.step_phase / 32}),
                  (std::array{anim, frame, steps % 8}));
    }
    fld.player_anims[ANIMATION_WALK] = 3;
    other.visible = 2;
    stage_frame(DOWN);
    EXPECT_EQ(player.anim, 0);
    EXPECT_TRUE(fent_models[0].visible && !fent_models[1].visible);
}

TEST(Movement, ThePartySplitsAndJoinsAgain) {
    start("C8 01  09 00 00 00 64 00 0A 00 80 00 00 00 00 00 0A  80 50 01 01  24 02 00  08 0A");
    fld.member_entity[1] = 1;
    for (int frame = 0; frame < 100 && !fld.temp_vars[1]; frame++) stage_frame();
    EXPECT_EQ(place_and_facing(other), (std::array{100, 10, 0, 128}));
    EXPECT_FALSE(fld.control_lock || other.passable || player.passable);
    for (int frame = 0; frame < 100 && !script_ended(); frame++) stage_frame();
    EXPECT_TRUE(script_ended() && other.position == player.position && !other.visible);
    EXPECT_EQ(other.move_speed, 1024);
}

TEST(Movement, ThePlayerIsPlacedOnTheSavedTriangle) {
    const std::tuple<FieldPlace, bool, std::array<int, 4>> cases[] = {
        {{30, -20, 1}, false, {30, -20, 30, 1}},  {{FIELD_NO_POSITION, 0, 1}, false, {16, -16, 16, 1}},
        {{30, -20, 18}, false, {30, -20, 30, 1}}, {{500, 0, 18}, false, {-16, 16, -16, 0}},
        {{30, -20, 1}, true, {0, 10, 0, 0}},
    };
    for (auto [saved, locked, expected] : cases) {
        start();
        tilt_floor(100, 0);
        played_game.place = saved;
        fld.control_lock = locked;
        fent_player_place();
        auto [x, y, z] = fld_whole_units(player.position);
        EXPECT_EQ((std::array{x, y, z, +player.triangle}), expected);
    }
}

}  // namespace
