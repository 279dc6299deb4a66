// Summons in the whole game, by keys alone.
#include "arena/action.h"
#include "arena/actor.h"
#include "arena/stage_motion.h"
#include "battle/rules/actors.h"
#include "state/battle_commands.h"
#include "tests/road/fight_steps.h"
#include "tests/road/yard_steps.h"

namespace {

constexpr int CORVINS_ROW = 1, THREE_HORNS = 8, GALE_GLUTTON = 13;

Road& call(Road& road, int summon) {
    take_target(take_entry(take_command(road, CORVINS_ROW, COMMAND_SUMMON), BMWIN_SUMMON, summon));
    return road.until([] { return btl_effect_sequence; });
}

TEST(Summons, CorvinCallsTwoInTheYardAndWins) {
    Road road(GRAPHICS_MODE_LOW);
    talk_is_over(read_page(ask_nessa(walk_to_nessa(road), {NESSA_COMPANY, CORVIN_AND_PELL})));
    ask_nessa(road, {NESSA_BOUT, BOUTS_STRAW, 1}).mode(MAIN_MODE_BATTLE);

    call(road, THREE_HORNS).until([] { return btl_actor(SPECIAL_ROW).animation.frame == 16; });
    road.check([] { return btl_actor(CORVINS_ROW).flags.hidden; }).picture("yard-summon");
    road.until([] { return btl_actor(FIRST_ENEMY_ROW).position.y < -500; }).picture("yard-summon-wave");
    road.until([] { return !btl_effect_sequence; }).frames(8).picture("yard-summon-over").then([] {
        EXPECT_LT(btl_record(FIRST_ENEMY_ROW).hp, btl_record(FIRST_ENEMY_ROW).max_hp);
        EXPECT_EQ(btl_actor(FIRST_ENEMY_ROW).position.y, 0);
        EXPECT_FALSE(btl_actor(CORVINS_ROW).flags.hidden);
        EXPECT_EQ(btl_stage_flags | eff_stage_fade_level, 0);
    });

    call(road, GALE_GLUTTON).until([] { return btl_battle_over; });
    road.check([] { return btl_record(FIRST_ENEMY_ROW).hp == 0; });
    arrive(fight_on_by_blows(road), sample::MAP_YARD).play();
}

}  // namespace
