// What the shows that move the ground do to those who stand on it.
#include <gtest/gtest.h>

#include "arena/action.h"
#include "arena/camera/view.h"
#include "effects/kit/actors.h"
#include "tests/effects/gallery/studio.h"
#include "tests/support/log.h"

namespace {

constexpr int LIGHTNING_ROCK = 3, TIPPING_SLAB = 4, LIFTED_FLOOR = 11, WHIRLWIND = 13;

// A cast, with where everybody was after each of its frames.
struct Film {
    Film(int summon, RowMask targets, const GalleryRow& row = {}) {
        studio.on_queued = [this] {
            for (int n = 0; n < BATTLE_ROWS; n++) places[studio.now][n] = eff_position(n);
            rolls[studio.now] = std::abs(btl_camera_angles.z);
        };
        outcome = studio.cast({.cast = {targets, 1, COMMAND_SUMMON, summon}, .drawing = Drawing::Off}, row);
    }

    Xyz moved(int row, int frame) const { return places.at(frame)[row] - places.at(0)[row]; }

    Studio studio;
    std::map<int, std::array<Xyz, BATTLE_ROWS>> places;
    std::map<int, int> rolls;
    Outcome outcome;
};

TEST(MovedGround, TheBeamsJoltTheirTargetsUntilTheHit) {
    const Film film(LIGHTNING_ROCK, row_bit(LONE_FOE));
    for (auto [frame, aside] : {std::pair(208, 0), {209, -50}, {210, 0}, {237, -50}, {239, 0}, {240, 0}})
        EXPECT_EQ(film.moved(LONE_FOE, frame), Xyz(aside, 0, 0)) << frame;
}

TEST(MovedGround, AnEnemyOnATargetsSpotRidesTheSlabButIsNotHit) {
    constexpr int ON_ITS_SPOT = 7, BYSTANDER = 4;
    const auto share_the_spot = [](const Cast&) {
        btl_actor(ON_ITS_SPOT).home = btl_actor(ON_ITS_SPOT).position = btl_actor(LONE_FOE).position;
    };
    const Film film(TIPPING_SLAB, row_bit(LONE_FOE), {.prepare = share_the_spot});
    EXPECT_NEAR(film.moved(LONE_FOE, 120).y, -533, 3);  // 2,000 from the hinge, at 176
    EXPECT_EQ(film.moved(ON_ITS_SPOT, 120), film.moved(LONE_FOE, 120));
    EXPECT_EQ(film.moved(BYSTANDER, 120), Xyz());
    EXPECT_EQ(film.moved(ON_ITS_SPOT, 164), Xyz());
    EXPECT_EQ(film.outcome.hits, (std::vector<Posted>{{184, {EFF_EVENT_HIT, LONE_FOE}}}));
}

TEST(MovedGround, TheWhirlwindHitsWhomItHasCaughtInTheSkyAndTheOthersAtItsEnd) {
    static RowMask caught;
    for (RowMask mask : {RowMask(0), RowMask(row_bit(LONE_FOE)), THREE_FOES}) {
        caught = mask;
        const Film film(WHIRLWIND, THREE_FOES, {.prepare = [](const Cast&) { btl_connected_mask = caught; }});
        ASSERT_EQ(film.outcome.hits.size(), 3u);
        for (const auto& [frame, hit] : film.outcome.hits) {
            const bool is_caught = row_in(caught, hit.row);
            EXPECT_TRUE(is_caught ? frame > 350 && frame < 375 : frame == 405) << frame;
            EXPECT_EQ(film.moved(hit.row, frame).y, is_caught ? btl_actor(hit.row).size - 20000 : 0);
            EXPECT_EQ(film.moved(hit.row, 404), Xyz());
        }
        EXPECT_EQ(film.outcome.runs >= 419, caught != THREE_FOES) << "the last shot is for those who are left";
        EXPECT_EQ(std::tuple(film.rolls.at(283), film.rolls.at(304), film.rolls.at(404)), std::tuple(0, 2048, 0));
    }
}

TEST(MovedGround, AllEnemiesRiseWithTheFloorAndFallFromTheSky) {
    constexpr int BYSTANDER = 9;
    LogCapture log;
    const Film film(LIFTED_FLOOR, row_bit(LONE_FOE));
    for (auto [frame, height] : {std::pair(24, 0), {60, -4000}, {69, 0}, {119, -10000}, {300, 0}, {519, -20000}})
        EXPECT_EQ(film.moved(BYSTANDER, frame).y, height) << frame;
    EXPECT_EQ(std::abs(film.moved(BYSTANDER, 519).x), 5000);
    EXPECT_EQ(film.moved(BYSTANDER, 559), Xyz());
    EXPECT_TRUE(log.has("[Orun] begin scan ground\n[Orun] finish scan ground\n[Orun] begin thunder\n"));
    EXPECT_TRUE(log.text().ends_with("[Orun] white-in\n[Orun] finish Orun Veskar\n"));
}

}  // namespace
