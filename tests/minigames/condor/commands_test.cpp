// What the buttons do: buying, orders, alerts, the unit list, the pause, and the panels' figures.
#include "minigames/condor/panels.h"
#include "tests/minigames/condor/battles.h"

namespace {

using enum CondorScreen;

TEST(CondorCommands, ThePadKnowsPressesRepeatsAndTheMouse) {
    CondorPad pad;
    uint32_t down = 0;
    std::vector<int> repeats;
    for (int step = 0; step < 20; step++) {
        condor_pad_step(pad, {BUTTON_UP | BUTTON_SWITCH}, down);
        if (pad.repeat & BUTTON_UP) repeats.push_back(step);
        EXPECT_EQ(bool(pad.held & BUTTON_SWITCH), step == 0);
    }
    EXPECT_EQ(repeats, (std::vector{0, 10, 14, 18}));
    condor_pad_step(pad, {.mouse_moved = {-9, 1}}, down);
    EXPECT_EQ(pad.held, BUTTON_LEFT);
    EXPECT_EQ(pad.stride, (CondorPoint{4, 0}));
}

TEST(CondorCommands, PanelFigures) {
    constexpr int _ = CONDOR_GLYPH_BLANK;
    const std::pair<CondorGlyphs, CondorGlyphs> CASES[] = {
        {condor_digits(0, 3), {_, _, 0}},
        {condor_digits(105, 3), {1, 0, 5}},
        {condor_digits(1000, 3), {9, 9, 9}},
        {condor_money_glyphs(7), {_, _, _, _, _, _, 7, 139, 140, 141}},
        {condor_hp_glyphs({.hp = 8, .max_hp = 120}), {_, _, _, _, _, 8, 12, 1, 2, 0}},
        {condor_attack_glyphs({.attack = 0}), {_, 14}},
        {condor_range_glyphs({.range = 5}), {1, 13, 5}},
        {condor_range_glyphs({.range = 1}), {_, _, 1}},
        {condor_range_glyphs({.range = 0}), {_, _, 14}},
    };
    for (const auto& [glyphs, expected] : CASES) EXPECT_EQ(glyphs, expected);
}

void turn_ring(Battle& battle, uint32_t button, int times) {
    while (times-- > 0) battle.press(button), battle.until([&] { return battle.state.ring.speed == 0; });
}

TEST(CondorCommands, TheRingWrapsAndACancelledShooterIsRefunded) {
    Battle battle;
    CondorState& state = battle.state;
    battle.step();
    battle.press(BUTTON_CONFIRM);
    ASSERT_EQ(state.screen, Map) << "beyond the limit";
    EXPECT_GT(state.limit_hint, 0);

    battle.add(1, {150, 600});
    battle.step(2);
    battle.press(BUTTON_CONFIRM);
    turn_ring(battle, BUTTON_RIGHT, 10);
    EXPECT_EQ(state.ring.angle, 0);
    turn_ring(battle, BUTTON_LEFT, 1);
    EXPECT_EQ(state.ring.angle, 9 * 409);
    battle.press(BUTTON_CONFIRM);
    battle.step(30, BUTTON_LEFT);
    EXPECT_EQ(state.units[1].type, 8);
    EXPECT_EQ(state.units[1].heading, 512);
    EXPECT_EQ(state.visit.money, 500u);

    battle.press(BUTTON_CANCEL);
    EXPECT_EQ(state.visit.money, 1000u);
    EXPECT_EQ(state.player_count, 1);
    EXPECT_EQ(condor_next_serial(state, 8), 1);
    EXPECT_FALSE(state.time_stop || state.units[1].in_use);
}

TEST(CondorCommands, APurchaseThatFailsCostsNothing) {
    Battle battle;
    CondorState& state = battle.state;
    battle.add(1, {150, 600});
    battle.step(2);
    state.visit.money = 499;
    battle.press(BUTTON_CONFIRM);
    battle.press(BUTTON_CONFIRM);
    EXPECT_EQ(state.screen, Ring);

    state.visit.money = 500;
    battle.add(17, state.cursor);
    battle.press(BUTTON_CONFIRM);
    EXPECT_EQ(state.visit.money, 500u);
    EXPECT_EQ(state.screen, Map);
    EXPECT_FALSE(state.time_stop);
    EXPECT_EQ(condor_map_brightness(state), CONDOR_FULL_PANEL);
}

TEST(CondorCommands, AnOrderDependsOnWhatIsAtItsTarget) {
    struct Case {
        int type;
        CondorPoint target;
        CondorTask task;
        int target_slot;
    };
    constexpr Case CASES[] = {
        {1, {200, 700}, CondorTask::Walk, CONDOR_NOBODY},  {1, {305, 705}, CondorTask::Pursue, 20},
        {1, {300, 600}, CondorTask::Walk, CONDOR_NOBODY},  {CONDOR_HEALER, {300, 600}, CondorTask::GoToHeal, 1},
        {1, {203, 603}, CondorTask::Stand, CONDOR_NOBODY},
    };
    for (const Case& row : CASES) {
        Battle battle;
        CondorState& state = battle.state;
        CondorUnit& unit = battle.add(row.type, {200, 600});
        battle.add(1, {300, 600}), battle.add(17, {300, 700});
        battle.select(unit);
        battle.press(BUTTON_CONFIRM), battle.press(BUTTON_CONFIRM);
        state.target = {50, 600};
        battle.step(), battle.press(BUTTON_CONFIRM);
        ASSERT_EQ(state.screen, Map) << "off the mesh";

        state.target = row.target;
        battle.step(), battle.press(BUTTON_CONFIRM);
        EXPECT_EQ(unit.task, row.task);
        EXPECT_EQ(unit.target, row.target_slot);
        EXPECT_GE(battle.until(Map), 28);
        EXPECT_FALSE(state.time_stop);
        EXPECT_EQ(state.selected, unit.slot);
    }
}

TEST(CondorCommands, AShooterIsTurnedOrDismissed) {
    Battle battle;
    CondorUnit& shooter = battle.add(CONDOR_ROLLER, {200, 600});
    for (auto [answer, heading] : {std::pair{BUTTON_CONFIRM, 4096 - 96}, {BUTTON_CANCEL, 4096 - 96}}) {
        battle.select(shooter);
        battle.press(BUTTON_CONFIRM), battle.press(BUTTON_CONFIRM);
        battle.step(3, BUTTON_RIGHT), battle.press(answer);
        EXPECT_EQ(shooter.heading, heading);
    }
    for (uint32_t button : {BUTTON_CONFIRM, BUTTON_UP, BUTTON_CONFIRM}) battle.press(button);
    EXPECT_FALSE(shooter.alive());
    EXPECT_EQ(battle.state.player_count, 0);
    EXPECT_EQ(battle.state.visit.money, 1000u);
}

TEST(CondorCommands, AnAnsweredAlertShowsADuel) {
    struct Case {
        uint32_t answer;
        int type, enemy_hp;
        int own_hp_after, enemy_hp_after;
        bool menu;
    };
    constexpr Case CASES[] = {{BUTTON_CONFIRM, 1, 100, 90, 90, true},
                              {BUTTON_SWITCH, 1, 100, 90, 90, false},
                              {BUTTON_CONFIRM, 1, 10, 100, 0, true},
                              {BUTTON_CONFIRM, CONDOR_LOBBER, 100, 100, 100, false}};
    for (const Case& row : CASES) {
        Battle battle;
        CondorState& state = battle.state;
        CondorUnit &unit = battle.add(row.type, {256, 660}), &enemy = battle.add(17, {256, 690}, 0);
        enemy.hp = uint8_t(row.enemy_hp), enemy.waypoint = 0, enemy.goal = {256, 512}, enemy.step = {0, -256};
        battle.until(AlertSlidesIn), battle.until(Map);
        state.panel_timer = 478;  // it would soon have closed by itself
        battle.step(1, row.answer);
        battle.until(DuelStrike);
        EXPECT_NEAR(state.cursor.y, unit.place.y, 1);
        battle.until(Map);
        EXPECT_EQ(unit.hp, row.own_hp_after);
        EXPECT_EQ(enemy.hp, row.enemy_hp_after);
        EXPECT_EQ(state.cursor_mode == CondorCursorMode::OrderMenu, row.menu);
        EXPECT_TRUE(!state.alert || state.panel_y == CONDOR_ALERT_Y) << "an alert can be seen";
    }
}

TEST(CondorCommands, TheUnitListChoosesAmongACrowd) {
    Battle battle;
    CondorState& state = battle.state;
    CondorUnit& guard = battle.add(1, {150, 600});
    for (int i = 0; i < 8; i++) battle.add(17, {300, 700}).place = {300, 600};
    battle.select(guard);
    battle.press(BUTTON_CONFIRM), battle.press(BUTTON_CONFIRM);
    state.target = {300, 600}, state.view = {140, 496};
    auto choose_the_last = [&](uint32_t answer) {
        battle.step(), battle.press(BUTTON_CONFIRM);
        const int time = state.battle_steps;
        battle.until([&] { return state.list.stage == CondorUnitList::Stage::Choosing; });
        EXPECT_EQ(state.units[26].shift - state.units[20].shift, (CondorPoint{192, 0}));
        EXPECT_EQ(state.units[27].shift - state.units[20].shift, (CondorPoint{0, 32}));
        battle.press(BUTTON_LEFT), battle.press(answer);
        battle.until([&] { return state.screen != UnitList; });
        EXPECT_EQ(state.units[27].shift, CondorPoint{});
        EXPECT_EQ(state.battle_steps, time);
    };
    choose_the_last(BUTTON_CANCEL);
    EXPECT_EQ(state.selected, guard.slot);
    EXPECT_EQ(guard.target, CONDOR_NOBODY);
    choose_the_last(BUTTON_CONFIRM);
    EXPECT_EQ(guard.target, 27);
    EXPECT_EQ(state.screen, ScrollBack);
}

TEST(CondorCommands, ThePausesStageChangeRestartsOnlyAfterAReturnToThePreparation) {
    Battle battle(sample_pass(), 9, 1000);
    CondorState& state = battle.state;
    auto start_battle_and_change_stage = [&] {
        battle.until(Map);
        battle.add(1, {200, 628});
        for (uint32_t button : {BUTTON_PAUSE, BUTTON_CANCEL, BUTTON_DOWN, BUTTON_CONFIRM}) battle.press(button);
        battle.until(Map);
        EXPECT_EQ(state.player_count, 1);
        for (uint32_t button : {BUTTON_PAUSE, BUTTON_CANCEL, BUTTON_PAUSE}) battle.press(button);
    };
    start_battle_and_change_stage();
    EXPECT_EQ(state.visit.stage, 1);
    EXPECT_EQ(state.screen, Map);

    battle.press(BUTTON_PAUSE), battle.press(BUTTON_MENU);
    EXPECT_TRUE(state.visit.preparing);
    EXPECT_EQ(state.player_count, 0);
    start_battle_and_change_stage();
    EXPECT_EQ(state.screen, Opening);

    battle.until(Map);
    for (int i = 0; i < 3; i++) battle.press(BUTTON_PAGE_DOWN);
    EXPECT_EQ(state.speed, 4);
    battle.press(0x90F);
    EXPECT_EQ(std::tuple(state.screen, state.speed, state.player_count), std::tuple(Opening, 2, 1));
}

}  // namespace
