// What belongs to one played game ends with it.
#include "state/played_game.h"

#include "battle/rules/actors.h"
#include "field/script/party.h"
#include "sample/content/battle/battles.h"
#include "sample/content/kernel/kernel.h"
#include "state/game_clock.h"
#include "state/save_vars.h"
#include "tests/road/fight_steps.h"
#include "tests/road/menu_steps.h"
#include "tests/road/yard_steps.h"

namespace {

using namespace sample;

struct Beginning {
    SaveRecord record;
    PlayedGame game;
    EnemyHp foes;
};

// From the title: a new game, and its first look at a fight in which wounds last.
void begin_and_fight(Road& road, Beginning& found) {
    road.frames(2).then([] { app_leave_module(MAIN_MODE_TITLE, MAIN_MODE_NEW_GAME, *eng_context_get()); });
    arrive(road, MAP_SQUARE).then([&] {
        const auto lock = app_clock_lock();
        found.record = save_record;
        found.game = played_game;
    });
    until_fight_begins(request_fight(road, BATTLE_KEPT_HP)).then([&] {
        for (int slot = 0; slot < ENEMY_SLOT_COUNT; slot++) found.foes[slot] = btl_record(FIRST_ENEMY_ROW + slot).hp;
    });
}

TEST(PlayedGames, ANewOneIsThatOfAFreshProcess) {
    Road road(GRAPHICS_MODE_LOW);
    Shared<Beginning> fresh;
    begin_and_fight(road.to_title(), *fresh);
    road.play();

    Beginning second;
    until_fight_begins(request_fight(continue_game(road, 1), BATTLE_KEPT_HP));
    road.press_until(Confirm, [] { return is_hurt(FIRST_ENEMY_ROW); });
    run_away(road).mode(MAIN_MODE_FIELD).until([] { return fld.fade.type == FADE_IN; });
    road.then([] {
        EXPECT_TRUE(played_game.kept_hp[0]);
        played_game.encounters_off = played_game.movie_camera = 1;
        played_game.keep_music = true;
        played_game.battle_options = 0x10;
        played_game.battle_no_game_over = true;
        save_record.locked_mask = 1;
        save_record.window_colours = {};
        fld_request_raise(REQ_GAME_OVER, 0);
    });
    road.mode(MAIN_MODE_GAME_OVER).press_until(Confirm, [] { return app_next_mode != MAIN_MODE_GAME_OVER; });
    begin_and_fight(road.to_title(), second);
    road.then([&] {
        const auto found = save_record_bytes(second.record), expected = save_record_bytes(fresh->record);
        for (size_t i = 0; i < found.size(); i++) EXPECT_EQ(found[i], expected[i]) << "at " << i;
        EXPECT_TRUE(second.game == fresh->game);
        EXPECT_EQ(second.foes, fresh->foes);
    });
    road.play();
}

// The scripts have a copy of the party, which is saved too.
TEST(PlayedGames, APartyThatIsChosenAndSavedInOneVisitOfTheMenuStays) {
    Road road(GRAPHICS_MODE_LOW);
    continue_game(road, 1).then([] {
        save_var_set(VAR_MENU_GREYED, 0);
        save_record.available_mask |= 1 << CORVIN;
    });
    until_screen_open(choose_command(open_main_menu(road), MENU_COMMAND_FORMATION));
    road.press(Down).press(Confirm).press(Right).press(Confirm).press(Cancel);
    until_screen_open(choose_command(until_main_screen(road), MENU_COMMAND_SAVE)).press(Confirm);
    until_stage(until_stage(road, SaveStage::Slots).press(Confirm, 2), SaveStage::Slots).play();

    continue_game(road, 0).then([] {
        EXPECT_EQ(save_record.party, (Party{MAREN, CORVIN, ILSA}));
        fld_party_add(CORVIN);
        EXPECT_EQ(save_record.party, (Party{MAREN, CORVIN, ILSA}));
    });
    road.play();
}

}  // namespace
