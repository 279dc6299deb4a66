// Turns, the pause, the switches, and what moves by itself.
#include "battle/menu/party_rows.h"
#include "battle/rules/host.h"
#include "battle/rules/prompts.h"
#include "engine/input.h"
#include "sound/sound.h"
#include "state/battle_display.h"
#include "state/game_clock.h"
#include "state/save_vars.h"
#include "tests/battle/menu/desk.h"

namespace {

int steps_until(Desk& desk, BattleMenuWindowId id, BattleMenuWindowState state) {
    int steps = 0;
    for (; btlmenu_windows[id].state != state && steps < 1000; steps++) desk.steps(1);
    return steps;
}

TEST(Windows, TakeTheirTimeToOpenAndClose) {
    for (auto [mode, base_steps] : {std::pair{GRAPHICS_MODE_HIGH, 111}, {GRAPHICS_MODE_LOW, 55}}) {
        Desk desk(mode);
        bmenu_start();
        btl_ready_queue_add(0);
        EXPECT_EQ(steps_until(desk, BMWIN_BASE, BMW_OPEN), base_steps);
        EXPECT_TRUE(bmenu_is_closed(BMWIN_COMMAND));
    }
    Desk desk;
    bmenu_window_open(BMWIN_MAGIC);
    desk.steps(2);
    EXPECT_EQ(bmenu_shown_area(BMWIN_MAGIC), WinRect(191, 381, 258, 46));
    EXPECT_EQ(steps_until(desk, BMWIN_MAGIC, BMW_OPEN), 4);
    bmenu_window_close(BMWIN_MAGIC);
    EXPECT_EQ(steps_until(desk, BMWIN_MAGIC, BMW_CLOSED), 4);
}

TEST(Windows, FollowTheReadyQueue) {
    Desk desk;
    for (int actor : {2, 5, 0}) btl_ready_queue_add(actor);
    desk.keys(".");
    EXPECT_EQ(btl_turn_marker_rows, row_bit(2));
    desk.keys("dA N");
    EXPECT_EQ(btlmenu_window_selector, BMWIN_CONTROLLED);
    EXPECT_EQ(btl_turn_marker_rows, row_bit(5));
    EXPECT_TRUE(bmenu_is_closed(BMWIN_MAGIC));
    desk.keys("A");
    btl_ready_queue_remove(5);
    desk.keys(".");
    EXPECT_EQ(btlmenu_window_selector, BMWIN_COMMAND);
    EXPECT_EQ(btlmenu_member, 0);
    EXPECT_EQ(desk.sounds, std::vector({2, 1, 1, 1, 2, 1, 2}));
}

TEST(Windows, ALimitThatBecomesReadyChimesOnce) {
    Desk desk;
    btl_turns.limit_ready = 0b010;
    desk.keys("..");
    btl_turns.limit_ready = 0b011;
    desk.keys(".");
    btl_turns.limit_ready = 0b001;
    desk.keys(".");
    EXPECT_EQ(desk.sounds, std::vector({2, 2}));
}

TEST(Windows, HiddenOnesTakeNoInput) {
    Desk desk;
    desk.ready(0);
    desk.steps(5, BUTTON_SWITCH | BUTTON_CONFIRM | BUTTON_MENU | BUTTON_DOWN);
    EXPECT_FALSE(bmenu_is_seen(BMWIN_COMMAND));
    EXPECT_TRUE(bmenu_is_seen(BMWIN_BASE));
    EXPECT_TRUE(desk.sounds.empty());
}

TEST(Windows, ThePlayersSwitchesAreInTheSavedGame) {
    Desk desk;
    save_var_set(VAR_BATTLE_FLAGS, 0x81);
    desk.keys("TH");
    EXPECT_EQ(save_var(VAR_BATTLE_FLAGS), 0xC1);
    EXPECT_EQ(save_record.options, 0x4000);
    EXPECT_EQ(bmenu_marked_actors(), 0x70);
    desk.keys("TH");
    EXPECT_EQ(bmenu_marked_actors(), 0);
    EXPECT_EQ(save_record.options, 0);
}

TEST(Windows, APauseStopsTheMenuAndReachesTheBattleWithTheNextFrame) {
    Desk desk;
    std::vector<int> commands;
    snd_command_listen([&](const SoundRequest& request) { commands.push_back(request.op); });
    desk.ready(0);
    bmenu_view.may_pause = false;
    desk.keys("P");
    EXPECT_FALSE(app_paused);

    bmenu_view.may_pause = true;
    desk.keys("P AAN");
    EXPECT_TRUE(app_paused);
    EXPECT_FALSE(btl_paused);
    btl_draw_buffers_flip();
    desk.steps(1);
    EXPECT_TRUE(btl_paused);
    EXPECT_TRUE(desk.sounds.empty());

    bmenu_textures_free();
    EXPECT_FALSE(app_paused);
    EXPECT_EQ(commands, std::vector<int>({SOUND_PAUSE_ALL, SOUND_RESUME_ALL}));
    snd_command_listen(nullptr);
}

// The rules can ask during a pause, when the member's window has had no step in which to close.
TEST(Windows, AQuestionOutlastsTheTurnThatItInterrupts) {
    Desk desk;
    desk.ready(0);
    btl_host.open_prompt(PROMPT_FALL_BACK);
    desk.steps(1);
    btl_ready_queue_remove(0);
    btl_ready_queue_add(1);
    desk.keys(". B");
    EXPECT_EQ(btlmenu_window_selector, BMWIN_YES_NO);
    EXPECT_TRUE(bmenu_is_open(BMWIN_YES_NO));
    desk.keys("A");
    EXPECT_EQ(btlmenu_window_selector, BMWIN_COMMAND);
}

TEST(Windows, TheAnswerReachesTheRules) {
    for (auto [keys, falls_back] : {std::pair{". A", true}, {". l A", false}, {". r r A", true}}) {
        Desk desk;
        while (bmenu_is_closed(BMWIN_YES_NO)) ASSERT_FALSE(btl_midbattle_prompt());
        desk.keys(keys);
        EXPECT_EQ(btl_midbattle_prompt(), falls_back) << keys;
    }
}

TEST(PartyRows, PointsRollAFullGaugeInFourSeconds) {
    Desk desk;
    const RollingPoints& hp = btlmenu_rolling.rows[1].hp;
    EXPECT_EQ(hp.shown, 300 * 256);
    party_battle_records[1].hp = 60;
    desk.steps(100);
    EXPECT_EQ(hp.shown, 100 * 256);
    desk.steps(100);
    EXPECT_EQ(hp.shown, 60 * 256);
    party_battle_records[1].hp = 63;
    desk.steps(2);
    EXPECT_EQ(hp.shown, 63 * 256);
    EXPECT_EQ(bmenu_char0_hp_share, 300 * 65535 / 480);
}

TEST(PartyRows, StatusNamesTakeTurns) {
    Desk desk;
    btl_displays[0].status = STATUS_VENOM | STATUS_FROG | STATUS_DAZZLED;
    btl_displays[1].status = STATUS_WANING | STATUS_FALLEN;
    btlmenu_frame = 1;
    desk.steps(1);
    for (int bit : {3, 26, 3}) {
        EXPECT_EQ(bmenu_status_named(0), bit);
        EXPECT_EQ(bmenu_status_named(1), std::nullopt);
        desk.steps(16);
    }
}

}  // namespace
