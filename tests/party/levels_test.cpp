#include "party/levels.h"

#include <gtest/gtest.h>

#include "party/rewards.h"
#include "state/battle_random.h"
#include "state/kernel.h"
#include "state/save_vars.h"

namespace {

// Levels 1, 2, 3 and 4 are left with 10, 50, 140 and 300 points.
struct Levels : testing::Test {
    BattleTables& tables = kernel_data.battle;
    CharacterRecord& hero = save_record.characters[0];

    Levels() {
        tables.curves[0].fill({100, 10});
        tables.curves[1].fill({30, 2});
        tables.stat_gains = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11};
        tables.hp_gains = tables.mp_gains = {50, 100, 150, 200, 200, 200, 200, 200, 200, 200, 200, 250};
        for (uint8_t id = 0; id < CHARACTER_COUNT; id++) {
            tables.growth[id].hp_curve = 1;
            save_record.characters[id] = {.id = id, .level = 1, .hp = 5, .base_max_hp = 110, .base_max_mp = 40};
        }
        save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
        btl_rewards_reset();
    }
};

TEST_F(Levels, TheWholeSumUsesTheBandOfTheLevel) {
    for (auto [level, band] : {std::pair{1, 0}, {10, 0}, {11, 1}, {60, 5}, {61, 6}, {80, 6}, {81, 7}, {255, 7}}) {
        tables.curves[0] = {};
        tables.curves[0][band].gradient = 10;
        EXPECT_EQ(lvl_exp_for_level(0, level), level * (level + 1u) * (2 * level + 1) / 6) << level;
    }
    tables.curves[0][0].gradient = 9;
    EXPECT_EQ(lvl_exp_for_level(0, 3), 0u + 3 + 8);
}

TEST_F(Levels, ExperienceGivesLevelsUpToTheCaps) {
    struct Case {
        uint32_t gain, exp;
        int level;
        uint32_t to_next;
        int bar;
    };
    const CharacterRecord start = hero;
    for (Case step : {Case{9, 9, 1, 1, 54}, {10, 10, 2, 40, 0}, {220, 220, 4, 80, 30}, {~0u, MOST_EXP, 99, 0, 61}}) {
        hero = start;
        lvl_member_gain_exp(hero, step.gain, NOT_IN_PARTY);
        EXPECT_EQ(std::tuple(hero.exp, hero.level, hero.exp_to_next, hero.exp_bar, hero.hp),
                  std::tuple(step.exp, step.level, step.to_next, step.bar, 5));
    }
    EXPECT_EQ(std::pair(hero.base_stats[0], hero.base_max_mp), (std::pair<uint8_t, uint16_t>(100, 999)));
}

TEST_F(Levels, GrowthFollowsTheCurveAndTheDraws) {
    tables.random = {0, 0xF3, 0, 0, 7, 7, 1, 7};
    hero.base_stats = {12, 12, 0, 40, 12, 99};  // the curve stands at 12
    lvl_member_gain_exp(hero, 10, 0);
    EXPECT_EQ(hero.base_stats, (std::array<uint8_t, 6>{13, 16, 12, 40, 20, 99}));
    EXPECT_EQ(hero.base_max_hp, 110 + 30 * 150 / 100);  // on its curve
    EXPECT_EQ(hero.base_max_mp, 40 + 10 * 50 / 100);    // well above it
    EXPECT_EQ(btl_rand8(), tables.random[8]);
}

TEST_F(Levels, TheReserveGetsHalfAndOnlyTheLivingHeal) {
    auto& characters = save_record.characters;
    characters[2].hp = 0;
    btl_rewards.exp = 21;
    lvl_reserve_exp_share(0b110);
    EXPECT_EQ(std::tuple(hero.exp, characters[1].exp, characters[1].hp, characters[1].mp), std::tuple(0u, 10u, 35, 5));
    EXPECT_EQ(std::tuple(characters[2].level, characters[2].hp, characters[2].mp), std::tuple(2, 0, 0));
}

TEST_F(Levels, ANewMemberJoinsNearTheOthers) {
    save_record.available_mask = 0b111;
    save_record.characters[1].level = 10;
    save_record.characters[2].level = 21;
    save_var_set(VAR_JOIN_LEVEL, 4);
    const CharacterRecord start = hero;
    for (auto [rule, level] : {std::pair{0, 15}, {4, 17}, {-2, 14}, {-100, 1}}) {
        hero = start;
        tables.growth[0].join_rule = rule;
        btl_member_join_level(hero);
        EXPECT_EQ(hero.level, level) << rule;
    }
    hero = {.level = 50, .base_max_hp = 5000, .exp = 123456};
    tables.growth[0].join_rule = 1;
    btl_member_join_level(hero);
    EXPECT_EQ(std::tuple(hero.level, hero.exp), std::tuple(4, 140u));
    EXPECT_LT(hero.base_max_hp, 300);
}

