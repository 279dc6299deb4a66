// The buttons, the pointing hand, and the place on the screen that it points at.
#include "field/picture/pointer.h"

#include <gtest/gtest.h>

#include "engine/input.h"
#include "field/buttons.h"
#include "field/picture/camera.h"
#include "field/picture/display.h"
#include "field/script/scroll.h"
#include "platform/devices.h"
#include "state/field_words.h"
#include "state/save_vars.h"
#include "tests/support/screen.h"

namespace {

TEST(Buttons, StayLatchedUntilAFrameIsDrawn) {
    TestScreen screen;
    input_start(screen.ctx);
    constexpr uint8_t KEY = 0x1E;
    constexpr uint32_t NO_BUTTON = 0x200, BOTH = BUTTON_CONFIRM | BUTTON_ASSIST;
    for (uint32_t button : {+BUTTON_CONFIRM, +BUTTON_ASSIST, +BUTTON_ESCAPE}) input_bind(0, button, KEY);
    input_bind(0, NO_BUTTON, KEY);

    struct {
        bool drawn_before, key_down;
        uint32_t current, pressed, released;
    } frames[] = {
        {true, true, BOTH, BOTH, 0},
        {true, true, BUTTON_CONFIRM, 0, BUTTON_ASSIST},  // assist counts only as it goes down
        {false, false, BUTTON_CONFIRM, 0, 0},
        {true, false, 0, 0, BUTTON_CONFIRM},
    };
    for (auto frame : frames) {
        if (frame.drawn_before) fld_input_latches_clear();
        keyboard_feed(KEY, frame.key_down);
        EXPECT_EQ(fld_input_mask(screen.ctx), frame.current);
        for (PadWords pad : fld_pads)
            EXPECT_EQ(std::tie(pad.current, pad.pressed, pad.released),
                      std::tie(frame.current, frame.pressed, frame.released));
    }
    input_stop();
}

TEST(Pointer, TheOptionAndTheControlLockDecideWhetherItShows) {
    fld_view.pointer = {100, 100};
    for (auto [option, locked, shown] :
         {std::tuple{0, 0, false}, {1, 0, true}, {1, 1, false}, {2, 1, true}, {3, 1, true}}) {
        save_var_set(VAR_FIELD_POINTER, option);
        fld.control_lock = locked;
        EXPECT_EQ(fld_pointer_quad().has_value(), shown) << option;
    }
    fld.pointer_off = 1;
    EXPECT_FALSE(fld_pointer_quad());

    fld_pointer_toggle();
    fld_pads[1].pressed = BUTTON_ASSIST;
    fld_pointer_toggle();
    EXPECT_EQ(save_var(VAR_FIELD_POINTER), 2);
}

TEST(Pointer, StaysInThePictureAndTurnsRoundAtItsEdges) {
    save_var_set(VAR_FIELD_POINTER, 2);
    struct {
        int mode;
        ScreenPoint place;
        float x, y;
        bool mirrored, upside_down;
    } cases[] = {
        {0, {290, 17}, 290, 18, false, false},    {0, {291, 16}, 276, 32, true, true},
        {1, {-100, -100}, 160, 104, false, true}, {1, {900, 900}, 465, 345, true, false},
        {2, {580, 100}, 580, 101, false, false},
    };
    for (auto test : cases) {
        fld_display = FIELD_DISPLAYS[test.mode];
        fld_view.pointer = test.place;
        ScreenRect quad = fld_pointer_quad().value();
        EXPECT_EQ(std::tuple(quad.area.x, quad.area.y, quad.uv.left > quad.uv.right, quad.uv.top > quad.uv.bottom),
                  std::tuple(test.x, test.y, test.mirrored, test.upside_down));
    }
    for (ScreenPoint nowhere : {ScreenPoint{FIELD_NO_POSITION, FIELD_NO_POSITION}, {-101, 0}, {0, -101}}) {
        fld_view.pointer = nowhere;
        EXPECT_FALSE(fld_pointer_quad());
    }
}

TEST(Camera, AFieldPointLiesAtTheSamePlaceOfThePictureInEveryMode) {
    TestScreen screen;
    fld_file.camera = {{4096, 0, 0, 0, -2896, -2896, 0, 2896, -2896}, {0, 0, 1200}, {}, 500};
    fld_camera_reset(screen.ctx);
    fld_view.bg_offset = {-10, 4};
    const Point16 point = {300, 200, 100};  // at the depth 1270.7, and at (118.0, -83.5)
    const ScreenPoint on_screen[] = {{268, 33}, {428, 153}, {536, 66}};
    for (int mode = 0; mode < 3; mode++) {
        fld_display = FIELD_DISPLAYS[mode];
        EXPECT_EQ(fld_project_point(point).point, (ScreenPoint{118, -83}));
        EXPECT_EQ(fld_project_point(point).depth, 317);
        EXPECT_EQ(fld_screen_point(point), on_screen[mode]);
    }
}

}  // namespace
