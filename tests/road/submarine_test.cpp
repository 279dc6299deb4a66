// The submarine, from the fairground and back.
#include "sample/content/minigames/submarine.h"

#include "minigames/submarine/sounds.h"
#include "sound/channels.h"
#include "sound/effect_bank.h"
#include "sound/sound.h"
#include "state/save_vars.h"
#include "tests/minigames/submarine/pilot.h"
#include "tests/road/fair_steps.h"

namespace {

constexpr int DIVE = 0, HOW_TO_STEER = 1;
constexpr uint8_t KEY_MINUS = 12, KEY_EQUALS = 13, KEY_F2 = 60;

auto alarm_sounds(bool expected) {
    return [=] { return snd_ds_is_playing(snd_effect_buffer(SUB_SOUND_ALARM)) == expected; };
}

Road& dive(Road& road, int mission) {
    const int row = (mission + 5) % 6;  // the first comes last
    reply(read_page(talk(road, DIVE), "submarine-hint"), row, "submarine-missions");
    return read_page(road, "submarine-order").log("Submarine Mini Game BEGIN").frames(1);
}

Road& hear_the_result(Road& road, uint8_t mission, uint8_t result, const std::string& picture) {
    talk_is_over(read_page(road.log("Submarine Mini Game END").log("Field Start"), picture));
    return road.check([=] { return save_var(VAR_SUBMARINE) == std::array<uint8_t, 3>{mission, result, 0}; });
}

TEST(Submarine, AMissionIsWonAndOneGivenUp) {
    Road road(GRAPHICS_MODE_LOW);
    Picture before;
    uint32_t money = 0;

    walk_to_the_booth(walk_to_the_fair(road), sample::FairGame::Submarine);
    talk(road, HOW_TO_STEER);
    for (int page = 0; page < 5; page++) read_page(road, "submarine-keys" + std::to_string(page));
    stand_before_the_booth(talk_is_over(road), sample::FairGame::Submarine).then([&] { money = save_record.money; });
    look_at_the_room(road, [&](const Picture& picture) { before = picture; });

    dive(road, 0).steer([] { return pilot_buttons(submarine); }, [] { return submarine.is_over(); });
    road.then([] { EXPECT_NEAR(submarine.instruments.steps, submarine.clock.seconds() * 30, 32); });
    hear_the_result(road.check(alarm_sounds(false)), 0, 1, "submarine-won").check([&] {
        return save_record.money == money + 300;
    });

    dive(road, 1).until([] { return submarine.alarm_level > 0; }).check(alarm_sounds(true));
    road.until([] { return snd_channel(SUB_CHANNEL_CRAFT)->volume.current > 40; });
    road.press(Pause).check(alarm_sounds(false)).press(Pause).check(alarm_sounds(true));
    road.key(KEY_MINUS).check([] { return submarine.camera.shrink == 0; });
    road.press(Pause).press(Assist).press(Left).press(Confirm);
    hear_the_result(road, 1, 0, "submarine-given-up").then([&] {
        EXPECT_EQ(save_record.money, money + 300);
        snd_channel_play(SOUND_PAN_CENTRE, SUB_SOUND_PING, 1);
        EXPECT_TRUE(snd_ds_is_playing(snd_channel(1)->buffer.get()));
        for (int channel = 1; channel <= SOUND_CHANNELS; channel++) {
            EXPECT_EQ(snd_channel(channel)->volume.current, SOUND_VOLUME_FULL);
            EXPECT_EQ(snd_channel(channel)->pan.current, SOUND_PAN_CENTRE);
        }
    });
    look_at_the_room(road, [&](const Picture& picture) { EXPECT_TRUE(picture.pixels == before.pixels); }).play();
}

Road& start_from_the_square(Road& road) {
    return arrive(skip_to_new_game(road), sample::MAP_SQUARE).then([] {
        save_var_set(VAR_SUBMARINE, {9, 1, 1});
        app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_SUBMARINE, *eng_context_get());
    });
}

TEST(Submarine, HasKeysForTheViewAndAnOverlay) {
    Road road;
    start_from_the_square(road).log("Submarine Mini Game BEGIN").frames(2);
    road.press(Pause, 2).check([] { return submarine.alarm_level == 0; }).check(alarm_sounds(false));
    road.key(KEY_MINUS).key(KEY_MINUS).key(KEY_MINUS).key(KEY_EQUALS).key(KEY_F2);
    road.check([] { return submarine.mission == 5 && submarine.camera.shrink == 2 && submarine.debug.grid; });
    road.then([] { submarine.debug = {.frame_rate = true, .position = true, .camera = true}; }).frames(1);
    road.look([](const Picture& picture) { EXPECT_EQ(picture.at(0, 32), 0x001F); }).picture("submarine-overlay").play();
}

TEST(Submarine, AMissingFileIsNamedAndTheMissionIsLost) {
    sample::Game game;
    sample::add_submarine(game);
    for (std::string lost : {"sub.lgp", "textc.tex"}) {
        Road road(GRAPHICS_MODE_LOW);
        std::vector<sample::ArchiveMember> members = game.archives[sample::SUBMARINE_ARCHIVE];
        if (std::erase_if(members, [&](const sample::ArchiveMember& member) { return member.path == lost; })) {
            road.put_file(sample::SUBMARINE_ARCHIVE, sample::encode_lgp(members));
        } else {
            road.remove(sample::SUBMARINE_ARCHIVE);
        }
        start_from_the_square(road).patience(20).log(lost + " is missing or damaged").log("Field Start");
        road.check([] { return save_var(VAR_SUBMARINE) == std::array<uint8_t, 3>{9, 0, 0}; }).play();
    }
}

}  // namespace
