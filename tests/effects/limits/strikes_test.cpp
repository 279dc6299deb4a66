// The limits that move actors about, under circumstances that the gallery doesn't set up.
#include <gtest/gtest.h>

#include "effects/kit/actors.h"
#include "effects/programs.h"
#include "engine/random.h"
#include "tests/effects/gallery/studio.h"
#include "tests/effects/printing.h"

namespace {

constexpr int ATTACKER = 1, FOE = 4, STACKED_FOE = 5, FLIER = 6, FLYING_HEIGHT = -900;

Shot undrawn(int kind, int id, RowMask targets) {
    return {.cast = {targets, ATTACKER, kind, id}, .drawing = Drawing::Off};
}

TEST(StrikeRuns, PostOneHitForEachEntryThatThereIsAndRunToTheirEnds) {
    const struct {
        int id, strikes, least_runs;
    } limits[] = {{32, 6, 240}, {33, 8, 80}, {34, 18, 170}, {38, 10, 81}, {40, 5, 136}, {52, 10, 130}, {54, 15, 170}};
    Studio studio;
    for (const auto [id, strikes, least_runs] : limits) {
        for (int rounds : {0, 1, 7}) {
            SCOPED_TRACE(testing::Message() << "limit " << id << ", " << 3 * rounds << " entries");
            const Xyz home = eff_position(ATTACKER);
            const Outcome outcome = studio.cast(undrawn(COMMAND_LIMIT, id, THREE_FOES), {.results = rounds});
            int listed = 0;
            for (const auto& [frame, event] : outcome.hits) {
                if (event.kind != EFF_EVENT_HIT_LISTED) continue;
                EXPECT_EQ(event.index, listed);
                EXPECT_EQ(event.row, FOE + listed++ % 3);
            }
            EXPECT_EQ(listed, std::min(strikes, 3 * rounds));
            EXPECT_GE(outcome.runs, least_runs);
            EXPECT_TRUE(rounds > 0 || eff_position(ATTACKER) == home);
            studio.reset();
        }
    }
}

TEST(StrikeRuns, TheAttackerStandsClearOfEachVictimAndLooksAtIt) {
    const struct { int id, gap; } limits[] = {{32, 3500}, {33, 1500}, {52, 1500}, {54, 1500}};
    Studio studio;
    for (const auto [id, gap] : limits) {
        size_t seen = 0;
        studio.on_queued = [&, id = id, gap = gap] {
            for (; seen < studio.outcome.hits.size(); seen++) {
                const int victim = studio.outcome.hits[seen].event.row;
                const Xyz looked_at = eff_position(ATTACKER) + eff_ahead(ATTACKER, eff_size(victim) + gap);
                EXPECT_LT(eff_length(looked_at - eff_position(victim)), 10) << "limit " << id << ", strike " << seen;
            }
        };
        studio.cast(undrawn(COMMAND_LIMIT, id, THREE_FOES), {.results = 2});
        EXPECT_EQ(seen, 6);
        studio.reset();
    }
}

void stack_and_fly(const Cast&) {
    btl_actor(STACKED_FOE).position = btl_actor(STACKED_FOE).home = btl_actor(FOE).home;
    btl_actor(FLIER).position.y = btl_actor(FLIER).home.y = FLYING_HEIGHT;
}

TEST(SevenStrikes, CarryThoseOnTheTargetsSpotAlongAndPutAllBack) {
    Studio studio;
    for (int stage : {3, 5, 6}) {
        for (int target : {FOE, FLIER}) {
            SCOPED_TRACE(testing::Message() << "stage " << stage << ", row " << target);
            int highest = 0;
            studio.on_queued = [&] {
                highest = std::min(highest, eff_position(target).y - btl_actor(target).home.y);
                EXPECT_TRUE(studio.now < 0 || eff_position(STACKED_FOE) == eff_position(FOE));
            };
            const Outcome outcome =
                studio.cast({.cast = {row_bit(target), ATTACKER, KIND_LIMIT_STAGE, stage}}, {.prepare = stack_and_fly});
            studio.on_queued = nullptr;
            EXPECT_EQ(outcome.hits.size(), 1);
            EXPECT_LT(highest, stage == 3 && target == FLIER ? 1 : -400);
            for (int row : {FOE, STACKED_FOE, FLIER}) {
                const BattleActor& actor = btl_actor(row);
                EXPECT_EQ(Xyz(actor.position), Xyz(actor.home));
                EXPECT_EQ(Xyz(actor.rotation), Xyz(0, actor.home_facing, 0));
                EXPECT_FALSE(actor.flags.no_shadow || actor.animation.frozen);
            }
            studio.reset();
        }
    }
}

TEST(SevenStrikes, TheFourthHoldsItsTargetByTheHeadHoweverThatIsTurned) {
    Studio studio;
    studio.on_queued = [&] {
        if (studio.now < 3 || studio.now > 46) return;
        EXPECT_TRUE(near(eff_top_point(LONE_FOE), eff_part_point(ATTACKER, 32), 350)) << "frame " << studio.now;
    };
    studio.cast({.cast = {row_bit(LONE_FOE), ATTACKER, KIND_LIMIT_STAGE, 3}});
}

TEST(SevenStrikes, ATargetThatBeginsToFadeWhileItIsHeldGoesOnFading) {
    Studio studio;
    studio.on_queued = [&] { btl_actor(FOE).flags.blended |= studio.now == 44; };
    studio.cast(undrawn(KIND_LIMIT_STAGE, 3, row_bit(FOE)));
    EXPECT_TRUE(btl_actor(FOE).flags.blended);
}

TEST(SevenStrikes, TheLastHitsWhenItsTargetLandsWhateverTheThrow) {
    static uint32_t seed;
    Studio studio;
    for (seed = 0; seed < 20; seed++) {
        const Outcome outcome =
            studio.cast(undrawn(KIND_LIMIT_STAGE, 6, THREE_FOES), {.prepare = [](const Cast&) { eng_srand(seed); }});
        ASSERT_EQ(outcome.hits.size(), 1);
        EXPECT_GE(outcome.hits[0].frame, 89 + 20);
        EXPECT_LE(outcome.hits[0].frame, 89 + 26);
        studio.reset();
    }
}

TEST(HeavingGround, CarriesAllButHitsOnlyItsTargetsAndLetsFliersGoWhenItShatters) {
    Studio studio;
    std::map<int, Xyz> at_the_peak;
    studio.on_queued = [&] {
        for (int row : RowsOf{studio.now == 86 ? ALL_ROWS : 0u}) at_the_peak[row] = eff_position(row);
    };
    const auto fly = [](const Cast&) { btl_actor(FLIER).position = Xyz(6000, FLYING_HEIGHT, -1700); };
    const Outcome outcome = studio.cast(undrawn(COMMAND_LIMIT, 51, row_bit(FOE) | row_bit(FLIER)), {.prepare = fly});

    EXPECT_LT(at_the_peak[LONE_FOE].y, -1500);
    EXPECT_EQ(at_the_peak[FLIER].y, 0);
    EXPECT_EQ(eff_position(LONE_FOE).y, 0);
    EXPECT_EQ(eff_position(FLIER).y, FLYING_HEIGHT);
    ASSERT_EQ(outcome.hits.size(), 2);
    EXPECT_EQ(outcome.hits[0], Posted(87, {EFF_EVENT_HIT, FLIER}));
    EXPECT_GE(outcome.hits[1].frame, 87 + 8);
}

}  // namespace
