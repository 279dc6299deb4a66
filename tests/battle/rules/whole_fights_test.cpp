// The sample game's battles, fought to their ends.
#include <gtest/gtest.h>

#include "party/inventory.h"
#include "party/rewards.h"
#include "sample/content/battle/battles.h"
#include "state/battle_formation.h"
#include "state/battle_words.h"
#include "state/modes.h"
#include "state/save_vars.h"
#include "tests/battle/driver/driver.h"
#include "tests/support/log.h"

namespace {

using namespace sample;

struct WholeFights : testing::Test {
    void SetUp() override { ASSERT_TRUE(load_sample_new_game()); }
    void TearDown() override { EXPECT_FALSE(log.has("ERROR")) << log.text(); }

    static CharacterRecord& leader() { return *save_party_member(0); }
    static void make_strong() {
        for (CharacterRecord& character : save_record.characters) {
            character.level = 60;
            character.base_stats.fill(80);
            character.hp = character.base_max_hp = 9000;
        }
    }

    LogCapture log;
    BattleDriver driver;
};

TEST_F(WholeFights, TheNewPartyWinsInTheWoodByBlowsWithinAMinute) {
    const SaveRecord new_game = save_record;
    driver.playing_frames = 20;
    for (int seed = 0; seed < 40; seed++) {
        save_record = new_game;
        driver.begin(BATTLE_WOOD + seed % 4, 0, seed);
        ASSERT_TRUE(driver.fight(seed % 4 == 0 ? 900 : 1800)) << seed;
        ASSERT_EQ(app_transition_code, TRANSITION_REWARDS) << seed;
    }
}

TEST_F(WholeFights, TheSavedGameKeepsWhatTheFirstFightDid) {
    const CharacterRecord before = leader();
    const int potions = inventory_slot_count(inv_item_find(0));
    leader().hp = 60;
    driver.choose = [used = false](int actor) mutable {
        return std::exchange(used, true) ? attack_the_first_enemy(actor) : Turn{{COMMAND_ITEM, 0, row_bit(0)}};
    };
    driver.begin(BATTLE_WOOD);
    ASSERT_TRUE(driver.fight());

    int hp = 60;
    for (const Shown& shown : driver.shown)
        for (const DamageResult& damage : shown.numbers)
            if (damage.actor == 0 && damage.number > 0)
                hp += damage.kind & DAMAGE_RESTORES ? damage.number : -damage.number;
    EXPECT_EQ(leader().hp, hp);
    EXPECT_EQ(inventory_slot_count(inv_item_find(0)), potions - 1);
    EXPECT_GT(std::min({btl_rewards.exp, btl_rewards.ap, btl_rewards.money}), 0u);
    EXPECT_EQ(leader().exp, before.exp + btl_rewards.exp);
    EXPECT_EQ(orb_slot_ap(leader().weapon_orbs[0]), orb_slot_ap(before.weapon_orbs[0]) + btl_rewards.ap);
    EXPECT_EQ(save_var(VAR_AP_TOTAL), btl_rewards.ap);
}

TEST_F(WholeFights, APartyThatDoesNothingFallsAndOneThatRunsGetsAway) {
    driver.choose = [](int) { return Turn{}; };
    driver.escape_held = true;
    driver.begin(BATTLE_STRAW_MEN);
    ASSERT_TRUE(driver.fight());
    EXPECT_EQ(btl_flags, BATTLE_WAS_LEFT);

    driver.escape_held = false;
    driver.begin(BATTLE_WARDEN);
    ASSERT_TRUE(driver.fight());
    EXPECT_EQ(btl_flags, BATTLE_WAS_LOST);
    EXPECT_EQ(leader().hp, 0);
}

TEST_F(WholeFights, TheChainEndsWithTheWarden) {
    make_strong();
    driver.begin(BATTLE_CHAIN);
    ASSERT_TRUE(driver.fight());
    EXPECT_EQ(btl_formation.battle_id, BATTLE_WARDEN);
    EXPECT_EQ(app_transition_code, TRANSITION_REWARDS);
}

TEST_F(WholeFights, TheSeriesHasEightBoutsAndItsTable) {
    make_strong();
    save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
    driver.begin(BATTLE_SERIES_FIRST, BATTLE_SERIES);
    ASSERT_TRUE(driver.fight());
    EXPECT_EQ(driver.prompts.size(), 7u);
    EXPECT_EQ(driver.series_table.size(), 128u * 21);
    EXPECT_EQ(leader().hp, leader().max_hp);
}

TEST_F(WholeFights, OneTeachesTheLeaderAllHerLimits) {
    make_strong();
    driver.begin(BATTLE_ALL_LIMITS);
    ASSERT_TRUE(driver.fight());
    EXPECT_EQ(leader().learned_limits, 0x2DB);
}

}  // namespace
