// The sample's summons give the results that their shows are made for.
#include <gtest/gtest.h>

#include <set>

#include "sample/content/battle/battles.h"
#include "sample/content/kernel/kernel.h"
#include "state/save_vars.h"
#include "tests/battle/driver/driver.h"

namespace {

constexpr int DRY = FIRST_ENEMY_ROW, KILN = DRY + 1, WET = DRY + 2;  // the wet one can't be felled

struct SampleSummons : testing::Test {
    BattleDriver driver;

    // What is shown when Wick calls that summon against the three straw men until so many shows have been seen.
    std::vector<Shown> shows_of(int summon, size_t count = 1, uint32_t seed = 1) {
        EXPECT_TRUE(load_sample_new_game());
        save_record.party = {sample::WICK, NO_CHARACTER, NO_CHARACTER};
        driver.shown.clear();
        driver.choose = [=](int) { return Turn{{COMMAND_SUMMON, summon, ENEMY_SIDE}}; };
        driver.begin(sample::BATTLE_STRAW_MEN, 0, seed);
        std::vector<Shown> shows;
        EXPECT_TRUE(driver.run_until([&] {
            for (const Shown& shown : std::exchange(driver.shown, {}))
                if (shown.entry.kind != RESULT_MESSAGE && shown.entry.command == COMMAND_SUMMON) shows.push_back(shown);
            return shows.size() >= count;
        }));
        driver.end();
        return shows;
    }
};

RowMask rows_with(uint16_t flags, const Shown& shown) {
    RowMask rows = 0;
    for (const EffectEntry& entry : shown.targets)
        if (entry.flags & flags) rows |= row_bit(entry.target);
    return rows;
}

TEST_F(SampleSummons, TheRunningBirdIsSometimesTheFallingOne) {
    std::set<int> programs;
    for (uint32_t seed = 1; seed <= 40 && programs.size() < 2; seed++)
        programs.insert(shows_of(0, 1, seed).at(0).entry.action_id);
    EXPECT_EQ(programs, std::set({0, 16}));
}

TEST_F(SampleSummons, SwordAndWhirlwindFellJustThoseWhomTheyHit) {
    for (int summon : {5, 13}) {
        const Shown shown = shows_of(summon).at(0);
        EXPECT_EQ(shown.entry.action_id, summon);
        EXPECT_EQ(rows_with(EFFECT_HIT, shown), row_bit(DRY) | row_bit(KILN)) << summon;
        EXPECT_EQ(rows_with(EFFECT_FELLED, shown), row_bit(DRY) | row_bit(KILN)) << summon;
    }
}

TEST_F(SampleSummons, TheSpearComesWhenTheSwordHitsNobody) {
    const Shown second = shows_of(5, 2).at(1);
    EXPECT_EQ(second.entry.action_id, 17);
    EXPECT_EQ(rows_with(EFFECT_HIT, second), row_bit(WET));
}

TEST_F(SampleSummons, TheThirteenStrikeEachTargetThirteenTimes) {
    const Shown shown = shows_of(15).at(0);
    for (int row : {DRY, KILN, WET}) EXPECT_EQ(std::ranges::count(shown.targets, row, &EffectEntry::target), 13);
}

}  // namespace
