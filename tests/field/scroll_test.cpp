/*
 * Runs camera opcodes on the stage and compares where the view ends up after each frame. The start
 * puts two people on the floor and takes one view step, so the tests set out from a view that
 * rests on the player. Map settings, camera offsets and shakes are changed after that start, which
 * would wipe them. The background's offset is the negative of the point looked at, so the player
 * at (20, 10) gives -20,-10.
 */
#include "field/script/scroll.h"

#include <gtest/gtest.h>

#include "field/map_settings.h"
#include "field/picture/camera.h"
#include "field/picture/display.h"
#include "state/played_game.h"
#include "tests/field/stage.h"

namespace {

// Refers to the loaded map, which each start() replaces, so values written here must come after
// it.
FieldTriggers& map = fld_file.triggers;

struct Scroll : testing::Test {
    StagePeople people;
};

// The player stands at (20, 10) and entity 1 at (100, -60). Temporary variable 0 is set when the script has ended.
void start(const std::string& code = "") {
    stage_start(
        {.model_count = 2, .entities = {{byte_code("A1 00"), byte_code(code + " 80 50 00 01")}, {byte_code("A1 00")}}});
    stage_put(fld.models[0], 20, 10);
    stage_put(fld.models[1], 100, -60);
    fld_view_step();
}

std::string text(ScreenPoint point) { return std::to_string(point.x) + "," + std::to_string(point.y); }

// Looks after each whole frame, so the first value is already the result of the script's first
// turn.
std::vector<int> over_frames(int count, int (*look)()) {
    std::vector<int> seen;
    for (int frame = 0; frame < count; frame++) stage_frame(), seen.push_back(look());
    return seen;
}

TEST_F(Scroll, FrameByFrame) {
    // A '!' marks frames in which the script has ended, so 67 is seen to hold it until the scroll
    // is done. From -20,-10 to 60,30 in four frames, 68 moves by 20,10 each time, while 66 eases:
    // -9, 20, 48, 60. Entity 1 at (100, -60) gives -100,60. The last case looks at height 500 from
    // a camera 500 away, which halves the offset.
    const std::pair<const char*, const char*> cases[] = {
        {"64 00 05 00 FA FF 67", "5,-6 5,-6! 5,-6!"},
        {"64 00 05 00 FA FF 5F 65", "5,-6 -20,-10!"},
        {"68 00 00 3C 00 1E 00 04 00 67", "-20,-10 0,0 20,10 40,20 60,30 60,30! 60,30!"},
        {"66 00 00 3C 00 1E 00 04 00 67", "-20,-10 -9,-5 20,10 48,24 60,30 60,30!"},
        {"68 00 00 3C 00 1E 00 00 00 67", "-20,-10 60,30!"},
        {"63 00 00 00 01 01", "-100,60!"},
        {"63 00 04 00 01 02 67", "-20,-10 -40,7 -60,25 -80,42 -100,60 -100,60!"},
        {"63 00 04 00 01 03 67", "-20,-10 -31,0 -60,25 -88,49 -100,60 -100,60!"},
        {"63 00 00 00 01 02 67", "-20,-10 -100,60!"},
        {"62 00 00 00 07 67", "-20,-10 -20,-10 -20,-10"},
        {"6A 00 F4 01 00 00 00", "-10,-5!"},  // looks at a point twice as far away
    };
    for (auto [code, expected] : cases) {
        start(code);
        std::string seen;
        // Each expected frame holds one comma, so their number is the number of frames to run.
        for (int frame = std::ranges::count(std::string(expected), ','); frame > 0; frame--) {
            stage_frame();
            seen += text(fld_view.bg_offset) + (fld.temp_vars[0] ? "!" : "") + (frame > 1 ? " " : "");
        }
        EXPECT_EQ(seen, expected) << code;
    }
}

// The heights are signed words, low byte first: D8 FF is -40 and 90 01 is 400. The first moves
// evenly by 10 a frame; the second eases through 58, 200 and 341. Both must land exactly on the
// target and stay there.
TEST_F(Scroll, TheFocusHeightArrivesWhole) {
    auto height = [] { return +fld.focus.height; };
    start("6A 00 D8 FF 04 00 01");
    EXPECT_EQ(over_frames(6, height), (std::vector{0, -10, -20, -30, -40, -40}));
    start("6A 00 90 01 04 00 02");
    EXPECT_EQ(over_frames(6, height), (std::vector{0, 58, 200, 341, 400, 400}));
    EXPECT_EQ(fld.focus.mode, CURVE_FINISHED);
}

TEST_F(Scroll, TheViewKeepsToItsRangeAndItsRail) {
    // The middle of a 320 by 240 screen stays 160 and 120 away from the edges, so (700, 700) on a
    // 640 by 480 map gives 480,360. A map smaller than the screen keeps 160,120. Rail 1 is the
    // diagonal from 160,120 to 480,360: (160, 360) is projected 144 along its direction (0.8,
    // 0.6), which adds 115 and 86 and gives 275,206. Rail 2 is the other diagonal. In the last
    // case the rail has no length and must not cause a division by zero.
    const struct {
        int16_t right, bottom;
        uint8_t rail;
        int x, y;
        const char* middle;
    } cases[] = {
        {640, 480, 0, 0, 0, "160,120"},     {640, 480, 0, 700, 700, "480,360"}, {300, 200, 0, 150, 100, "160,120"},
        {640, 480, 1, 160, 360, "275,206"}, {640, 480, 2, 160, 120, "275,273"}, {320, 240, 1, 0, 0, "160,120"},
    };
    for (auto [right, bottom, rail, x, y, middle] : cases) {
        start();
        map = {.right = right, .bottom = bottom, .rail_mode = rail};
        fld_player().position = {x * 4096, y * 4096};
        fld_view_step();
        EXPECT_EQ(text({int16_t(-fld_view.scroll.x), int16_t(-fld_view.scroll.y)}), middle) << x << " " << +rail;
    }
}

// The added 20 and 10 take away the resting offset, so the numbers are the shake alone. With an
// amplitude of 100 the swings go to 69 and then -78, and after the second command the view eases
// back to 0 and stays. A swing of no duration jumps from side to side without steps between.
TEST_F(Scroll, AShakeSwingsToAlternateSidesAndEasesBack) {
    start("5E 00 00 01 64 02 00 00  24 07 00  5E 00 00 00 00 00 00 00");
    EXPECT_EQ(over_frames(14, [] { return fld_view.bg_offset.x + 20; }),
              (std::vector{0, 34, 69, 34, 34, -4, -78, -4, -4, -39, 0, 0, 0, 0}));
    start("5E 00 00 02 00 00 64 00");
    EXPECT_EQ(over_frames(6, [] { return fld_view.bg_offset.y + 10; }), (std::vector{0, 69, 69, -78, -78, 92}));
}

// Holds the same offset that the player at (20, 10) gives, so a difference in the result comes
// from how the mode is handled.
void hold_point() { fld.scroll = {.mode = SCROLL_HOLD_POINT, .target = {-20, -10}}; }

// The background's offset, then the places of the three layers, after two frames.
TEST_F(Scroll, LayersFollowTheViewByTheirParallaxAndTheirOwnSpeed) {
    // A layer rests at 160,112 less the view's offset times its parallax, where 256 is one: 128
    // and 512 turn 20,10 into 10,20, giving 170,132. Own speeds are in sixteenths a step. After
    // two steps layer 3 has moved by 100 and -1, and layer 2 by -3 and 25, which wraps at its
    // height of 32 to -7.
    const std::pair<Action, const char*> cases[] = {
        {DO(), "-20,-10 180,122 170,132 160,112"},
        {DO(fld.shake_x = {.on = true, .amplitude = 10}), "-14,-10 174,122 164,132 154,112"},
        {hold_point, "-23,-6 180,129 170,132 160,112"},
        {DO(fld.layer2.scroll = {-24, 200}, fld.layer3.scroll = {800, -8}), "-20,-10 180,122 167,125 260,111"},
        {DO(fld.movie_active = true, stage_put(fld_player(), 0, 0)), "-3,4 180,122 160,112 160,112"},
        {DO(played_game.movie_camera = fld.movie_active = true, stage_put(fld_player(), 0, 0)),
         "-20,-10 180,122 160,112 160,112"},
        {DO(fld.run_speed = fld.movie_active = true, stage_put(fld_player(), 2, 0)), "-2,0 162,112 161,112 160,112"},
    };
    for (auto [prepare, expected] : cases) {
        start();
        fld_camera_record.offset = {3, 4};
        fld_map_settings.scroll_setting = 7;
        map.layer2 = {.size = {64, 32}, .parallax = {128, 512}};
        prepare();
        fld_view_step();
        // The second step lets the layers' own speed add up, which one step could not show.
        fld_view_step();
        std::string seen = text(fld_view.bg_offset);
        for (ScreenPoint place : fld_view.layer_pos) seen += " " + text(place);
        EXPECT_EQ(seen, expected);
    }
}

TEST_F(Scroll, ThePointerRidesAboveThePlayerAndStaysBehindForAHiddenOne) {
    fld_display = FIELD_DISPLAYS[2];
    start();
    fld_player().offset = {30, 0, 500 - 128};  // with a quarter of the scale: twice as far away
    hold_point();
    fld_view_step();
    EXPECT_EQ(text(fld_view.pointer), "330,214");
    // Without the offset a visible player's pointer would move, so the unchanged place shows that
    // a hidden player does not take it along.
    fld_player().offset = {};
    fld_player().visible = 0;
    fld_view_step();
    EXPECT_EQ(text(fld_view.pointer), "330,214");
}

}  // namespace
