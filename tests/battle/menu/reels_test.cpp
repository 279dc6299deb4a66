#include "battle/menu/reels.h"

#include "engine/input.h"
#include "state/battle_display.h"
#include "tests/battle/menu/desk.h"

namespace {

void open_limit(Desk& desk, int character, int level, int learned = 0) {
    save_character(character)->limit_level = uint8_t(level);
    save_character(character)->learned_limits = uint16_t(learned);
    desk.ready(0);
    desk.keys("rrr");
    desk.sounds.clear();
    desk.steps(1, BUTTON_CONFIRM);
}

// In those steps after the window's opening.
void press_at(Desk& desk, const std::vector<int>& steps) {
    for (int step = 1; step <= steps.back(); step++)
        desk.steps(1, std::ranges::count(steps, step) ? +BUTTON_CONFIRM : 0);
}

TEST(Reels, PressesAndThePlayTimeGiveTheSymbols) {
    const struct {
        const char* what;
        std::vector<int> presses;  // the last one takes the result
        uint32_t play_time;
        std::array<uint8_t, 4> symbols;
    } cases[] = {
        {"helped in an even second", {20, 30, 40, 200}, 0, {5, 5, 5}},
        {"not in an odd one", {20, 30, 40, 200}, 1, {5, 4, 2}},
        {"the first presses don't count", {3, 8, 20, 30, 40, 200}, 1, {5, 4, 2}},
        {"a common symbol is always helped", {44, 50, 60, 200}, 1, {2, 2, 2}},
        {"this one every fourth second", {60, 70, 80, 200}, 4, {3, 3, 3}},
        {"and not between", {60, 70, 80, 200}, 2, {3, 4, 0}},
        {"the face once in 64", {28, 36, 60, 200}, 64, {0, 0, 0}},
        {"not in 32", {28, 36, 60, 200}, 32, {0, 5, 1}},
        {"help goes four symbols at most", {28, 60, 100, 200}, 64, {0, 0, 2}},
        {"without it three of a kind slip away", {28, 60, 92, 200}, 1, {0, 0, 4}},
        {"unless they are taken at once", {28, 60, 92, 93}, 1, {0, 0, 0}},
    };
    for (const auto& test : cases) {
        Desk desk(GRAPHICS_MODE_HIGH, {6, 0, 1});
        save_record.play_time = test.play_time;
        open_limit(desk, 6, 2);
        press_at(desk, test.presses);
        EXPECT_EQ(btl_dice_faces, test.symbols) << test.what;
        EXPECT_EQ(Desk::pushed(), "0 20 0 10") << test.what;
        EXPECT_EQ(desk.sounds, std::vector({1, 467, 483, 1, 1})) << test.what;
    }
}

TEST(Reels, CanBeLeftOnlyBeforeTheFirstStopAndTurnDuringAPause) {
    Desk desk(GRAPHICS_MODE_HIGH, {6, 0, 1});
    open_limit(desk, 6, 2);
    desk.keys(". B");
    EXPECT_EQ(btlmenu_window_selector, BMWIN_COMMAND);
    desk.keys("A A B N P A");
    EXPECT_EQ(btlmenu_window_selector, BMWIN_LIMIT_REELS);
    EXPECT_EQ(btlmenu_reels.next, 1);

    const int counter = btlmenu_reels.reels[2].counter;
    desk.steps(5);
    desk.steps(5, BUTTON_SWITCH);  // which is seen a step later
    EXPECT_EQ(btlmenu_reels.reels[2].counter, counter + 6);

    // A press after the last stop that only the reels see, as the one that ends a pause.
    desk.keys("P AA P");
    desk.steps(1, BUTTON_CONFIRM | BUTTON_PAUSE);
    desk.keys(". A");
    EXPECT_EQ(Desk::pushed(), "0 20 0 10");
}

TEST(Reels, StopSoundingWhenTheTurnIsLostAndAreOnlyForTheSecondLevel) {
    Desk desk(GRAPHICS_MODE_HIGH, {6, 0, 1});
    open_limit(desk, 6, 2);
    btl_ready_queue_remove(0);
    desk.keys(".");
    EXPECT_EQ(desk.sounds, std::vector({1, 467, 483}));
    open_limit(desk, 6, 1);
    EXPECT_EQ(btlmenu_window_selector, BMWIN_LIMIT);
}

TEST(Slots, EachTechniqueOfTheLevelHasOne) {
    const struct {
        const char* what;
        int level, learned;
        std::vector<int> presses;
        std::array<uint8_t, 7> results;
    } cases[] = {
        {"three of four", 2, 0b1001011, {55, 67, 119, 130}, {2, 0, 2}},
        {"none", 1, 0b1000, {20, 30}, {}},
        {"level 0 is the first", 0, 0b1001, {11, 30}, {1}},
        {"more than there are results", 9, 0xFFFF, {11, 13, 15, 17, 19, 21, 23, 25, 27, 29, 40}, {1, 1, 0, 1, 1, 0, 1}},
    };
    for (const auto& test : cases) {
        Desk desk(GRAPHICS_MODE_HIGH, {2, 0, 1});
        for (Reel& reel : btlmenu_reels.reels) reel.stopped = true;  // as from the last time
        open_limit(desk, 2, test.level, test.learned);
        press_at(desk, test.presses);
        EXPECT_EQ(btl_slots_result, test.results) << test.what;
        EXPECT_EQ(Desk::pushed(), "0 20 0 10") << test.what;
    }
}

}  // namespace
