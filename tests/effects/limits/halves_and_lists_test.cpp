// What the gallery's single casts don't reach: lists of other lengths, and limits that are played as two actions.
#include <gtest/gtest.h>

#include "arena/action.h"
#include "effects/kit/actors.h"
#include "tests/effects/gallery/studio.h"

namespace {

constexpr int ATTACKER = 1;
using Frames = std::vector<int>;

Shot limit(int id, RowMask targets = THREE_FOES) {
    return {.cast = {targets, ATTACKER, COMMAND_LIMIT, id}, .drawing = Drawing::Off};
}

GalleryRow after(int first_half, void (*prepare)(const Cast&) = nullptr) {
    return {.before = {COMMAND_LIMIT, first_half}, .prepare = prepare};
}

bool is_first_half(const Cast& cast) { return cast.id < 77; }

void first_half_defeats_all(const Cast& cast) {
    if (is_first_half(cast))
        btl_ko_mask = cast.targets;
    else
        btl_target_mask = row_bit(cast.attacker);
}

TEST(LimitLists, AProgramPostsAsManyHitsAsItHasFramesAndTheListEntries) {
    Studio studio;
    for (auto [id, most] : {std::pair(4, 9), {6, 15}, {12, 19}, {13, 10}})
        for (int length : {0, 2, 25}) {
            SCOPED_TRACE(testing::Message() << "limit " << id << ", " << length << " entries");
            const Outcome outcome = studio.cast(limit(id, row_bit(LONE_FOE)), {.results = length});
            EXPECT_GT(outcome.runs, 0);
            EXPECT_EQ(std::ssize(outcome.hits), std::min(length, most));
            if (length == 0) {
                EXPECT_EQ(studio.changes(), std::vector<std::string>{});
            }
            studio.reset();
        }
}

TEST(LimitLists, TheRayHitsRowByRow) {
    Studio studio;
    std::vector<int> entries;
    for (const Posted& hit : studio.cast(limit(13), {.results = 2}).hits) entries.push_back(hit.event.index);
    EXPECT_EQ(entries, (std::vector{0, 3, 1, 4, 2, 5}));
}

TEST(LimitHalves, ASecondHalfAlonePostsItsHitsAndEnds) {
    Studio studio;
    for (auto [id, frame] : {std::pair(77, 0), {78, 0}, {79, 9}}) {
        const Outcome outcome = studio.cast(limit(id));
        EXPECT_EQ(outcome.hit_frames(), Frames(3, frame)) << id;
        EXPECT_EQ(studio.changes(), std::vector<std::string>{}) << id;
    }
}

TEST(LimitHalves, AfterATotalDefeatNobodyIsHitAndTheShowIsCutShort) {
    struct Case {
        int first, second, runs;
        bool stay_up;
    };
    Studio studio;
    for (const Case& test : {Case{2, 79, 1, false}, {5, 77, 6, true}, {69, 78, 53, false}}) {
        SCOPED_TRACE(test.first);
        const Outcome outcome = studio.cast(limit(test.second), after(test.first, first_half_defeats_all));
        EXPECT_EQ(outcome.hit_frames(), Frames{});
        EXPECT_EQ(outcome.runs, test.runs);
        EXPECT_EQ(eff_position(LONE_FOE).y < -5000, test.stay_up);
        EXPECT_EQ(studio.changes(test.stay_up ? CHANGES_ACTORS : 0), std::vector<std::string>{});
        studio.reset();
    }
}

// The studio lets 60 frames pass after a cast.
TEST(LimitHalves, TheWhirlwindWaitsForALateSecondHalf) {
    Studio studio;
    studio.cast(limit(5));
    EXPECT_LT(eff_position(LONE_FOE).y, -2000);
    EXPECT_EQ(studio.cast(limit(77)).hit_frames(), Frames(3, 14));
    EXPECT_EQ(studio.changes(), std::vector<std::string>{});
}

TEST(LimitHalves, TheReliefRunsOnPastALateSecondHalf) {
    Studio studio;
    studio.cast(limit(69));
    const Outcome late = studio.cast(limit(78));
    EXPECT_EQ(late.hit_frames(), Frames(3, 0));
    EXPECT_EQ(std::ranges::count(late.sounds, 338, &Heard::sound), 1) << "it still breaks up";
}

TEST(LimitHalves, AFirstHalfIsWoundUpByAnotherProgram) {
    Studio studio;
    for (int first : {2, 5, 69}) {
        const int takes_the_screen_too = 20;
        const Outcome outcome = studio.cast(limit(takes_the_screen_too), after(first));
        EXPECT_EQ(outcome.hit_frames(), Frames(3, 150)) << first;
        EXPECT_EQ(studio.changes(), std::vector<std::string>{}) << first;
    }
}

TEST(LimitHalves, AFlierOverADefeatedTargetGoesUpWithItAndComesDownAlone) {
    constexpr int BELOW = 4, FLIER = 5;
    BattlefieldSetup setup = studio_setup();
    setup.foes = {{0, 0, -1700}, {0, 0, -1700, -900}};
    Studio studio(setup);
    const Xyz home = eff_position(FLIER);
    studio.cast(limit(5, row_bit(BELOW)), {.prepare = [](const Cast&) { btl_ko_mask = row_bit(BELOW); }});
    EXPECT_EQ(eff_position(FLIER), eff_position(BELOW));
    studio.cast(limit(77, row_bit(FLIER)));
    EXPECT_EQ(eff_position(FLIER), home);
    EXPECT_FALSE(btl_actor(FLIER).flags.no_shadow);
    EXPECT_LT(eff_position(BELOW).y, -5000);
}

TEST(LimitHalves, OnlyThoseOverTheReliefRideIt) {
    Studio studio;
    studio.cast(limit(69, row_bit(LONE_FOE)));
    EXPECT_NEAR(eff_position(LONE_FOE).y, -1850, 120);  // the top of 2259, at 3510 of 4096
    EXPECT_TRUE(btl_actor(LONE_FOE).flags.no_shadow);
    EXPECT_EQ(eff_position(0).y, 0);
}

TEST(KnockBack, OnlyTheDefeatedFlyOffAndTheyLeaveTheFieldUnhit) {
    Studio studio;
    int highest = 0;
    studio.on_queued = [&] { highest = std::min(highest, eff_position(LONE_FOE).y); };
    const Outcome outcome = studio.cast(limit(10), {.prepare = [](const Cast&) { btl_ko_mask = row_bit(LONE_FOE); }});
    ASSERT_EQ(outcome.hit_frames(), Frames(2, 15));
    EXPECT_EQ(outcome.hits[0].event.row, 4);
    EXPECT_EQ(outcome.hits[1].event.row, 6);
    EXPECT_LT(highest, -4000);
    EXPECT_FALSE(btl_actor(LONE_FOE).flags.on_field);
    EXPECT_EQ(studio.changes(), std::vector<std::string>{"actor 5's flags"});
}

}  // namespace
