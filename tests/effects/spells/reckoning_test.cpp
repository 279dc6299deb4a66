// The arithmetic of the spells, skills and throws that their pictures don't show.
#include <gtest/gtest.h>

#include <map>

#include "effects/creatures/hopper.h"
#include "effects/creatures/roulette.h"
#include "effects/enemy/strafing.h"
#include "effects/programs.h"
#include "effects/weapons/throw.h"
#include "engine/random.h"

namespace {

TEST(Spells, OnlyEnemiesAttacksAreLeftToThePlainHit) {
    for (const ActionIds& left : eff_programs().back().actions)
        EXPECT_EQ(left.kind, COMMAND_ENEMY_ATTACK) << "id " << left.ids.front();
}

TEST(Spells, FiveChangeTheirProgramWithSeveralResultsAndTheirItemsDoNot) {
    for (int spell = 0; spell <= 53; spell++) {
        const bool changes = eff_program_find(COMMAND_MAGIC, spell, true) != eff_program_find(COMMAND_MAGIC, spell);
        EXPECT_EQ(changes, spell == 29 || spell == 32 || spell == 35 || spell == 41 || spell == 44) << spell;
    }
    for (auto [item, spell, for_several] : {std::tuple(31, 29, true), {35, 35, true}, {39, 41, true}, {33, 32, false}})
        for (bool several : {false, true})
            EXPECT_EQ(eff_program_find(COMMAND_ITEM, item, several),
                      eff_program_find(COMMAND_MAGIC, spell, for_several));
}

TEST(Throws, AWeaponsIdChoosesItsModelAndPath) {
    using enum ThrownSet;
    using enum Throw;
    const std::pair<int, ThrownWeapon> cases[] = {
        {0, {Swords, 0, SwordThrust}},        {1, {Swords, 0, SwordThrust}},
        {15, {Swords, 14, SwordThrust}},      {31, {Swords, 14, SwordThrust}},
        {32, {GunArms, 0, GunArmArc}},        {33, {GunArms, 1, GunArmTumble}},
        {34, {GunArms, 0, GunArmArc}},        {35, {GunArms, 2, GunArmArc}},
        {47, {GunArms, 14, GunArmTumble}},    {48, {Swords, 0, SwordThrust}},
        {61, {Swords, 0, SwordThrust}},       {72, {Rods, 10, RodEither}},
        {73, {Spears, 0, SpearArc}},          {83, {Spears, 10, SpearThrust}},
        {85, {Spears, 12, SpearWithRibbons}}, {87, {Stars, 0, StarWhirl}},
        {97, {Stars, 10, StarVolley}},        {98, {Stars, 11, StarReturning}},
        {100, {Stars, 13, StarWhirl}},        {113, {Megaphones, 12, MegaphoneTumble}},
        {126, {Guns, 12, GunTumble}},
    };
    for (const auto& [id, weapon] : cases) EXPECT_EQ(eff_thrown_weapon(id), weapon) << id;

    // The list must load the folder in which the model lies.
    for (int id = 0; id <= 126; id++) {
        const ThrownLook look = eff_thrown_look(eff_thrown_weapon(id).set, eff_thrown_weapon(id).variant);
        EXPECT_EQ(look.fading.files, eff_program_find(COMMAND_HURL, id)->files) << id;
        EXPECT_LT(look.fading.entry, std::ssize(look.fading.files->entries)) << id;
    }
}

TEST(Throws, CoinsAreSharedOutEvenlyInRounds) {
    const struct {
        RowMask targets;
        int for_each, frames;
    } cases[] = {{0x000, 0, 0}, {0x010, 24, 12}, {0x070, 8, 12}, {0x1F0, 4, 10}, {0x3F0, 4, 12}, {0x3F1, 3, 14}};
    for (const auto& [targets, for_each, frames] : cases) {
        const auto throws = eff_coin_throws(targets);
        EXPECT_EQ(std::ssize(throws), frames) << targets;
        std::map<int, int> coins;
        for (const std::vector<int>& of_a_frame : throws) {
            for (int row : of_a_frame) coins[row]++;
            for (int row : RowsOf{targets}) EXPECT_LE(coins[of_a_frame.front()] - coins[row], 2) << "nobody gets ahead";
        }
        for (int row : RowsOf{ALL_ROWS}) EXPECT_EQ(coins[row], row_in(targets, row) ? for_each : 0) << targets;
    }
}

TEST(Hopper, AJumpLastsUntilItComesDownOnItsFloor) {
    EXPECT_EQ(eff_jump_frames(0, -380, 96, 0), 8);
    EXPECT_EQ(eff_jump_frames(0, -1800, 220, -1000), 22) << "it passes that height on its way up";
    EXPECT_EQ(eff_jump_frames(0, -1800, 10, 0), 99);
}

TEST(Roulette, ItGoesRoundInOrderAndLandsOnTheTargetWithinOneMoreRound) {
    const std::pair<RowMask, int> cases[] = {{0x3F7, 1}, {0x017, 4}, {0x007, 8}, {0x000, 5}};
    for (const auto& [candidates, target] : cases) {
        const RowMask all = candidates | row_bit(target);
        for (unsigned seed = 1; seed <= 12; seed++) {
            eng_srand(seed);
            const std::vector<RouletteStep> steps = eff_roulette_steps(candidates, target);
            const int more = int(steps.size()) - 48;
            ASSERT_GE(more, 0);
            EXPECT_LT(more, eff_mask_count(all));
            EXPECT_EQ(steps.back().row, target);
            EXPECT_EQ(steps.back().frame, 69 + 6 * more);
            for (size_t n = 1; n < steps.size(); n++) {
                const RowMask later = all & ~(2 * row_bit(steps[n - 1].row) - 1);
                EXPECT_EQ(steps[n].row, *RowsOf{later ? later : all});
            }
        }
    }
}

TEST(Strafing, AShotCrossesTheRingAtItsTwoSides) {
    const auto straight = eff_enemy125_ray_circle({0, 0, PSX_ONE});
    ASSERT_TRUE(straight);
    EXPECT_EQ(*straight, (std::array{Xyz(0, -1000, -1300), Xyz(0, -1000, 4700)}));

    // The ring is seen from the guns within 329 to either side.
    for (int angle : {-768, -340, 340, 512})
        EXPECT_FALSE(eff_enemy125_ray_circle(eff_on_ring(angle, PSX_ONE))) << angle;
    for (int angle : {-320, 150, 320}) {
        const auto points = eff_enemy125_ray_circle(eff_on_ring(angle, PSX_ONE, 200));
        ASSERT_TRUE(points) << angle;
        for (Xyz point : *points) EXPECT_NEAR(eff_length(point.on_floor() - Xyz(0, 0, 1700)), 3000, 5) << angle;
        EXPECT_LT(points->front().z, points->back().z);
    }
}

}  // namespace
