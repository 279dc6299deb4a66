// The window and the devices, fed with the host's own events through SDL's driver that needs no display.
#include "platform/window.h"

#include <gtest/gtest.h>

#include "platform/clock.h"
#include "platform/devices.h"
#include "platform/host.h"
#include "platform/settings.h"

namespace {

using Messages = std::vector<std::tuple<uint32_t, uint32_t, uint32_t>>;

Messages take_messages() {
    Messages taken;
    while (auto message = window_next_message()) taken.emplace_back(message->kind, message->a, message->b);
    return taken;
}

void push_key(uint32_t type, SDL_Scancode key, uint16_t modifiers = 0) {
    SDL_Event event{.key = {.type = type, .keysym = {key, SDL_GetKeyFromScancode(key), modifiers}}};
    SDL_PushEvent(&event);
}

struct Window : testing::Test {
    void SetUp() override {
        setenv("SDL_VIDEODRIVER", "dummy", true);
        settings_use_file("/no/settings");
        clock_use_virtual();
        ASSERT_TRUE(window_open({.width = 320, .height = 240}));
        take_messages();
    }
    void TearDown() override {
        window_close();
        SDL_Quit();
    }
    void resize(int width, int height) {
        SDL_SetWindowSize(host_window(), width, height);
        take_messages();
    }
};

TEST_F(Window, AKeyGivesMessagesAScanCodeAndEvents) {
    device_acquire(Device::Keyboard, 2);
    push_key(SDL_KEYDOWN, SDL_SCANCODE_Q, KMOD_LCTRL);
    push_key(SDL_KEYDOWN, SDL_SCANCODE_Q);  // the key repeats
    EXPECT_EQ(take_messages(),
              (Messages{{WM_KEYDOWN, VK_Q, 0}, {WM_CHAR, 0x11, 0}, {WM_KEYDOWN, VK_Q, 0}, {WM_CHAR, 'q', 0}}));

    push_key(SDL_KEYDOWN, SDL_SCANCODE_KP_ENTER);
    push_key(SDL_KEYUP, SDL_SCANCODE_Q);
    KeyboardState expected{};
    expected[0x9C] = DEVICE_DOWN;
    expected[0x10] = DEVICE_DOWN;           // let go of already, but not yet seen
    EXPECT_EQ(keyboard_state(), expected);  // without anybody taking messages
    EXPECT_TRUE(device_overflowed(Device::Keyboard));
    EXPECT_EQ(device_next_event(Device::Keyboard).value().object, 0x10u);
    EXPECT_FALSE(device_overflowed(Device::Keyboard));
    EXPECT_EQ(device_flush(Device::Keyboard), 1);
    EXPECT_FALSE(device_next_event(Device::Keyboard));
}

TEST_F(Window, AKeyWithoutALatinLetterIsKnownByItsPlace) {
    constexpr SDL_Keycode RUSSIAN = 0x439, GREEK = ';', FRENCH = 'a';
    for (auto [typed, key] : {std::pair<SDL_Keycode, uint32_t>{RUSSIAN, VK_Q}, {GREEK, VK_Q}, {FRENCH, 'A'}}) {
        SDL_Event event{.key = {.type = SDL_KEYUP, .keysym = {SDL_SCANCODE_Q, typed}}};
        SDL_PushEvent(&event);
        EXPECT_EQ(take_messages(), (Messages{{WM_KEYUP, key, 0}}));
    }
}

TEST_F(Window, MouseMovesAreMergedAndCountInTheGamesPixels) {
    resize(840, 480);
    device_acquire(Device::Mouse, 64);
    for (int x : {120, 140}) {
        SDL_Event event{.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = 100, .xrel = 20}};
        SDL_PushEvent(&event);
    }
    EXPECT_EQ(take_messages(), (Messages{{WM_MOUSEMOVE, 0, message_pair(20, 50)}}));
    EXPECT_EQ(mouse_state().value().x, 20);
    EXPECT_EQ(mouse_state().value().x, 0);
}

TEST_F(Window, APictureKeepsItsShapeAndComesSixtyTimesASecond) {
    std::vector<uint16_t> picture(320 * 240, 0xF800);
    auto last_row_shown = [&] {
        window_present({picture.data(), 320, 240, 320});
        std::vector<uint16_t> row(840);
        SDL_Rect area{0, 479, 840, 1};
        SDL_RenderReadPixels(SDL_GetRenderer(host_window()), &area, SDL_PIXELFORMAT_RGB565, row.data(), 1680);
        return row;
    };
    Ticks start = clock_ticks();
    for (int i = 0; i < 7; i++) window_present({picture.data(), 320, 240, 320});
    EXPECT_NEAR(clock_ticks() - start, TICKS_PER_SECOND / 10, TICKS_PER_MS);

    resize(840, 480);
    std::vector<uint16_t> expected(840);
    std::fill_n(&expected[100], 640, 0xF800);
    EXPECT_EQ(last_row_shown(), expected);

    picture.back() = expected[738] = expected[739] = 0x001F;
    EXPECT_EQ(last_row_shown(), expected);
}

}  // namespace
