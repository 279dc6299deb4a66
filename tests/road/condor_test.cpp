// Condor Pass, from the fairground and back.
#include "sample/content/minigames/condor.h"

#include "minigames/condor/round.h"
#include "minigames/condor/units.h"
#include "platform/devices.h"
#include "tests/minigames/condor/commander.h"
#include "tests/road/fair_steps.h"

namespace {

constexpr uint32_t VK_F12 = 0x7B, OWN_MONEY = 70001;

auto screen_is(CondorScreen screen) {
    return [=] { return condor.data && condor.screen == screen; };
}

Road& move_mouse(Road& road, int across, int down) {
    return road.then([=] { mouse_feed(MOUSE_X, across), mouse_feed(MOUSE_Y, down); }).frames(3);
}

Road& click(Road& road) {
    road.then([] { mouse_feed(MOUSE_BUTTON_0, DEVICE_DOWN); }).frames(2);
    return road.then([] { mouse_feed(MOUSE_BUTTON_0, 0); }).frames(2);
}

Road& command_until(Road& road, std::function<bool()> condition) {
    static const std::vector<Purchase> LINE = {{}, {1, {200, 628}}, {5, {204, 590}}};  // the first is the mouse's
    return road.steer([] { return commander_buttons(condor, LINE); }, condition);
}

Road& enter_the_pass(Road& road) {
    reply(talk(road, 0), 0, "condor-challenges");
    for (int page = 0; page < 3; page++) read_page(road, "condor-keys-" + std::to_string(page));
    return road.until(screen_is(CondorScreen::Map));
}

// An enemy is put where it soon meets the guard.
Road& come_to_a_fight(Road& road) {
    command_until(road, [] { return !condor.visit.preparing && condor.enemy_count > 0; });
    road.then([] {
        condor_unit_spawn(condor, CONDOR_ENEMY_SLOTS, {17, {202, 652}, 0, 0, CondorTargetMode::Nearest});
        condor.next_wave++;
    });
    command_until(road, screen_is(CondorScreen::DuelReply));
    road.until([] { return condor.cursor_mode == CondorCursorMode::OrderMenu; }).press(Cancel);
    road.then([] { condor.units[condor.units[1].opponent].place.y = 638; });
    return road.press(Confirm).check(screen_is(CondorScreen::UnitList));
}

TEST(Condor, IsPlayedAndPaidForAndLeavesTheFieldAsItWas) {
    Road road(GRAPHICS_MODE_LOW, DriverType::Software);
    Picture before;
    walk_to_the_booth(walk_to_the_fair(road), sample::FairGame::Condor).then([] { save_record.money = OWN_MONEY; });
    look_at_the_room(stand_before_the_booth(road, sample::FairGame::Condor),
                     [&](const Picture& picture) { before = picture; });
    enter_the_pass(road).check([] { return condor.visit.money == sample::CONDOR_PURSE && condor.visit.roster == 3; });

    move_mouse(road, 20, 0).check([] { return condor.cursor.x == 248; });
    for (MessageKind kind : {WM_KEYDOWN, WM_KEYDOWN, WM_KEYUP}) road.message({kind, VK_F12});
    click(click(move_mouse(road.frames(2), 20, 60)));
    road.check([] { return condor.player_count == 1 && condor.units[0].place.x == 258; });
    road.message({WM_KEYDOWN, VK_F12}).message({WM_KEYUP, VK_F12});

    come_to_a_fight(road).frames(20).press(Confirm).until(
        [] { return condor.cursor_mode == CondorCursorMode::OrderMenu; });
    road.press(Confirm).hold(Up, 8).press(Confirm).check([] { return condor.units[1].task == CondorTask::Walk; });
    road.until(screen_is(CondorScreen::Map)).press(Pause).check(screen_is(CondorScreen::Pause)).press(Pause);
    road.press(Assist).check(screen_is(CondorScreen::Help)).press(Assist);
    road.then([] {
        condor.next_wave = condor.enemy_count + 8;  // so many were felled
        condor.outcome = CondorOutcome::Victory;
    });
    road.log("Field Start");
    talk_is_over(read_page(read_page(road, "condor-won"), "condor-prize"));
    road.check([] { return save_record.money == OWN_MONEY + 200 && save_var(VAR_CONDOR_UNITS_LEFT) == 3; });
    look_at_the_room(road, [&](const Picture& picture) { EXPECT_TRUE(picture.pixels == before.pixels); });

    enter_the_pass(road).then([] { condor.phase = CondorPhase::Lost; }).log("Field Start");
    talk_is_over(read_page(road, "condor-lost")).check([] { return save_record.money == OWN_MONEY + 200; });
    road.play();
}

TEST(Condor, CanBeQuitInsideTheUnitList) {
    Road road(GRAPHICS_MODE_LOW, DriverType::Software);
    arrive(skip_to_new_game(road), sample::MAP_SQUARE).then([] {
        save_record.money = sample::CONDOR_PURSE;
        app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_CONDOR, *eng_context_get());
    });
    road.until(screen_is(CondorScreen::Map)).then([] {
        condor_unit_spawn(condor, CONDOR_PLAYER_SLOTS, {1, {288, 464}});
    });
    come_to_a_fight(road).ctrl_q().frames(2).press(Left).press(Confirm).ends().play();
}

}  // namespace
