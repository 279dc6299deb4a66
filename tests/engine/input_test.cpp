#include "engine/input.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/context.h"
#include "engine/input_device.h"
#include "platform/settings.h"

namespace {

constexpr uint8_t KEYPAD_8 = 0x48, KEYPAD_ENTER = 0x9C, KEY_A = 0x1E;

struct Input : testing::Test {
    EngineContext ctx;

    void SetUp() override {
        settings_use_file("/no/settings");
        SDL_SetHint(SDL_HINT_GAMECONTROLLER_IGNORE_DEVICES_EXCEPT, "0x0000/0x0000");  // not the developer's own
        clock_use_virtual();
        input_start(ctx);
    }
    void TearDown() override {
        input_stop();
        SDL_Quit();
    }

    std::pair<uint32_t, uint32_t> held_and_pressed() {
        input_map_frame(ctx);
        return {input_held(0xFFFF), input_pressed(0xFFFF)};
    }
    SDL_Joystick* plug_in(SDL_JoystickType type, int axes, int buttons) {
        SDL_InitSubSystem(SDL_INIT_JOYSTICK);  // keeps the device while the layer starts afresh
        SDL_Joystick* joystick = SDL_JoystickOpen(SDL_JoystickAttachVirtual(type, axes, buttons, 0));
        EXPECT_TRUE(input_joystick_init());
        return joystick;
    }
};

using Masks = std::pair<uint32_t, uint32_t>;

TEST_F(Input, AButtonIsPressedWhenTheFirstOfItsSourcesGoesDown) {
    SDL_Joystick* joystick = plug_in(SDL_JOYSTICK_TYPE_UNKNOWN, 2, 12);
    EXPECT_EQ(input_joystick_buttons_count(), 12);
    keyboard_feed(KEYPAD_8, true);
    EXPECT_EQ(held_and_pressed(), Masks(BUTTON_UP, BUTTON_UP));
    SDL_JoystickSetVirtualAxis(joystick, 1, -32768);
    keyboard_feed(KEYPAD_8, false);
    EXPECT_EQ(held_and_pressed(), Masks(BUTTON_UP, 0));

    SDL_JoystickSetVirtualButton(joystick, 9, 1);
    SDL_JoystickSetVirtualButton(joystick, 10, 1);  // has no source code
    input_bind(2, BUTTON_MENU, 245);
    input_bind(2, BUTTON_CANCEL, 0xFFFFFFFF);
    EXPECT_EQ(held_and_pressed(), Masks(BUTTON_UP | BUTTON_PAUSE, BUTTON_PAUSE));

    SDL_JoystickDetachVirtual(0);
    EXPECT_EQ(held_and_pressed(), Masks(0, 0));
}

TEST_F(Input, TheStickCountsBeyondItsThresholds) {
    SDL_Joystick* joystick = plug_in(SDL_JOYSTICK_TYPE_UNKNOWN, 2, 2);
    for (auto [x, held] : {Masks{22936, BUTTON_LEFT}, {22937, 0}, {42597, 0}, {42598, BUTTON_RIGHT}}) {
        SDL_JoystickSetVirtualAxis(joystick, 0, static_cast<int16_t>(x - 32768));
        EXPECT_EQ(held_and_pressed().first, held) << x;
    }
}

TEST_F(Input, AGameControllerHasTheUsualLayout) {
    SDL_Joystick* pad = plug_in(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX);
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 1);
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_DPAD_DOWN, 1);
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_TRIGGERLEFT, -32768);
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 32767);
    EXPECT_EQ(held_and_pressed().first, BUTTON_CONFIRM | BUTTON_DOWN | BUTTON_TARGET);
}

