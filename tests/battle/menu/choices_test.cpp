// From the keys to the rules' queue.
#include "battle/menu/lists.h"
#include "battle/menu/money.h"
#include "engine/input.h"
#include "state/kernel.h"
#include "tests/battle/menu/desk.h"
#include "tests/support/screen.h"

namespace {

const struct {
    const char* what;
    const char* keys;
    const char* pushed;
    std::vector<int> sounds;
    int focus = FOCUS_NONE;
    BattleLayout layout = LAYOUT_FACE_TO_FACE;
    int actor = 1;
} CHOICES[] = {
    {"a blow passes over who is covered", "AA", "1 1 0 20", {1, 1}},
    {"a look doesn't", "ru AA", "1 6 0 10", {1, 1, 1, 1}},
    {"back from the pointer", "AB", "", {1, 4}, BMWIN_COMMAND},
    {"a barred command", "rru A", "", {1, 1, 1, 3}, BMWIN_COMMAND},
    {"empty cells are skipped downwards", "rrrd A", "", {1, 1, 1, 1, 1}, BMWIN_LIMIT},
    {"and sideways, round to the first column", "drrr A", "", {1, 1, 1, 1, 1}, BMWIN_MAGIC},

    {"changing rows", "lA", "1 18 0 0", {1, 1}},
    {"not when surrounded", "lA", "", {1, 3}, BMWIN_LEFT_COMMAND, LAYOUT_SURROUNDED},
    {"back from it", "lr", "", {1, 4}, BMWIN_COMMAND},
    {"defending", "rrrrA", "1 19 0 0", {1, 1, 1, 1, 1}, FOCUS_NONE, LAYOUT_SURROUNDED},

    {"a spell on oneself", "dA AA", "1 2 0 2", {1, 1, 1, 1}},
    {"on the whole party", "dA AWA", "1 2 0 7", {1, 1, 1, 1, 1}},
    {"one that is scrolled to", "dA dddr AdA", "1 2 10 20", {1, 1, 1, 1, 1, 1, 1, 1, 1}},
    {"a barred one and an empty place", "dA drA rA", "", {1, 1, 1, 1, 3, 1, 3}, BMWIN_MAGIC},
    {"out of the list", "dA B", "", {1, 1, 4}, BMWIN_COMMAND},
    {"a summon on the next page", "ddA W AA", "1 3 3 10", {1, 1, 1, 1, 1, 1}},
    {"a skill", "rA dr AA", "1 13 3 10", {1, 1, 1, 1, 1, 1}},
    {"its list closes silently", "rA B", "", {1, 1}, BMWIN_COMMAND},

    {"an item", "uA d AuA", "1 4 3 1", {1, 1, 1, 1, 1, 1}},
    {"no weapon, nothing, and none of something", "uA ddA dA dA", "", {1, 1, 1, 1, 3, 1, 3, 1, 3}, BMWIN_ITEM},
    {"only the weapon is thrown", "rdA A dd AA", "1 8 130 10", {1, 1, 1, 3, 1, 1, 1, 1}},
    {"coins", "rddA ddl AA", "1 7 10245 70", {1, 1, 1, 1, 1}},
    {"no more than the purse", "rddA u AA", "1 7 12345 70", {1, 1, 1, 1, 1}},
    {"while it shows its other name", "rdd.....A dd AA", "1 8 130 10", {1, 1, 1, 1, 1, 1, 1, 1}},

    {"two spells", "rrA AA rAdA", "1 21 0 2, 1 21 1 20", {1, 1, 1, 1, 1, 1, 1, 1, 1}},
    {"leaving the list forgets the first",
     "rrA AA B A rAA AA",
     "1 21 1 10, 1 21 1 10",
     {1, 1, 1, 1, 4, 1, 1, 1, 1, 1, 1}},
    {"two summons", "rrdA AA dAA", "1 22 0 10, 1 22 1 10", {1, 1, 1, 1, 1, 1, 1, 1, 1}},
    {"two items", "rrddA AA dAA", "1 23 0 2, 1 23 3 2", {1, 1, 1, 1, 1, 1, 1, 1, 1, 1}},
    {"the second limit", "rrrA u AA", "1 20 1 70", {1, 1, 1, 1, 1, 1, 1}},

    {"a coaxed enemy's attack, at the party", "AA", "5 32 9 1", {1, 1}, FOCUS_NONE, LAYOUT_FACE_TO_FACE, 5},
    {"at itself", "dAA", "5 32 11 20", {1, 1, 1}, FOCUS_NONE, LAYOUT_FACE_TO_FACE, 5},
    {"it has no third, and no cancel", "uAB", "", {1, 3}, BMWIN_CONTROLLED, LAYOUT_FACE_TO_FACE, 5},
};

void expect_choices(GraphicsMode mode, bool drawn) {
    for (const auto& test : CHOICES) {
        SCOPED_TRACE(test.what);
        Desk desk(mode);
        btl_formation.setup.layout = test.layout;
        desk.ready(test.actor);
        btlmenu_frame = 64;  // the coins' command has just got its first name back
        menu_set_draw_enabled(drawn);
        desk.keys(test.keys);
        EXPECT_EQ(Desk::pushed(), test.pushed);
        EXPECT_EQ(desk.sounds, test.sounds);
        EXPECT_EQ(btlmenu_window_selector, test.focus);
    }
}

TEST(Choices, KeysBecomeActions) { expect_choices(GRAPHICS_MODE_HIGH, false); }

TEST(Choices, TheSameWhenEveryStepIsDrawnAndNoTextureIsThere) {
    TestScreen screen({.mode = GRAPHICS_MODE_LOW, .driver = DriverType::Software});
    screen.frame([] { expect_choices(GRAPHICS_MODE_LOW, true); }, {});
}

int held(int id) {
    int count = 0;
    for (const BattleItem& item : btl_items.entries) count += item.id == id ? item.count : 0;
    return count;
}

TEST(Choices, TheFirstOfTwoItemsComesBackOnceUnlessItIsUsed) {
    const struct {
        const char* what;
        std::function<void(Desk&)> after_first_pick;
        int left;
    } cases[] = {
        {"the second target is cancelled", [](Desk& desk) { desk.keys("d AB AB AB AA"); }, 0},
        {"the list is left", [](Desk& desk) { desk.keys("B A B"); }, 1},
        {"the next member", [](Desk& desk) { desk.keys("N"); }, 1},
        {"a fall", [](Desk&) { btl_ready_queue_remove(0); }, 1},
        {"departed", [](Desk&) { save_record.party[0] = NO_CHARACTER; }, 1},
        {"the battle ends in a pause",
         [](Desk& desk) {
             desk.keys("P");
             btl_state.over_flags = BTL_OVER_TIME_UP;
         },
         1},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        Desk desk;
        desk.ready(0);
        desk.keys("rrddA AA");
        ASSERT_EQ(held(0), 0);
        test.after_first_pick(desk);
        desk.keys(".");
        EXPECT_EQ(held(0), test.left);
        EXPECT_EQ(held(3), 4 + test.left);
    }
}

TEST(Choices, AnItemThatIsGoneMeanwhileIsNotUsed) {
    Desk desk;
    desk.ready(0);
    desk.keys("uA A");
    btl_items.entries[0].count = 0;
    desk.keys("A");
    EXPECT_EQ(desk.sounds.back(), 3);
    EXPECT_TRUE(bmenu_choosing_target());

    btl_items.changed = true;
    desk.keys("A");
    EXPECT_EQ(btlmenu_window_selector, BMWIN_ITEM);
    EXPECT_TRUE(bmenu_is_closed(BMWIN_PREVIEW));
    EXPECT_EQ(Desk::pushed(), "");
}

TEST(Choices, NoTargetIsTakenDuringALongEffect) {
    Desk desk;
    desk.ready(0);
    bmenu_view.effect_sequence = true;
    desk.keys("AA");
    bmenu_view.effect_sequence = false;
    desk.keys("A");
    EXPECT_EQ(desk.sounds, std::vector({1, 3, 1}));
    EXPECT_EQ(Desk::pushed(), "0 1 0 20");
}

TEST(Choices, CoinsStayBetweenNoneAndTheMost) {
    Desk desk;
    save_record.money = 750000;
    desk.ready(0);
    btlmenu_frame = 64;
    desk.keys("rddA r");
    EXPECT_EQ(bmenu_money_amount, 600000);
    desk.steps(61, BUTTON_DOWN);
    EXPECT_EQ(bmenu_money_amount, 0);
    desk.steps(60, BUTTON_UP);
    desk.keys("AA");
    EXPECT_EQ(Desk::pushed(), "0 7 60000 70");
}

TEST(Choices, CursorsStayWhereTheyWereOnlyIfThePlayerWantsIt) {
    for (auto [options, second] : {std::pair{0x00, "0 1 10 20"}, {0x10, "0 2 10 10"}}) {
        save_record.options = uint16_t(options);
        Desk desk;
        desk.ready(0);
        desk.keys("dA dddr AA");
        desk.ready(0);
        desk.keys("AAA");
        EXPECT_EQ(Desk::pushed(), std::string("0 2 10 10, ") + second);
    }
}

TEST(Choices, ThePreviewOpensForWhatRestores) {
    kernel_data.attacks[0].effect.condition = PREVIEW_MP;
    kernel_data.attacks[1].effect.condition = 0xFF;
    Desk desk;
    desk.ready(0);
    desk.keys("dA A");
    EXPECT_TRUE(bmenu_is_open(BMWIN_PREVIEW));
    EXPECT_EQ(btlmenu_lists.preview_mode, PREVIEW_MP);
    desk.keys("B r A");
    EXPECT_TRUE(bmenu_is_closed(BMWIN_PREVIEW));
}

TEST(Choices, CountsFromDataAreHeldToWhatTheWindowsHave) {
    for (auto [count, height] : {std::pair{0, 56}, {2, 88}, {200, 120}}) {
        Desk desk;
        party_battle_records[0].limits.count = uint8_t(count);
        party_battle_records[0].command_columns = 200;
        desk.ready(0);
        desk.keys("rrrA");
        EXPECT_EQ(btlmenu_windows[BMWIN_LIMIT].area.height, height);
    }
}

}  // namespace
