/*
 * Steps the falling streaks and checks how many there are, where they fall and what is drawn. A
 * bit in a field variable switches them, and a level that changes slowly decides how many drops
 * are active. Each drop falls for seven steps around the player's place and then starts again
 * elsewhere. Drawing goes through the cast's screen, whose pixels are counted.
 */
#include "field/picture/streaks.h"

#include <gtest/gtest.h>

#include "field/picture/camera.h"
#include "field/script/scroll.h"
#include "field/script/variables.h"
#include "tests/field/cast.h"

namespace {

// The switch is the top bit alone. Off is written as 0x7F, so that the other bits are seen not to
// matter.
void set_switch(bool on) { fld_var_set8(15, 131, on ? 0x80 : 0x7F); }

void step(int frames) {
    for (int frame = 0; frame < frames; frame++) fld_streaks_step();
}

int active_drops() { return std::ranges::count(fld_streaks, true, &StreakDrop::active); }

TEST(Streaks, ComeAndGoSlowly) {
    FieldCast cast;
    set_switch(true);
    // The steps add up, and each fourth one brings a drop: 251 / 4 gives 62 and 252 / 4 gives 63.
    // After 352 steps there are still 63, the most there can be.
    for (auto [frames, drops] : {std::pair{3, 0}, {1, 1}, {247, 62}, {1, 63}, {100, 63}}) {
        step(frames);
        EXPECT_EQ(active_drops(), drops);
    }
    set_switch(false);
    step(128);
    EXPECT_NEAR(active_drops(), 32, 1);
    // The 7 extra steps let the last drops finish the fall they have begun.
    step(127 + 7);
    EXPECT_EQ(active_drops(), 0);
}

TEST(Streaks, FallAroundThePlayer) {
    FieldCast cast;
    set_switch(true);
    // Skips the slow rise, so that drop 8 falls from the very first step.
    fld_streak_level_reset();
    fld.player_model = 1;
    fld_player().position = {1000 << 12, 2000 << 12, 50 << 12};

    const StreakDrop& drop = fld_streaks[8];
    auto expected = [](int index, int z) {
        // A table value of 128 lies right on the player, since 128 * 12 = 1536. The y coordinate
        // takes its value at three times the index, so that it does not simply repeat x.
        return fld_point16(
            {1000 + FIELD_RANDOM_TABLE[index] * 12 - 1536, 2000 + FIELD_RANDOM_TABLE[3 * index] * 12 - 1536, 50 + z});
    };
    step(1);
    EXPECT_EQ(drop.lower, expected(33, 128));
    EXPECT_EQ(drop.upper, expected(33, 384));
    step(6);
    // Six steps of 128 down from 128. The step after that begins a new fall at the next table
    // index.
    EXPECT_EQ(drop.lower, expected(33, -640));
    step(1);
    EXPECT_EQ(drop.lower, expected(34, 128));
}

TEST(Streaks, AreDrawnOnceBetweenTheirEnds) {
    FieldCast cast;
    ASSERT_TRUE(cast.load(0));
    fld_view.bg_offset = {30, -10};
    fld_streaks[5] = {.upper = {0, 0, 256}, .lower = {0, 0, 0}, .active = true};
    auto lit_pixels = [&] {
        cast.frame();
        return std::ranges::count_if(cast.screen.picture().pixels, [](uint16_t pixel) { return pixel != 0; });
    };

    fld_streaks_draw();
    ScreenPoint upper = fld_screen_point({0, 0, 256}), lower = fld_screen_point({0, 0, 0});
    EXPECT_NEAR(lit_pixels(), lower.y - upper.y, 1);
    EXPECT_NEAR(cast.screen.picture().at(upper.x, upper.y + 5) >> 11, 4, 1);  // half of 64
    // The picture before used up what was drawn, so a second frame without a new draw call is
    // black.
    EXPECT_EQ(lit_pixels(), 0);
}

}  // namespace
