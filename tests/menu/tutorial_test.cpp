// The tutorial player, and how it and the message box share the controls with the player.
#include "menu/tutorial.h"

#include <gtest/gtest.h>

#include "menu/main_menu.h"
#include "platform/devices.h"
#include "ui/input.h"
#include "ui/message_box.h"

namespace {

constexpr uint8_t CONFIRM_KEY = 0x9C;

class Tutorial : public testing::Test {
protected:
    // `ctx` is ready here although it is declared last, since members are initialised before the
    // constructor's body runs.
    Tutorial() {
        input_start(ctx);
        input_set_repeat(200, 50);
        menu_command_set_state(COMMAND_LIST, MENU_SCREEN_MAIN);
    }
    ~Tutorial() override {
        menu_tutorial_running = false;
        input_stop();
        eng_context_destroy();
    }

    void start(const Bytes& script) {
        menu_tutorial_start(script);
        menu_tutorial_running = true;
    }

    // The steps, counted from 1, in which a button was down; last the one in which the script ended, with no button.
    using Events = std::vector<std::pair<int, uint32_t>>;
    // Ends early when the script clears the running flag. The step in which that happens is
    // recorded too, so an empty list means that the script is still running. In each step, the
    // general input and the menu must agree on the buttons pressed.
    Events run(int steps) {
        Events events;
        for (int step = 1; step <= steps && menu_tutorial_running; step++) {
            menu_input_frame();
            menu_msgbox_draw(HI);
            EXPECT_EQ(input_repeat(ALL_BUTTONS), menu_buttons_pressed);
            if (menu_buttons_held || !menu_tutorial_running) events.push_back({step, menu_buttons_pressed});
        }
        return events;
    }

    EngineContext& ctx = *eng_context_create();
};

TEST_F(Tutorial, PlaysScripts) {
    // A button and the end of a script each come 21 steps after the event before: 21, 42 and 63 in
    // the first row, where the byte behind the 17 no longer counts.
    const std::pair<Bytes, Events> cases[] = {
        {{3, 9, 17, 2}, {{21, BUTTON_DOWN}, {42, BUTTON_CONFIRM}, {63, 0}}},
        {{0, 1, 1, 13}, {{279, BUTTON_CAMERA}, {300, 0}}},  // waits 257, and has no end
        {{1, 14, 200, 2, 17}, {{24, BUTTON_UP}, {45, 0}}},
        {{18, 2, 2, 2, 2, 7, 17}, {{82, BUTTON_CANCEL}, {103, 0}}},
        {{18, 2}, {{82, 0}}},
    };
    for (const auto& [script, events] : cases) {
        start(script);
        EXPECT_EQ(run(1000), events) << testing::PrintToString(script);
    }
}

// The script stands still while the command list closes. Its waiting time still passes, so Confirm
// comes in the first step after that and not in the 21st.
TEST_F(Tutorial, WaitsForTheEndOfATransition) {
    start({9});
    menu_command_set_state(COMMAND_CLOSING, MENU_SCREEN_MAIN);
    EXPECT_EQ(run(100), Events{});
    menu_command_set_state(COMMAND_COLLAPSED, MENU_SCREEN_MAIN);
    EXPECT_EQ(run(1), (Events{{1, BUTTON_CONFIRM}}));
}

TEST_F(Tutorial, AMessageWaitsForThePlayerAndTheScriptGoesOnAfterItsText) {
    // The 16, then 256 bytes of text without an end mark. The 4 behind them must still be played,
    // so a text ends there at the latest.
    Bytes too_long(257, 3);
    too_long.front() = 16;
    too_long.push_back(4);
    // In the first row the 0xFF belongs to the 0xFA before it. If it ended the text, the 3 would
    // follow as BUTTON_DOWN.
    const std::pair<Bytes, uint32_t> cases[] = {{{16, 3, 0xFA, 0xFF, 3, 0xFF, 4}, BUTTON_LEFT},
                                                {{16, 0xFF, 4}, BUTTON_LEFT},
                                                {too_long, BUTTON_LEFT},
                                                {{16, 3, 0xFA}, 0}};
    for (const auto& [script, button] : cases) {
        start(script);
        // The case before left the key down, and only a new press closes the message.
        keyboard_feed(CONFIRM_KEY, false);
        EXPECT_EQ(run(300), Events{});
        keyboard_feed(CONFIRM_KEY, true);
        const Events events = run(10);
        ASSERT_EQ(events.size(), 1u);
        EXPECT_EQ(events[0].second, button);
    }
}

TEST_F(Tutorial, ATakenPressIsSeenOnceAndByNobodyElse) {
    keyboard_feed(CONFIRM_KEY, true);
    input_map_frame(ctx);
    EXPECT_EQ(menu_input_take(), BUTTON_CONFIRM);
    EXPECT_FALSE(menu_key_held(BUTTON_CONFIRM, 0));

    // In the next frame the key is still down, so it counts as held again, but not as newly
    // pressed.
    input_map_frame(ctx);
    EXPECT_TRUE(menu_key_held(BUTTON_CONFIRM, 0));
    EXPECT_FALSE(menu_key_test(BUTTON_CONFIRM, 0, false));
}

}  // namespace
