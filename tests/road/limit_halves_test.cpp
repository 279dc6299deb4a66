// Limits that are played as two actions, in the yard.
#include "arena/action.h"
#include "arena/actor.h"
#include "arena/tasks.h"
#include "battle/rules/actors.h"
#include "sample/content/kernel/kernel.h"
#include "state/save_record.h"
#include "tests/road/fight_steps.h"
#include "tests/road/yard_steps.h"

namespace {

using namespace sample;

constexpr int DRY = FIRST_ENEMY_ROW, KILN = DRY + 1, WET = DRY + 2;

Road& face_three_straw_men(Road& road, int limit_level) {
    walk_to_nessa(road).then([=] {
        CharacterRecord& maren = save_record.characters[MAREN];
        maren.learned_limits = 0b10'1101'1011;
        maren.limit_level = uint8_t(limit_level);
        maren.limit_gauge = 255;
    });
    return ask_for_three_straw_men(road);
}

Road& until_show(Road& road, int id) {
    return road.until([=] { return btl_actor(0).action_id == id && eff_main_pool.live > 0; });
}

bool is_at_home(int row) { return btl_actor(row).position == btl_actor(row).home && btl_actor(row).rotation.z == 0; }

TEST(LimitHalves, TheWhirlwindKeepsTheDefeatedAndDropsTheOthers) {
    constexpr int WATERSPOUT = 5, ITS_FALL = 77;
    Road road(GRAPHICS_MODE_LOW);
    uint32_t hp_at_first = 0;
    until_somebodys_turn(face_three_straw_men(road, 3)).then([&] {
        btl_record(DRY).hp = 1;
        hp_at_first = btl_record(KILN).hp;
    });
    until_show(take_limit(road, 0, WATERSPOUT), WATERSPOUT);
    until_show(road, ITS_FALL).picture("limit-whirlwind").then([] {
        for (int row : {DRY, KILN, WET}) EXPECT_LT(btl_actor(row).position.y, -9000) << row;
        EXPECT_EQ(btl_target_mask, row_bit(KILN) | row_bit(WET));
    });
    until_somebodys_turn(road.until([] { return btl_idle; })).then([&] {
        EXPECT_FALSE(btl_actor(DRY).flags.on_field);
        for (int row : {0, KILN, WET}) EXPECT_TRUE(is_at_home(row)) << row;
        EXPECT_LT(btl_record(KILN).hp, hp_at_first);
    });
    road.play();
}

TEST(LimitHalves, TheCutterFliesOnToTheOthersAndTheFightIsWon) {
    constexpr int SKIMMING_STONE = 2, RICOCHET = 79;
    Road road(GRAPHICS_MODE_LOW);
    until_somebodys_turn(face_three_straw_men(road, 2)).then([] {
        for (int row : {DRY, KILN, WET}) btl_record(row).hp = 1;
    });
    until_show(take_limit(road, 0, SKIMMING_STONE), RICOCHET).check([] { return std::popcount(btl_target_mask) == 2; });
    road.until([] {
        return std::ranges::none_of(std::array{DRY, KILN, WET}, [](int row) { return btl_actor(row).flags.on_field; });
    });
    fight_on_by_blows(road).play();
}

}  // namespace
