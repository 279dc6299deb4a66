// The zandrel race, from the fairground and back.
#include "sample/content/minigames/zandrel.h"

#include "party/party.h"
#include "sound/channels.h"
#include "sound/sound.h"
#include "tests/road/fair_steps.h"
#include "tests/road/world_steps.h"

namespace {

enum { BET, RIDE };
constexpr int SHORT_COURSE = 1, FASTEST_CLASS = 3, ITS_TICKET = 500, ITS_PURSE = 3000;
constexpr int GOLD_PLUME = 8;
constexpr size_t PLACE_BYTE = 0x19, PRIZE_BYTE = 0x1C;

int race_byte(size_t index) { return save_var_bytes(VAR_ZANDREL)[index]; }
bool racing() { return app_next_mode == MAIN_MODE_ZANDREL; }

Road& enter(Road& road, int offer, int pages) {
    talk(road, offer);
    while (pages-- > 0) read_page(road);
    reply(road, SHORT_COURSE).until([] { return MessageWindows[0].state != MESSAGE_ENDED; });
    return reply(road, FASTEST_CLASS).until(racing).frames(30);
}

// P starts the race, skips its end, and leaves the results.
Road& see_it_through(Road& road) {
    return road.patience(4000).press_until(Pause, [] { return !racing(); });
}

Road& hear_a_page(Road& road, const std::string& picture) { return read_page(road.log("Field Start"), picture); }

Road& hear_the_rest(Road& road) {
    return road.press_until(Confirm, [] { return fld.control_lock == 0; });
}

TEST(Zandrel, ABetAndARideLeaveTheFieldAsItWas) {
    Road road(GRAPHICS_MODE_LOW);
    Picture before;
    uint32_t money = 0;
    const GameText name = text_from_ascii(" Molly");

    stand_before_the_booth(walk_to_the_booth(walk_to_the_fair(road), sample::FairGame::Race), sample::FairGame::Race);
    look_at_the_room(road, [&](const Picture& picture) { before = picture; });
    road.then([&] {
        party_money_add(ITS_TICKET), money = party_money_get();
        std::ranges::copy(name, save_var_bytes(VAR_ZANDREL_NAME).begin());
    });
    enter(road, BET, 3).press(Right).press(Confirm).frames(20).picture("zandrel-bet");
    see_it_through(road).then([] { save_var_bytes(VAR_ZANDREL)[PRIZE_BYTE] = GOLD_PLUME; });
    hear_the_rest(hear_a_page(road, "zandrel-bet-result"));
    road.then([&] {
        EXPECT_EQ(party_money_get(), money - ITS_TICKET + ITS_PURSE);
        money = party_money_get();
    });

    enter(road, RIDE, 3)
        .press(Pause)
        .frames(200)
        .press(Assist)
        .hold(Right | Confirm, 40)
        .picture("zandrel-ride")
        .press(Assist);
    see_it_through(road).then([] {
        save_var_bytes(VAR_ZANDREL)[PLACE_BYTE] = 0;
        save_var_bytes(VAR_ZANDREL)[PRIZE_BYTE] = GOLD_PLUME;
    });
    hear_the_rest(read_page(hear_a_page(road, "zandrel-ride-result"), "zandrel-ride-prize")).then([&] {
        EXPECT_EQ(party_money_get(), money + ITS_PURSE);
        EXPECT_TRUE(std::ranges::equal(save_var_bytes(VAR_ZANDREL_NAME), name));
        for (int channel = 1; channel <= SOUND_CHANNELS; channel++)
            EXPECT_EQ(snd_channel(channel)->volume.current, SOUND_VOLUME_FULL);
    });
    look_at_the_room(road, [&](const Picture& picture) { EXPECT_TRUE(picture.pixels == before.pixels); }).play();
}

TEST(Zandrel, ThePlayersBirdHasTheColourThatItsFeedOnTheIslandGaveIt) {
    constexpr int SOOT_CAKE = 4, BLACK = 3;
    constexpr size_t KIND_BYTE = 0x11;
    Road road(GRAPHICS_MODE_LOW);
    ask_sign(set_out(road, island::CHAPTER_WINGS), island::BIRD_SIGN, SOOT_CAKE);
    road.press_until(Confirm, [] { return !window_is_open() && in_play(); });
    head_for(road, island::VILLAGE_ARRIVAL, [] { return wm_flat_length(way_to(island::VILLAGE_ARRIVAL)) < 260; });
    road.hold_until(Right, [] { return fld_current_map_id == sample::MAP_SQUARE; });
    arrive(road, sample::MAP_SQUARE).hold_until(Right | Cancel, [] { return fld_player_place().x > 130; });
    road.hold_until(Down | Cancel, [] { return fld_current_map_id == sample::MAP_FAIR; });
    walk_to_the_booth(arrive(road, sample::MAP_FAIR), sample::FairGame::Race);
    enter(road, RIDE, 3).check([] { return race_byte(KIND_BYTE) == BLACK; }).play();
}

TEST(Zandrel, WithoutCourseOrBirdsThePlayerIsLast) {
    sample::Game game;
    sample::add_zandrel_race(game);
    for (const char* lost : {"zandrel.wat", "CD.hrc", "DX.a"}) {
        Road road(GRAPHICS_MODE_LOW);
        std::vector<sample::ArchiveMember> members = game.archives[sample::ZANDREL_ARCHIVE];
        std::erase_if(members, [lost](const sample::ArchiveMember& member) { return member.path == lost; });
        road.put_file(sample::ZANDREL_ARCHIVE, sample::encode_lgp(members));
        arrive(skip_to_new_game(road), sample::MAP_SQUARE).then([] {
            save_var_bytes(VAR_ZANDREL)[PRIZE_BYTE] = 77;
            app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_ZANDREL, *eng_context_get());
        });
        road.patience(20).log(std::string(lost) + " is missing or damaged").log("Field Start");
        road.check([] { return race_byte(PLACE_BYTE) == 5 && race_byte(PRIZE_BYTE) == 77; }).play();
    }
}

}  // namespace
