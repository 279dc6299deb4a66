// The enemies' attacks in the whole game, as the mummers of the yard play them.
#include "arena/action.h"
#include "arena/actor.h"
#include "arena/stage_motion.h"
#include "battle/rules/actors.h"
#include "tests/road/fight_steps.h"
#include "tests/road/yard_steps.h"

namespace {

Road& with_company(Road& road) {
    return talk_is_over(read_page(ask_nessa(walk_to_nessa(road), {NESSA_COMPANY, TOBRIK_AND_ILSA})));
}

Road& ask_for(Road& road, NessasGreatPlays play) {
    ask_nessa(with_company(road), {NESSA_MUMMERS, NESSA_MORE, NESSA_MORE, play});
    return (play == PLAY_ROOTS ? road : read_page(road)).mode(MAIN_MODE_BATTLE);
}

Road& until_shown(Road& road, int attack) {
    return road.until([=] {
        return !btl_idle && btl_attacker_row == FIRST_ENEMY_ROW && btl_actor(FIRST_ENEMY_ROW).action_id == attack;
    });
}

bool stands_at_home(int row) {
    const BattleActor& actor = btl_actor(row);
    return !actor.flags.hidden && !actor.flags.suspended && actor.position == actor.home;
}

void back_to_the_yard(Road& road) { arrive(run_away(road), sample::MAP_YARD).play(); }

TEST(Mummers, TheKingPlaysHisPartAndThePartyIsOnItsFeetAgain) {
    constexpr int KINGS_PLAY = 4, UPHEAVAL = 154, BIG_SHOT = 155;
    Road road(GRAPHICS_MODE_LOW);
    ask_nessa(with_company(road), {NESSA_MUMMERS, NESSA_MORE, KINGS_PLAY}).mode(MAIN_MODE_BATTLE);
    film(until_shown(road.patience(6000), UPHEAVAL).frames(60), "mummers-upheaval", 17);
    until_shown(road, BIG_SHOT).then([] {
        for (int row : RowsOf{MEMBER_ROWS})
            EXPECT_TRUE(stands_at_home(row) && btl_actor(row).rotation.x == 0 && is_hurt(row)) << row;
    });
    back_to_the_yard(road);
}

TEST(Mummers, TheSunSwellsAndTheFightGoesOn) {
    Road road(GRAPHICS_MODE_LOW);
    ask_for(road, PLAY_SWELLING_SUN).until([] { return btl_effect_sequence; }).picture("mummers-sky");
    film(road, "mummers-sun", 220).until([] { return !btl_effect_sequence && eff_stage_fade_level == 0; });
    road.picture("mummers-sun-over").then([] {
        for (int row : RowsOf{MEMBER_ROWS}) EXPECT_TRUE(stands_at_home(row) && is_hurt(row)) << row;
        EXPECT_FALSE(btl_actor(FIRST_ENEMY_ROW).flags.hidden);
    });
    back_to_the_yard(road);
}

TEST(Mummers, TheSandPitTakesOneMemberAndTheOthersFightOn) {
    Road road(GRAPHICS_MODE_LOW);
    film(ask_for(road, PLAY_SAND_PIT).until([] { return btl_effect_sequence; }), "mummers-pit", 14);
    road.until([] { return btl_idle; }).picture("mummers-pit-over");
    road.check([] { return stands_at_home(0) + stands_at_home(1) + stands_at_home(2) == 2; });
    arrive(fight_on_by_blows(road), sample::MAP_YARD).play();
}

TEST(Mummers, TheRootsGoDownAndComeUpAgain) {
    Road road(GRAPHICS_MODE_LOW);
    until_shown(ask_for(road, PLAY_ROOTS), 151).picture("mummers-roots");
    road.until([] { return (btl_masks.targetable & ENEMY_SIDE) == row_bit(FIRST_ENEMY_ROW); });
    road.until([] { return btl_effect_sequence; });
    road.check([] { return btl_actor(5).flags.hidden && btl_actor(6).flags.hidden; });
    film(road, "mummers-roots-rise", 10).until([] { return !btl_effect_sequence; });
    road.check([] { return btl_record(5).flags & btl_record(6).flags & ACTOR_TARGETABLE; });
    back_to_the_yard(road.check([] { return stands_at_home(5) && stands_at_home(6); }));
}

}  // namespace
