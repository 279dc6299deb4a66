// The whole game in one process. Whatever a module leaves behind shows in the square, or in the second round.
#include <malloc.h>

#include "battle/rules/actors.h"
#include "minigames/coaster/state.h"
#include "sample/content/battle/battles.h"
#include "sample/content/rooms/square_ways.h"
#include "sample/content/rooms/yard.h"
#include "sample/content/sound/songs.h"
#include "sound/channels.h"
#include "sound/sound.h"
#include "state/played_game.h"
#include "tests/minigames/condor/commander.h"
#include "tests/minigames/submarine/pilot.h"
#include "tests/road/fair_steps.h"
#include "tests/road/fight_steps.h"
#include "tests/road/menu_steps.h"
#include "tests/road/world_steps.h"
#include "tests/road/yard_steps.h"

namespace {

using sample::FairGame;

// As an exit does. Other tests walk the ways between the rooms.
Road& go_to(Road& road, sample::Place place) {
    road.then([=] {
        fld_request_raise(REQ_MAP_JUMP, place.map);
        played_game.place = {int16_t(place.x), int16_t(place.y), int16_t(place.triangle), uint8_t(place.direction)};
    });
    return arrive(road.frames(2), place.map);
}

Road& until_free_again(Road& road) {
    road.until([] { return app_next_mode == MAIN_MODE_FIELD; }).until([] { return fld.control_lock; });
    return road.press_until(Confirm, [] { return !fld.control_lock; });
}

void fight_in_the_square(Road& road) {
    arrive(fight_on_by_blows(request_fight(road, sample::BATTLE_WOOD).mode(MAIN_MODE_BATTLE)), sample::MAP_SQUARE);
}

void open_the_menus(Road& road) {
    const auto back_out = [&] {
        arrive(road.press_until(Cancel, [] { return app_next_mode == MAIN_MODE_FIELD; }), sample::MAP_SQUARE);
    };
    until_screen_open(choose_command(until_main_screen(road.press(Menu)), MENU_COMMAND_STATUS).press(Confirm));
    back_out();
    road.then([] { fld_request_raise(REQ_SHOP, 0); })
        .until([] { return menu_running; })
        .frames(30)
        .press(Confirm)
        .frames(10);
    back_out();
}

void call_a_summon(Road& road) {
    constexpr int CORVINS_ROW = 1, THREE_HORNS = 8, ONE_STRAW_MAN = 1;
    go_to(road, sample::yard_arrival()).hold(Down | Cancel, 8);
    talk_is_over(read_page(ask_nessa(road, {NESSA_COMPANY, CORVIN_AND_PELL})));
    ask_nessa(road, {NESSA_BOUT, BOUTS_STRAW, ONE_STRAW_MAN}).mode(MAIN_MODE_BATTLE);
    take_target(take_entry(take_command(road, CORVINS_ROW, COMMAND_SUMMON), BMWIN_SUMMON, THREE_HORNS));
    road.until([] { return btl_record(FIRST_ENEMY_ROW).hp < btl_record(FIRST_ENEMY_ROW).max_hp; });
    talk_is_over(arrive(run_away(road), sample::MAP_YARD));
}

void walk_on_the_island(Road& road) {
    go_to(road, sample::square_arrival(sample::Way::World)).hold_until(Left, [] {
        return app_next_mode == MAIN_MODE_WORLD_MAP;
    });
    go(until_in_play(road), {{196, 152}});
    arrive(head_for(road, {200, 152}, [] { return app_next_mode == MAIN_MODE_FIELD; }), sample::MAP_SQUARE);
}

// The first answer to each of an attendant's questions starts the game.
Road& enter(Road& road, FairGame game) {
    return go_to(road, sample::before_booth(game))
        .press_until(Confirm, [] { return app_next_mode != MAIN_MODE_FIELD; })
        .frames(30);
}

void watch_a_race(Road& road) {
    until_free_again(enter(road, FairGame::Race).press_until(Pause, [] { return app_next_mode != MAIN_MODE_ZANDREL; }));
}

void hold_the_pass(Road& road) {
    const auto one_defender = [] { return commander_buttons(condor, {{1, {200, 628}}}); };
    enter(road, FairGame::Condor).steer(one_defender, [] { return !condor.visit.preparing; }).frames(200);
    until_free_again(road.then([] { condor.outcome = CondorOutcome::Victory; }));
}

void dive(Road& road) {
    enter(road, FairGame::Submarine).steer([] { return pilot_buttons(submarine); }, [] { return submarine.is_over(); });
    until_free_again(road);
}

void ride_the_coaster(Road& road) {
    until_free_again(enter(road, FairGame::Coaster).hold(Confirm, 200).then([] { coaster.finished = true; }));
}

struct Trip {
    const char* name;
    void (*make)(Road&);
    bool leaves_the_square;
};
constexpr Trip TRIPS[] = {
    {"fight", fight_in_the_square, false},
    {"menus", open_the_menus, false},
    {"summon", call_a_summon, true},
    {"island", walk_on_the_island, true},
    {"race", watch_a_race, true},
    {"pass", hold_the_pass, true},
    {"submarine", dive, true},
    {"coaster", ride_the_coaster, true},
};

// The sanitizers keep a heap of their own, and look for leaks themselves.
size_t bytes_in_use() { return mallinfo2().uordblks + mallinfo2().hblkhd; }

TEST(WholeGame, EveryModuleTwiceLeavesTheSquareAndTheMemoryAsTheyWere) {
    // The rasteriser's lists double to hold the busiest frame so far, and the second race isn't the first one again.
    constexpr size_t SLACK = 32 << 10;
    const sample::Place bench = sample::square_arrival(sample::Way::Wood);
    Road road(GRAPHICS_MODE_LOW);
    Picture first;
    int song = 0;
    size_t after_round[2] = {};

    read_page(arrive(skip_to_new_game(road), sample::MAP_SQUARE), "", 1).patience(6000).then([&] {
        played_game.encounters_off = true;
        snd_command_listen([&](const SoundRequest& request) {
            if (request.op >= SOUND_MUSIC_PLAY && request.op <= SOUND_MUSIC_CROSSFADE) song = request.args[0];
        });
    });
    look_at_the_room(go_to(talk_is_over(road), bench), [&](const Picture& picture) { first = picture; });

    for (size_t& in_use : after_round) {
        for (const Trip& trip : TRIPS) {
            trip.make(road);
            if (trip.leaves_the_square) go_to(road, bench);
            look_at_the_room(road, [&](const Picture& picture) {
                SCOPED_TRACE(trip.name);
                if (picture.pixels != first.pixels)
                    save_picture(std::string("whole-game-after-") + trip.name, picture.width, picture.height,
                                 picture.pixels);
                EXPECT_TRUE(picture.pixels == first.pixels);
                EXPECT_EQ(song, sample::SONG_FIELD);
                for (int channel = 1; channel <= SOUND_CHANNELS; channel++)
                    EXPECT_EQ(snd_channel(channel)->volume.current, SOUND_VOLUME_FULL);
            });
        }
        road.then([&] { in_use = bytes_in_use(); });
    }
    road.then([&] { EXPECT_LE(after_round[1], after_round[0] + SLACK); }).play();
}

}  // namespace
