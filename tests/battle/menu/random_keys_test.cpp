// The real menu in whole battles, played by somebody who presses anything. VELMORA_SOAK multiplies their number.
#include <gtest/gtest.h>

#include "battle/menu/choice.h"
#include "battle/menu/menu.h"
#include "battle/menu/module.h"
#include "battle/rules/events.h"
#include "battle/rules/items.h"
#include "battle/rules/phases.h"
#include "battle/rules/queues.h"
#include "engine/config.h"
#include "engine/input.h"
#include "sample/content/battle/battles.h"
#include "state/game_clock.h"
#include "tests/battle/driver/random_player.h"

namespace {

constexpr int BATTLES = 200, MOST_FRAMES = 900;
constexpr int STEPS_TO_PASS_A_TURN = 8;

uint32_t buttons = 0;

uint32_t random_buttons(Dice& dice) {
    constexpr uint32_t USUAL[] = {BUTTON_CONFIRM, BUTTON_CONFIRM, BUTTON_CONFIRM, BUTTON_UP,    BUTTON_DOWN,
                                  BUTTON_DOWN,    BUTTON_LEFT,    BUTTON_RIGHT,   BUTTON_RIGHT, BUTTON_CANCEL};
    if (dice.one_in(app_paused ? 10 : 1000)) return BUTTON_PAUSE;
    if (dice.one_in(60)) return dice.below(0x10000) & dice.below(0x10000);
    return dice.one_in(3) ? USUAL[dice.below(std::size(USUAL))] : 0;
}

// In the list, in the menu's hand, or with an action that was chosen in this frame.
int items_in_all() {
    int count = btlmenu_choice.first_pick && btlmenu_choice.kind == BMK_DOUBLE_ITEM;
    for (const BattleItem& item : btl_items.entries) count += item.count;
    for (int i = 0; i < btl_queues.chosen_count; i++) {
        const int command = btl_queues.chosen[i].command;
        count += command == COMMAND_ITEM || command == COMMAND_HURL || command == COMMAND_RUMMAGE;
    }
    return count;
}

struct Watch {
    std::array<bool, BMWIN_IDS> opened{};
    int steps_unserved = 0;

    void step() {
        // What the rules do to the items is done first, so that the step itself must leave their number alone.
        btl_event_queue_run(EVENTS_OF_TICK);
        btl_items_returned_apply();
        const bool handles_items = !bmenu_is_closed(BMWIN_ITEM);
        const int items = handles_items ? items_in_all() : 0;
        bmenu_step([] { input_override(buttons); });
        ASSERT_TRUE(!handles_items || items_in_all() == items);

        const int focus = btlmenu_window_selector;
        if (focus != FOCUS_NONE) {
            const auto window = focus == FOCUS_TARGET ? btlmenu_choice.return_window : BattleMenuWindowId(focus);
            ASSERT_TRUE(bmenu_is_open(window) || btlmenu_windows[window].state == BMW_OPENING) << window;
            opened[window] = true;
        }

        const int head = btl_ready_queue_head();
        const int served =
            bmenu_is_closed(BMWIN_CONTROLLED) ? btlmenu_member : FIRST_ENEMY_ROW + btlmenu_controlled_enemy;
        const bool excused = head == NO_ACTOR || !bmenu_is_open(BMWIN_BASE) || !bmenu_is_closed(BMWIN_SERIES_PROMPT);
        steps_unserved = excused || (focus != FOCUS_NONE && head == served) ? 0 : steps_unserved + !app_paused;
        ASSERT_LE(steps_unserved, STEPS_TO_PASS_A_TURN);
    }
};

TEST(RandomKeys, ItemsAddUpAndEveryTurnGetsItsWindow) {
    const char* factor = std::getenv("VELMORA_SOAK");
    Watch watch;
    ASSERT_TRUE(load_sample_new_game());
    const SaveRecord new_game = save_record;
    for (int seed = 0; seed < BATTLES * (factor ? std::atoi(factor) : 1); seed++) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Dice dice(seed);
        save_record = new_game;
        random_party(dice);
        save_record.options |= dice.below(2) << 4;

        BattleDriver driver;
        driver.keeps_what_is_shown = false;
        driver.playing_frames = dice.between(1, 12);
        driver.menu_step = [&] {
            buttons = random_buttons(dice);
            watch.step();
        };
        bmenu_host_fill(btl_host);
        const int battle = seed % (sample::BATTLE_FIRST_MUMMER + 1);
        const bool series = battle >= sample::BATTLE_SERIES_FIRST && battle < sample::BATTLE_FIRST_MUMMER;
        driver.begin(battle, series ? BATTLE_SERIES : 0, seed);

        win_set_layout(seed % 2 ? GRAPHICS_MODE_HIGH : GRAPHICS_MODE_LOW);
        menu_set_draw_enabled(false);
        bmenu_view = {.may_pause = true};
        for (BattleMenuView::Actor& actor : bmenu_view.actors) actor = {dice.below(640), dice.below(332)};
        bmenu_state_clear();
        btl_main_loop();
        bmenu_start();
        driver.run_until(HasFatalFailure, MOST_FRAMES);
        ASSERT_FALSE(HasFatalFailure());
        ASSERT_FALSE(driver.left && btlmenu_choice.first_pick);
    }
    for (int window : {1, 2, 3, 4, 5, 6, 7, 9, 19, 20, 24, 26, 27, 28}) EXPECT_TRUE(watch.opened[window]) << window;
}

}  // namespace
