// Spells, skills and throws in the whole game, by keys alone.
#include "arena/action.h"
#include "arena/actor.h"
#include "arena/stage_motion.h"
#include "arena/tasks.h"
#include "battle/rules/actors.h"
#include "sample/content/kernel/kernel.h"
#include "tests/road/fight_steps.h"
#include "tests/road/yard_steps.h"

namespace {

constexpr int ADDLE = 12, ENGULF = 26, SPARK = 33, DAYBREAK = 52;
constexpr int STRAW_ROWS[] = {4, 5, 6};

Road& face_three_straw_men(Road& road, NessasPair pair) {
    take_company_and_supplies(walk_to_nessa(road), pair);
    return ask_for_three_straw_men(road);
}

// From the start of that row's action until it is over, and the stage is as it was.
Road& watch(Road& road, int row, int id, const std::string& name, int interval) {
    road.until([=] { return btl_attacker_row == row && btl_actor(row).action_id == id && eff_main_pool.live > 1; });
    film(road, "yard-" + name, interval).until([] { return btl_idle; });
    return road.check([] { return btl_stage_flags == 0 && eff_stage_fade_level == 0; });
}

Road& cast(Road& road, int member, int spell, const std::string& name, int interval) {
    take_target(take_entry(take_command(road, member, COMMAND_MAGIC), BMWIN_MAGIC, spell));
    return watch(road, member, spell, name, interval);
}

TEST(Spells, OneIsThrownBackOneBringsACreatureAndOneTakesAllFoes) {
    Road road(GRAPHICS_MODE_LOW);
    until_somebodys_turn(face_three_straw_men(road, ODILE_AND_WICK)).then([] {
        for (int row : STRAW_ROWS) btl_record(row).status |= STATUS_MIRROR;
    });
    cast(road, 1, SPARK, "reflected", 6).until([] { return is_hurt(0) || is_hurt(1) || is_hurt(2); });
    road.until([] { return btl_idle; }).check([] { return std::ranges::none_of(STRAW_ROWS, is_hurt); }).then([] {
        for (int row : STRAW_ROWS) btl_record(row).status &= ~STATUS_MIRROR;
    });

    cast(road, 1, DAYBREAK, "daybreak", 12).check([] { return std::ranges::all_of(STRAW_ROWS, is_hurt); });
    cast(road, 1, ADDLE, "hopper", 8).until([] { return btl_actor(SPECIAL_ROW).flags.suspended; });
    until_somebodys_turn(road).play();
}

TEST(Spells, TheWhirlpoolSwallowsThoseItCatchesAndLeavesTheOther) {
    constexpr int PROOF_AGAINST_IT = 6;
    Road road(GRAPHICS_MODE_LOW);
    cast(face_three_straw_men(road, ODILE_AND_WICK), 1, ENGULF, "whirlpool", 9).then([] {
        EXPECT_NE(btl_connected_mask, 0);
        for (int row : STRAW_ROWS) EXPECT_EQ(btl_actor(row).flags.on_field, !row_in(btl_connected_mask, row)) << row;
        EXPECT_TRUE(btl_actor(PROOF_AGAINST_IT).flags.on_field);
        EXPECT_EQ(btl_actor(PROOF_AGAINST_IT).position, btl_actor(PROOF_AGAINST_IT).home);
    });
    arrive(run_away(until_turn_of(road, 1)), sample::MAP_YARD).play();
}

TEST(Spells, AThrownSpearSticks) {
    constexpr int SPEAR = 75;
    Road road(GRAPHICS_MODE_LOW);
    face_three_straw_men(road, CORVIN_AND_PELL);
    take_target(take_entry(take_command(road, 2, COMMAND_HURL), BMWIN_ITEM, sample::FIRST_WEAPON + SPEAR));
    watch(road, 2, SPEAR, "spear", 3).check([] { return std::ranges::count_if(STRAW_ROWS, is_hurt) == 1; });
    until_turn_of(road, 2).play();
}

TEST(Spells, ACureInTheDarkTakesTheAilmentsTintAway) {
    constexpr int KIND_WORD = 5, MAREN_ROW = 0, CORVIN_ROW = 1;
    Road road(GRAPHICS_MODE_LOW);
    until_somebodys_turn(face_three_straw_men(road, CORVIN_AND_PELL)).then([] {
        for (int row : {MAREN_ROW, CORVIN_ROW}) {
            btl_actor(row).look.statuses = btl_record(row).status |= STATUS_VENOM;
            btl_actor(row).requests.update_look = true;
        }
    });
    take_target(take_entry(take_command(road, CORVIN_ROW, COMMAND_SKILL), BMWIN_ENEMY_SKILL, KIND_WORD));
    watch(road, CORVIN_ROW, KIND_WORD, "kind-word", 9).frames(2).then([] {
        const int cured = btl_has(MAREN_ROW, STATUS_VENOM) ? CORVIN_ROW : MAREN_ROW;
        EXPECT_FALSE(btl_has(cured, STATUS_VENOM));
        EXPECT_EQ(btl_actor(cured).fade_level, 0);
        EXPECT_GT(btl_actor(MAREN_ROW + CORVIN_ROW - cured).fade_level, 0);
    });
    road.play();
}

TEST(Spells, ABreathOnThreeFriendsEnds) {
    constexpr int BLUE_BREATH = 96;
    Road road(GRAPHICS_MODE_LOW);
    talk_is_over(read_page(ask_nessa(walk_to_nessa(road), {NESSA_COMPANY, TOBRIK_AND_ILSA})));
    ask_nessa(road, {NESSA_MUMMERS, NESSA_MORE, 1}).mode(MAIN_MODE_BATTLE);
    watch(road, FIRST_ENEMY_ROW, BLUE_BREATH, "breath", 4).check([] { return is_hurt(0) && is_hurt(1) && is_hurt(2); });
    until_somebodys_turn(road).play();
}

}  // namespace