TEST_F(Levels, KillsAndUsesTeachLimitsOnce) {
    GrowthRecord& growth = tables.growth[0];
    growth.kill_thresholds = {5, 0xFFFF};
    growth.use_thresholds[1] = {2, 4};
    growth.limit_ids = {128 + 6, 0xFF};
    hero.limit_level = 2;
    EXPECT_EQ(lvl_limit_progress(hero, 4, 2), 1 << 4);
    EXPECT_EQ(lvl_limit_progress(hero, 70000, 2), 1 << 3 | 1 << 5);
    hero.limit_level = 4;
    EXPECT_EQ(lvl_limit_progress(hero, 1, 9), 0);
    EXPECT_EQ(std::tuple(hero.kill_count, hero.limit_uses[1], hero.hp), std::tuple(65535, 4, 5));
    EXPECT_EQ(std::tuple(btl_char_limit_of(0, 0), btl_char_limit_of(0, 1), btl_char_limit_of(9, 0)),
              std::tuple(6, NO_LIMIT, NO_LIMIT));
}

TEST_F(Levels, TheRewardsCountALevelIn256Frames) {
    const RewardsRow& row = btl_rewards.rows[0];
    lvl_member_gain_exp(hero, 30, 0);
    for (int frame = 0; frame <= 128; frame++) ASSERT_TRUE(btl_rewards_exp_step(false));
    EXPECT_EQ(std::tuple(row.shown_level, row.shown_exp, row.to_next, row.bar), std::tuple(1, 5u, 5u, 30));
    for (int frame = 0; frame < 128; frame++) btl_rewards_exp_step(false);
    EXPECT_EQ(std::tuple(row.shown_level, row.to_next, row.bar), std::tuple(1, 0u, 61));
    for (int frame = 0; frame < 128; frame++) ASSERT_TRUE(btl_rewards_exp_step(false));
    EXPECT_FALSE(btl_rewards_exp_step(false));
    EXPECT_EQ(std::tuple(row.shown_level, row.shown_exp, btl_rewards.rows[1].shown_level), std::tuple(2, 30u, 0));
}

TEST_F(Levels, TheCountJumpsWhenAskedAndAfterTenLevels) {
    lvl_member_gain_exp(hero, 200, 0);
    EXPECT_FALSE(btl_rewards_exp_step(true));
    EXPECT_EQ(btl_rewards.rows[0].shown_exp, 200u);

    btl_rewards_reset();
    lvl_member_gain_exp(hero, 500000, 0);
    int frames = 0;
    while (frames < 5000 && btl_rewards_exp_step(false)) frames++;
    EXPECT_NEAR(frames, 9 * 256 + 160, 2);
    EXPECT_EQ(btl_rewards.rows[0].shown_level, hero.level);

    btl_rewards_reset();
    hero.level = 1;  // far below what its points are worth
    lvl_member_gain_exp(hero, 1, 0);
    btl_rewards_exp_step(false);
    EXPECT_EQ(btl_rewards.rows[0].to_next, 0u);
}

TEST_F(Levels, KeptSpoilsGoWhereThereIsRoom) {
    save_record.items.fill(INVENTORY_SLOT_EMPTY);
    save_record.items[3] = inventory_slot(7, 98);
    save_record.orbs[50] = ORB_SLOT_EMPTY;
    btl_rewards.spoils = {{{7, 5, true}, {8, 1, false}, {300, 2, true}, {384 + 9, 2, true}}};
    btl_rewards_items_apply();
    EXPECT_EQ(std::tuple(save_record.items[0], save_record.items[1], save_record.items[3]),
              std::tuple(inventory_slot(300, 2), INVENTORY_SLOT_EMPTY, inventory_slot(7, 99)));
    EXPECT_EQ(std::pair(save_record.orbs[50], save_record.orbs[51]), std::pair(9u, 0u));
}

TEST_F(Levels, AnEnemysItemIsDrawnAmongThoseOfItsKind) {
    const EnemyItems items = {{0x88, 8, 16, 0xFF}, {100, 101, 102, 103}};
    tables.random = {0x48, 9, 16, 9, 17, 16, 63};
    for (int id : {101, 102, 0xFFFF}) EXPECT_EQ(btl_enemy_item_pick(items, ENEMY_ITEM_DROPPED, false, 256), id);
    EXPECT_EQ(btl_enemy_item_pick(items, ENEMY_ITEM_STOLEN, false, 512), 100);
    EXPECT_EQ(btl_enemy_item_pick(items, ENEMY_ITEM_STOLEN, true, 0), 100);
}

}  // namespace
