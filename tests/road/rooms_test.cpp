// Playing through the square and the wood.
#include "tests/road/rooms.h"

#include "field/script/party.h"
#include "field/script/scroll.h"
#include "menu/main_menu.h"
#include "menu/save_screens.h"
#include "movie/movie.h"
#include "party/inventory.h"
#include "sample/content/kernel/kernel.h"
#include "sample/content/rooms/rooms.h"
#include "state/battle_words.h"
#include "state/played_game.h"
#include "state/request.h"
#include "state/save_vars.h"
#include "tests/road/fight_steps.h"
#include "tests/road/world_steps.h"
#include "tests/support/rooms.h"
#include "ui/dialogue.h"

namespace {

using sample::MAP_SQUARE, sample::MAP_WOOD;

Road& quit(Road& road) { return road.ctrl_q().frames(2).press(Left).press(Confirm).ends(); }

TEST(Rooms, AnEveningIsSavedAndContinuedInBothRooms) {
    Road road(GRAPHICS_MODE_LOW);
    Shared<SaveRecord> saved;
    auto remember = [&] { *saved = save_record; };
    auto expect_as_saved = [&] {
        auto story = [](const SaveRecord& record) {  // bank 1 has the clocks
            return std::vector(record.banks.begin() + 256, record.banks.end());
        };
        EXPECT_EQ(story(save_record), story(*saved));
        EXPECT_EQ(std::tie(save_record.money, save_record.items), std::tie(saved->money, saved->items));
        EXPECT_EQ(save_record.party, (Party{sample::MAREN, sample::TOBRIK, NO_CHARACTER}));
        EXPECT_EQ(fld_party(), save_record.party);
    };

    road.to_title().until([] { return save_screen.fade == FadePhase::Running; }).press(Up).press(Confirm);
    read_page(arrive(road, MAP_SQUARE), "", 1).hold(Up | Cancel, 10);
    read_page(talk(road, GIFT));
    read_page(read_page(read_page(talk(road, COMPANY))));
    read_page(win_by_blows(read_page(talk(road, FIGHT))));
    save_from_the_menu(talk_is_over(road), MAP_SQUARE, "room-menu").picture("room-after-menu");
    quit(road.then(remember)).play();

    stands_at(continue_from_the_title(road, MAP_SQUARE), 0, 128).then(expect_as_saved);
    read_page(read_page(talk(road, TO_THE_WOOD)));
    save_from_the_menu(arrive(road, MAP_WOOD).hold(Down, 10), MAP_WOOD, "wood-menu");
    quit(road.then(remember)).play();

    stands_at(continue_from_the_title(road, MAP_WOOD), -540, -40).then(expect_as_saved);
    road.check([] { return fld_player().facing == 0 && save_var(VAR_BATTLES_ENTERED) == 1; });
    road.hold_until(Left, [] { return app_mode_request == REQ_MAP_JUMP; });
    arrive(road, MAP_SQUARE).frames(30).check([] { return !msgwin_any_open(); }).play();  // no second greeting
}

TEST(Rooms, TheLeaderStopsInFrontOfTheGreeter) {
    Road road;
    arrive(skip_to_new_game(road), MAP_SQUARE);
    stands_at(road, 0, 0);
    read_page(road, "room-greeting", 1);
    stands_at(road.hold(Up, 32), 0, 128);
    stands_at(road.hold(Up, 1), 0, 132);
    stands_at(road.hold(Up, 5), 0, 132);
    talk_is_over(talk(road, NOTHING, "room-question")).play();
}

TEST(Rooms, AGiftAndTheBell) {
    Road road(GRAPHICS_MODE_CENTRED);
    Shared<uint32_t> money;
    walk_up_to_berrit(road).then([&] { *money = save_record.money; });
    read_page(talk(road, GIFT), "room-gift");
    talk_is_over(road).then([&] {
        EXPECT_EQ(save_record.money, *money + 30);
        EXPECT_EQ(inv_item_find(sample::ITEM_SALVE), inventory_slot(sample::ITEM_SALVE, 6));
        EXPECT_EQ(MessageWindows[2].state, MESSAGE_IDLE);
    });
    read_page(talk(road, BELL)).until([] { return fld.fade.type == FADE_ADD_IN && fld.fade.level < 128; });
    road.until([] { return fld.shake_x.offset != 0; }).picture("room-bell");
    talk_is_over(read_page(road)).check([] { return !fld.shake_x.on; }).play();
}

TEST(Rooms, AFriendJoinsAndAFightIsFoughtOnce) {
    Road road(GRAPHICS_MODE_LOW);
    walk_up_to_berrit(road);
    for (int time = 0; time < 2; time++) {
        read_page(talk(road.then([] { fld_party_remove(sample::TOBRIK); }), COMPANY));
        read_page(read_page(road, "room-friend"));
        talk_is_over(road).then([] {
            EXPECT_EQ(save_record.party, (Party{sample::MAREN, sample::TOBRIK, NO_CHARACTER}));
            EXPECT_EQ(fld.models[1].visible, 0);
        });
    }
    // As the second of the party and as the third.
    for (Party party :
         {Party{sample::MAREN, sample::TOBRIK, NO_CHARACTER}, {sample::MAREN, sample::ODILE, sample::TOBRIK}}) {
        read_page(talk(road.then([=] { fld_party_set(party); }), COMPANY));
        road.until([] { return fld.models[1].visible != 0; });
        read_page(road, "room-friend-is-there").check([] { return fld.models[1].visible != 0; });
        talk_is_over(road).check([=] { return fld.models[1].visible == 0 && fld_party() == party; });
    }
    win_by_blows(read_page(talk(road, FIGHT)));
    talk_is_over(read_page(road, "room-after-fight"));
    road.check([] { return save_var(VAR_BATTLES_ENTERED) == 1 && btl_battle_id == 4; }).play();
}

TEST(Rooms, TheWoodHasAClockAMovieAndAWayBack) {
    Road road(GRAPHICS_MODE_LOW);
    read_page(read_page(talk(walk_up_to_berrit(road), TO_THE_WOOD)));
    stands_at(arrive(road, MAP_WOOD), -540, 0).hold(Up | Right, 12);
    read_page(talk(road, STAR, "wood-question"));
    road.until([] { return save_record.countdown_time == 2; }).picture("wood-clock");
    road.until([] { return fld.movie_frame == 15; }).picture("wood-movie");
    int pose = 0;  // the people stand still with the movie
    road.message({WM_ACTIVATEAPP, 0}).then([&] { pose = fld_player().anim_frame; }).frames(5);
    road.check([&] { return fld_player().anim_frame == pose; }).message({WM_ACTIVATEAPP, 1});
    read_page(road, "wood-after-movie").check([] {
        return !movie_is_open() && fld_player().visible && !fld.pointer_off;
    });
    stands_at(arrive(talk(road, TO_THE_SQUARE), MAP_SQUARE), 240, 0).play();
}

TEST(Rooms, TheStarAtThePathsEndIsShownAndTakenOnce) {
    Road road(GRAPHICS_MODE_LOW);
    const auto stones_are = [](int count) {
        return [=] { return inv_item_find(sample::ITEM_STAR_STONE) == inventory_slot(sample::ITEM_STAR_STONE, count); };
    };
    const auto star_shines = [] { return fld.models[3].visible && fld.bg_group_state[sample::GROUP_STARLIGHT]; };
    const auto star_is_gone = [] { return !fld.models[3].visible && !fld.bg_group_state[sample::GROUP_STARLIGHT]; };
    const auto no_fight = [] { played_game.encounter.danger = 0; };

    read_page(read_page(talk(walk_up_to_berrit(road), TO_THE_WOOD)));
    arrive(road, MAP_WOOD).check(star_shines).hold(Up | Right, 12);
    talk(road, DOWN_THE_PATH).until([] { return fld_view.scroll.x == -160; });
    talk_is_over(read_page(road, "wood-star")).check([] { return fld_view.scroll.x == 160; });

    road.hold(Down, 5);
    road.steer([=] { return no_fight(), Right | Cancel; }, [] { return fld_player_place().x >= 600; });
    read_page(road.hold(Up, 14).hold(Right, 16).press(Confirm), "wood-star-taken");
    talk_is_over(road).check(stones_are(3));
    arrive(win_by_blows(request_fight(road, 4)), MAP_WOOD).press(Confirm).frames(20);
    road.check(star_is_gone).check([] { return !msgwin_any_open(); });
    quit(save_from_the_menu(road, MAP_WOOD, "wood-star-gone")).play();

    continue_from_the_title(road, MAP_WOOD).press(Confirm).frames(20);
    road.check(star_is_gone).check([] { return !msgwin_any_open(); }).check(stones_are(3)).play();
}

TEST(Rooms, TheWalkToTheFirstBattleAndBack) {
    Road road(GRAPHICS_MODE_LOW);
    auto requested = [](ModeRequest request) { return [=] { return app_mode_request == request; }; };
    arrive(skip_to_new_game(road), MAP_SQUARE);
    road.hold(Right, 74).check(requested(REQ_NONE)).hold(Right, 1).check(requested(REQ_MAP_JUMP));
    stands_at(arrive(road, MAP_WOOD), -540, 0).picture("wood-arrival");
    road.hold(Right, 303).check(requested(REQ_NONE)).hold(Right, 1).check(requested(REQ_BATTLE));
    stands_at(arrive(win_by_blows(road), MAP_WOOD), 676, 0).picture("wood-after-battle");
    road.check([] { return btl_battle_id == 4 && played_game.encounter.danger == 0; });
    stands_at(arrive(road.hold_until(Left | Cancel, requested(REQ_MAP_JUMP)), MAP_SQUARE), 240, 0);
    road.check([] { return save_var(VAR_BATTLES_ENTERED) == 1; }).play();
}

TEST(Rooms, TheWorldMapLeadsBackAndAGameOverToTheTitle) {
    using sample::Script;
    constexpr sample::Operand VISITS = sample::saved(2, 0x20);
    constexpr int WORLD_MAP_LOCATION = 1, GAME_OVER = 0xFF;
    Script script = Script().inc_u8_sat(VISITS).if_u8(
        VISITS, sample::EQUALS, 1, Script().map_change(WORLD_MAP_LOCATION, 0, 0, 0, 0), Script().raw({GAME_OVER}));
    Road road(GRAPHICS_MODE_LOW);
    road.put_file("data/field/flevel.lgp",
                  field_archive({{MAP_SQUARE, encode_field(bare_room({.entities = {{.base = script}}}))}}));
    until_in_play(skip_to_new_game(road).log("Field Quit"));
    head_for(road, {200, 152}, [] { return !in_play(); });
    road.log("Field Start").check([] { return app_current_mode == MAIN_MODE_WORLD_MAP; });
    road.log("Field Quit").press_until(Confirm, [] { return app_next_mode == MAIN_MODE_OPENING_CREDITS; });
    road.to_title().play();
}

}  // namespace