TEST_F(Input, AControllerThatWasUnpluggedIsHeardAgain) {
    plug_in(SDL_JOYSTICK_TYPE_UNKNOWN, 2, 2);
    SDL_JoystickDetachVirtual(0);
    EXPECT_EQ(held_and_pressed(), Masks(0, 0));
    SDL_Joystick* pad = SDL_JoystickOpen(SDL_JoystickAttachVirtual(
        SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX, 0));
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_DPAD_UP, 1);
    EXPECT_EQ(held_and_pressed(), Masks(BUTTON_UP, BUTTON_UP));
}

TEST_F(Input, RepeatFiresAtOnceThenAfterTheDelayThenAtEachInterval) {
    input_set_repeat(200, 50);
    std::vector<int> fired;
    keyboard_feed(KEYPAD_8, true);
    for (int time = 0; time <= 540; time += 20, clock_sleep_ms(20)) {
        if (time == 340) keyboard_feed(KEYPAD_ENTER, true);  // restarts the timer that all buttons share
        input_map_frame(ctx);
        if (input_repeat(BUTTON_UP | BUTTON_LEFT) == BUTTON_UP) fired.push_back(time);
    }
    EXPECT_EQ(fired, (std::vector{0, 200, 260, 320, 340, 540}));

    input_map_frame(ctx);
    EXPECT_EQ(input_repeat(BUTTON_UP), 0u);
    input_repeat_reset();
    EXPECT_EQ(input_repeat(BUTTON_UP), BUTTON_UP);
}

TEST_F(Input, BindTakesTheHighestBitAndRefusesWhatIsOutsideTheMap) {
    ButtonMap expected = input_button_map();
    expected[2][5] = KEY_A;
    input_bind(2, 0x30, KEY_A);
    for (auto [row, button] : {std::pair{3, 1}, {-1, 1}, {0, 0}, {0, 1 << 25}}) input_bind(row, button, KEY_A);
    EXPECT_EQ(input_button_map(), expected);
    input_map_frame(ctx);
    EXPECT_FALSE(input_key_down(300));
}

TEST_F(Input, TheCursorStaysOnTheScreen) {
    mouse_feed(MOUSE_X, 5000);
    mouse_feed(MOUSE_Y, -5000);
    input_map_frame(ctx);
    EXPECT_EQ(std::pair(ctx.mouse_x, ctx.mouse_y), std::pair(639, 0));
    input_set_mouse_position(641, 30);
    EXPECT_EQ(std::pair(input_mouse_position().x, input_mouse_position().y), std::pair(639, 30));
}

TEST_F(Input, MouseMovesAddUpToDirections) {
    input_set_repeat(200, 50);
    mouse_feed(MOUSE_X, -15);
    EXPECT_EQ(input_mouse_poll(), 0u);
    mouse_feed(MOUSE_X, -1);
    mouse_feed(MOUSE_Y, 200);
    mouse_feed(MOUSE_BUTTON_1, DEVICE_DOWN);
    EXPECT_EQ(input_mouse_poll(), MOUSE_FLAG_LEFT | MOUSE_FLAG_DOWN | MOUSE_FLAG_BUTTON_1);
    EXPECT_EQ(input_mouse_repeat_flags(), MOUSE_FLAG_DOWN);  // only the cap fires before an interval has passed

    keyboard_feed(KEY_A, true);
    EXPECT_EQ(input_first_source(), KEY_A);
    keyboard_feed(KEY_A, false);
    EXPECT_EQ(input_first_source(), 224u);
    EXPECT_EQ(input_mouse_poll(), 0u);
    EXPECT_EQ(input_first_source(), SOURCE_NONE);
}

}  // namespace

TEST(Keyboard, ATapBetweenTwoReadsIsHeldForOne) {
    constexpr uint8_t KEY = 0x1C;
    device_acquire(Device::Keyboard, 16);
    keyboard_feed(KEY, true);
    keyboard_feed(KEY, false);
    EXPECT_EQ(keyboard_state()->at(KEY), DEVICE_DOWN);
    EXPECT_EQ(keyboard_state()->at(KEY), 0);
}
