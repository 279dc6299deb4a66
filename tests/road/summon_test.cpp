// Summons in the whole game, by keys alone.
#include "arena/action.h"
#include "arena/actor.h"
#include "arena/screen.h"
#include "arena/stage_motion.h"
#include "arena/tasks.h"
#include "battle/rules/actors.h"
#include "model/projection.h"
#include "party/rewards.h"
#include "platform/clock.h"
#include "state/battle_commands.h"
#include "tests/road/fight_steps.h"
#include "tests/road/yard_steps.h"

namespace {

constexpr int CORVINS_ROW = 1, GREY_RIDER = 5, THREE_HORNS = 8, GALE_GLUTTON = 13, THE_THIRTEEN = 15;
enum StrawMen { THREE, ONE };

Road& face_straw_men(Road& road, StrawMen bout) {
    talk_is_over(read_page(ask_nessa(walk_to_nessa(road), {NESSA_COMPANY, CORVIN_AND_PELL})));
    ask_nessa(road, {NESSA_BOUT, BOUTS_STRAW, bout});
    return (bout == THREE ? read_page(road) : road).mode(MAIN_MODE_BATTLE);
}

Road& call(Road& road, int summon) {
    take_target(take_entry(take_command(road, CORVINS_ROW, COMMAND_SUMMON), BMWIN_SUMMON, summon));
    return road.until([] { return btl_effect_sequence; });
}

TEST(Summons, CorvinCallsTwoInTheYardAndWins) {
    Road road(GRAPHICS_MODE_LOW);
    face_straw_men(road, ONE);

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

// The rules notice who has fallen a few frames later.
Road& until_the_party_is_back(Road& road) {
    return road.until([] { return !btl_effect_sequence && btl_idle; }).frames(4);
}

TEST(Summons, TheThirteenStrikeEveryFoeThirteenTimesAndPutItBack) {
    Road road(GRAPHICS_MODE_LOW);
    call(face_straw_men(road, THREE), THE_THIRTEEN).check([] { return btl_hit_results.size() == 3 * 13; });
    road.frames(335).picture("yard-summon-thirteen");
    until_the_party_is_back(road).picture("yard-summon-thirteen-over").then([] {
        for (int row : RowsOf{btl_masks.taking_part})
            EXPECT_TRUE(!btl_actors[row].flags.hidden && btl_actors[row].position == btl_actors[row].home) << row;
    });
    arrive(run_away(road), sample::MAP_YARD).play();
}

// Every other step goes undrawn, the one that jumps to another view or zoom among them.
TEST(Summons, ASlowMachineShowsNoPictureFromTheLastPlace) {
    struct LateStep {
        bool run(int) const {
            const PsxMatrix view = btl_camera_matrix;
            btl_special_parent_update();
            EXPECT_EQ(view, btl_camera_matrix);
            EXPECT_EQ(psx_read_geom_screen(), btl_projection_distance);
            clock_sleep_ms(90);
            return true;
        }
    };
    Road road(GRAPHICS_MODE_LOW);
    call(face_straw_men(road, THREE), THE_THIRTEEN).then([] { eff_task_add_small(LateStep{}); }).frames(60).play();
}

TEST(Summons, TheRiderCutsTheStrawMenWhoAreOpenToItAndSpearsTheOneWhoIsNot) {
    constexpr int PROOF_AGAINST_IT = 6, SPEAR_RIDER = 17;
    Road road(GRAPHICS_MODE_LOW);
    call(face_straw_men(road, THREE), GREY_RIDER).frames(267).picture("yard-summon-rider");
    until_the_party_is_back(road).picture("yard-summon-rider-over").then([] {
        for (int row : {4, 5, 6}) {
            EXPECT_EQ(btl_actors[row].flags.on_field, row == PROOF_AGAINST_IT) << row;
            EXPECT_EQ(btl_record(row).hp > 0, row == PROOF_AGAINST_IT) << row;
        }
    });

    call(road, GREY_RIDER).check([] { return btl_actor(CORVINS_ROW).action_id == SPEAR_RIDER; });
    until_the_party_is_back(road.frames(150).picture("yard-summon-spear")).check([] {
        return btl_record(PROOF_AGAINST_IT).hp < btl_record(PROOF_AGAINST_IT).max_hp;
    });
    arrive(run_away(road), sample::MAP_YARD).play();
}

TEST(Summons, TheWingedKingBreaksUpAndTheStoryMayEnd) {
    constexpr int WINGED_KINGS_BOUT = 4, BOSS = FIRST_ENEMY_ROW;
    Road road(GRAPHICS_MODE_LOW);
    until_fight_begins(read_page(ask_nessa(walk_to_nessa(road), {NESSA_BOUT, BOUTS_GUESTS, WINGED_KINGS_BOUT})));
    until_somebodys_turn(road).picture("yard-boss-bout").then([] { btl_record(BOSS).hp = 1; });
    road.press_until(Confirm, [] { return btl_effect_sequence; });
    road.frames(120).picture("yard-boss-throbs").frames(400).picture("yard-boss-peels");
    road.until([] { return !btl_effect_sequence; }).frames(5).look([](const Picture& picture) {
        EXPECT_EQ(picture.at(160, 120), 0xFFFF);
    });
    road.frames(60).picture("yard-boss-white");
    arrive(fight_on_by_blows(road), sample::MAP_YARD).check([] { return btl_rewards.exp == 331; });

    enum { NOT_YET, YES };
    talk_is_over(reply(read_page(road, "yard-boss-over"), NOT_YET));
    ask_nessa(road, {NESSA_BOUT, BOUTS_GUESTS, WINGED_KINGS_BOUT, YES}, "yard-ending").mode(MAIN_MODE_ENDING_CREDITS);
    road.play();
}

}  // namespace
