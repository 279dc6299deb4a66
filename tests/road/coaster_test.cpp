// The roller coaster, from the fairground and back.
#include "sample/content/minigames/coaster.h"

#include "minigames/coaster/state.h"
#include "party/inventory.h"
#include "sample/content/kernel/kernel.h"
#include "sound/channels.h"
#include "sound/sound.h"
#include "state/field_words.h"
#include "state/save_vars.h"
#include "tests/road/fair_steps.h"

namespace {

constexpr int RIDE = 0;

int wakeroots() { return inventory_slot_count(inv_item_find(sample::ITEM_WAKEROOT)); }

Road& board(Road& road) { return read_page(read_page(talk(road, RIDE))); }

// Measures how long the first ten blocks take.
Road& ride_a_stretch(Road& road, Ticks& took) {
    road.until([] { return coaster.data != nullptr; }).then([&] { took = -clock_ticks(); });
    return road.until([] { return coaster.block_counter >= 10; }).then([&] { took += clock_ticks(); });
}

Road& end_the_ride(Road& road, int score, const std::string& picture) {
    road.then([=] { coaster.score = score, coaster.finished = true; });
    return talk_is_over(read_page(road.log("Field Start"), picture));
}

TEST(Coaster, IsRiddenTwiceAndLeavesTheFieldAsItWas) {
    Road road(GRAPHICS_MODE_LOW);
    Ticks first = 0, second = 0;
    Picture before;
    uint32_t position = 0;

    walk_to_the_booth(walk_to_the_fair(road).picture("fair"), sample::FairGame::Coaster);
    stand_before_the_booth(road, sample::FairGame::Coaster);
    look_at_the_room(road, [&](const Picture& picture) { before = picture; });
    ride_a_stretch(board(road), first);
    road.press(Pause).then([&] { position = coaster.ride_position; }).frames(30);
    road.check([&] { return coaster.ride_position == position; }).press(Pause).frames(2);
    road.check([&] { return coaster.ride_position > position; }).hold(Confirm, 5);
    end_the_ride(road, 70000, "coaster-prize").check([] { return save_var(VAR_COASTER_RESULT) == 70000 - 65536; });
    road.check([] { return wakeroots() == 2; });

    end_the_ride(ride_a_stretch(board(road), second), 20, "coaster-braked");
    road.then([&] {
        EXPECT_NEAR(first, second, TICKS_PER_SECOND / 50);
        EXPECT_NEAR(first, 3.7 * TICKS_PER_SECOND, TICKS_PER_SECOND / 4);
        EXPECT_EQ(wakeroots(), 2);
        for (int channel = 1; channel <= SOUND_CHANNELS; channel++) {
            EXPECT_EQ(snd_channel(channel)->volume.current, SOUND_VOLUME_FULL);
            EXPECT_EQ(snd_channel(channel)->pitch.current, 0);
        }
    });
    look_at_the_room(road, [&](const Picture& picture) { EXPECT_TRUE(picture.pixels == before.pixels); });

    road.hold_until(Left | Cancel, [] { return fld_player_place().x < 10; });
    road.hold_until(Up | Cancel, [] { return fld_current_map_id == sample::MAP_SQUARE; });
    arrive(road, sample::MAP_SQUARE).play();
}

TEST(Coaster, AMissingFileIsNamedAndTheGameIsLost) {
    sample::Game game;
    sample::add_coaster(game);
    for (std::string lost : {"coaster.lgp", "xbinadr.bin", "xbin.bin", "beam2.tex"}) {
        Road road(GRAPHICS_MODE_LOW);
        std::vector<sample::ArchiveMember> members = game.archives[sample::COASTER_ARCHIVE];
        if (std::erase_if(members, [&](const sample::ArchiveMember& member) { return member.path == lost; })) {
            road.put_file(sample::COASTER_ARCHIVE, sample::encode_lgp(members));
        } else {
            road.remove(sample::COASTER_ARCHIVE);
        }
        arrive(skip_to_new_game(road), sample::MAP_SQUARE).then([] {
            save_var_set(VAR_COASTER_RESULT, 99);
            app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_COASTER, *eng_context_get());
        });
        road.patience(20).log(lost + " is missing or damaged").log("Field Start");
        road.check([] { return save_var(VAR_COASTER_RESULT) == 0 && app_current_mode == MAIN_MODE_COASTER; }).play();
    }
}

}  // namespace
