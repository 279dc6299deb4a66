// Thousands of battles of the sample game. VELMORA_SOAK=10 makes them ten times as many.
#include "tests/battle/driver/soak.h"

#include <gtest/gtest.h>

#include "battle/rules/action.h"
#include "state/battle_deeds.h"
#include "tests/battle/driver/driver.h"
#include "tests/support/files.h"

namespace {

bool has_no_rule(int command) {
    return command == 0 || (command >= 14 && command <= 16) || (command >= 28 && command <= 31);
}
bool is_empty_formula(int id) { return (id >= 11 && id <= 15) || (id >= 18 && id <= 23); }

struct Soak : testing::Test {
    void SetUp() override {
        ASSERT_TRUE(load_sample_new_game());
        battles = battles_of_the_game();
        ASSERT_FALSE(battles.empty());
    }
    int battle_of(int seed) const { return battles[seed % battles.size()]; }

    std::vector<int> battles;
};

TEST_F(Soak, RandomBattlesKeepTheRules) {
    Reached reached;
    int complaints = 0;
    for (int seed = 0; seed < soak_scaled(5000) && complaints < 5; seed++) {
        SoakResult result = soak_battle(battle_of(seed), seed, reached);
        if (seed % 25 == 0 && soak_battle(battle_of(seed), seed, reached).fingerprint != result.fingerprint)
            result.complaint += " it goes differently the second time";
        EXPECT_EQ(result.complaint, "") << "seed " << seed << ", battle " << battle_of(seed);
        complaints += !result.complaint.empty();
    }
    for (int command = 0; command <= COMMAND_DIE; command++)
        EXPECT_TRUE(reached.commands[command] || has_no_rule(command)) << "command " << command;
    for (int id = 0; id < 30; id++) EXPECT_TRUE(reached.formulas[id] || is_empty_formula(id)) << "formula " << id;
    for (int id = 0; id < ADDED_EFFECT_COUNT; id++) EXPECT_TRUE(reached.added_effects[id]) << "added effect " << id;
}

TEST_F(Soak, DamagedDataComeThroughEveryFrame) {
    TempFolder folder;
    for (int seed = 0; seed < soak_scaled(1000); seed++) {
        std::fprintf(stderr, "seed %d\r", seed);  // a crash can't tell it afterwards
        ASSERT_EQ(soak_damaged_battle(battle_of(seed), seed, folder / ""), "") << "seed " << seed;
    }
}

}  // namespace
