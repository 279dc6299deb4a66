// Whole fights, from the swirl to whatever follows them.
#include <numeric>

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/camera/view.h"
#include "arena/overlays.h"
#include "arena/tasks.h"
#include "battle/rules/state.h"
#include "battle/show/deaths.h"
#include "battle/show/show.h"
#include "party/party.h"
#include "party/rewards.h"
#include "sample/content/battle/battles.h"
#include "sample/content/battle/moves.h"
#include "sample/content/kernel/kernel.h"
#include "sample/formats/lgp.h"
#include "state/battle_commands.h"
#include "state/battle_display.h"
#include "state/save_vars.h"
#include "tests/road/fight_steps.h"
#include "tests/road/menu_steps.h"
#include "tests/road/yard_steps.h"
#include "tests/support/drivers.h"
#include "tests/support/pixels.h"

namespace {

using namespace sample;

Road& new_game(Road& road) { return read_page(arrive(skip_to_new_game(road), MAP_SQUARE), "", 1); }
Road& into_fight(Road& road, int battle) { return until_fight_begins(request_fight(new_game(road), battle)); }

Road& strike(Road& road) { return take_target(take_command(road, 0, COMMAND_ATTACK)); }
Road& cast_kindle(Road& road) {
    return take_target(take_entry(take_command(road, 0, COMMAND_MAGIC), BMWIN_MAGIC, SPELL_KINDLE));
}
Road& until_maren_acts(Road& road) {
    return road.until([] { return btl_attacker_row == 0 && !btl_actors[0].script.finished; });
}

class FightWith : public testing::TestWithParam<DriverInMode> {};
INSTANTIATE_TEST_SUITE_P(, FightWith,
                         testing::Values(DriverInMode{GRAPHICS_MODE_HIGH, DriverType::Direct3D},
                                         DriverInMode{GRAPHICS_MODE_CENTRED, DriverType::Software},
                                         DriverInMode{GRAPHICS_MODE_LOW, DriverType::OpenGL}),
                         [](auto& row) { return row.param.name(); });

TEST_P(FightWith, ASpellAnItemAndBlowsWinItAndTheGameIsSaved) {
    Road road(GetParam().mode, GetParam().driver);
    const std::string name = "fight-" + GetParam().name();
    Shared<SaveRecord> before, after;
    Picture room;

    new_game(road).hold(Left, 10).frames(30).look([&](const Picture& picture) {
        room = picture;
        *before = save_record;
    });
    film(request_fight(road, BATTLE_WOOD).log("[BATTLE] Exitting FRAME_INITIALIZE"), name + "-entrance", 5);
    film(until_maren_acts(strike(road)), name + "-blow", 3);
    film(until_maren_acts(cast_kindle(road)), name + "-spell", 6);
    take_target(take_entry(take_command(road, 0, COMMAND_ITEM), BMWIN_ITEM, ITEM_SALVE));
    film(road.press_until(Confirm, [] { return btl_battle_over; }), name + "-cheer", 5);
    stands_at(arrive(fight_on_by_blows(road), MAP_SQUARE), -40, 0).frames(30);
    road.look([&](const Picture& picture) {
        // All but the people, who breathe, and the lamp, which flickers.
        EXPECT_LT(pixels_apart(picture, room), std::ssize(picture.pixels) / 25);
        *after = save_record;
        const int found = btl_rewards.spoils[0].item == ITEM_SALVE ? btl_rewards.spoils[0].count : 0;
        EXPECT_EQ(inventory_slot_count(after->items[0]), inventory_slot_count(before->items[0]) - 1 + found);
    });
    save_from_the_menu(road, MAP_SQUARE, name + "-menu").play();

    continue_from_the_title(road, MAP_SQUARE).then([&] {
        const CharacterRecord &was = before->characters[0], &is = save_record.characters[0];
        EXPECT_TRUE(is.exp > was.exp && is.mp < was.mp && save_record.money > before->money);
        EXPECT_EQ(std::tie(is.hp, save_record.items), std::tie(after->characters[0].hp, after->items));
    });
    road.play();
}

TEST(Fight, AnEscapeIsCountedAndPaysNothing) {
    Road road(GRAPHICS_MODE_LOW);
    run_away(into_fight(road, BATTLE_STRAW_MAN)).check([] { return app_next_mode == MAIN_MODE_FIELD; });
    arrive(road, MAP_SQUARE).check([] { return save_var(VAR_BATTLES_LEFT) == 1 && btl_rewards.exp == 0; }).play();
}

TEST(Fight, WhoIsDownLiesThereFromTheEntranceToTheEscape) {
    const auto lies = [] { return btl_actors[1].animation.number == MOVE_LIE; };
    Road road(GRAPHICS_MODE_LOW);
    new_game(road).then([] {
        save_record.party = {MAREN, TOBRIK, NO_MEMBER};
        save_record.characters[TOBRIK].hp = 0;
    });
    request_fight(road, BATTLE_STRAW_MAN).until([] { return btl_show.stage == ShowStage::Entrance; }).check(lies);
    until_fight_begins(road).hold_until(PageUp | PageDown, [] { return btl_show.ending.leaving; });
    road.frames(3).check(lies).play();
}

TEST(Fight, ADefeatEndsTheGameAndTheNextOneBeginsUndimmed) {
    Road road(GRAPHICS_MODE_LOW);
    new_game(road).then([] { party_hp_sub(0, save_record.characters[0].hp - 1); });
    request_fight(road, BATTLE_WOOD).patience(20000).until([] { return btl_displays[0].status & STATUS_FALLEN; });
    film(road, "fight-defeat", 7).mode(MAIN_MODE_GAME_OVER);
    road.press_until(Confirm, [] { return app_next_mode == MAIN_MODE_OPENING_CREDITS; });
    until_somebodys_turn(into_fight(road, BATTLE_WOOD)).look([](const Picture& picture) {
        EXPECT_TRUE(!btl_blackout_level && !btl_battle_over && picture.at(160, 80) && picture.at(40, 200));
    });
    road.play();
}

class FightInLayout : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(, FightInLayout, testing::Range(0, LAYOUT_BATTLES));

TEST_P(FightInLayout, EverybodyIsSeenAndComesHomeFromABlow) {
    Road road(GRAPHICS_MODE_LOW);
    request_fight(continue_game(road, 1), BATTLE_FIRST_LAYOUT + GetParam());
    until_somebodys_turn(until_fight_begins(road)).until([] { return btl_idle && !bcam_home_return; }).frames(2);
    road.picture("fight-layout-" + std::to_string(GetParam())).then([] {
        for (int row : RowsOf{btl_masks.taking_part}) {
            const PsxPoint at = btl_actors[row].screen_position;
            EXPECT_TRUE(!btl_idle || (at.x > 0 && at.x < 320 && at.y > 0 && at.y < 166)) << "row " << row;
        }
    });
    until_maren_acts(strike(road)).until([] { return btl_actors[0].script.finished; });
    road.check([] { return btl_actors[0].position == btl_actors[0].home; }).play();
}

TEST(Fight, AChainGoesOnWithoutLeavingAndEndsWithTheBoss) {
    Road road(GRAPHICS_MODE_LOW);
    const auto weaken = [] {
        for (int row : RowsOf{ENEMY_SIDE}) btl_state.actors[row].hp = std::min(btl_state.actors[row].hp, 1u);
    };
    until_fight_begins(request_fight(continue_game(road, 1), BATTLE_CHAIN)).then(weaken);
    road.press_until(Confirm, [] { return btl_formation.battle_id == BATTLE_WARDEN; });
    until_fight_begins(film(road, "fight-follow-on", 5)).then(weaken).press_until(Confirm, btl_deaths_running);
    const std::string log = fight_on_by_blows(film(road, "fight-boss-death", 9)).play().log;
    EXPECT_EQ(log.find("[BATTLE] Entering FRAME_INITIALIZE"), log.rfind("[BATTLE] Entering FRAME_INITIALIZE"));
}

TEST(Fight, EachDeathCanBeSeen) {
    Road road(GRAPHICS_MODE_LOW);
    into_fight(road, BATTLE_STRAW_CROWD);
    for (int row = FIRST_ENEMY_ROW; int type : {0, 1, 2, 3, 7, 8}) {
        film(road.then([=] { bas_death_effect_start(row, type, true); }), "fight-death-" + std::to_string(type), 2);
        road.frames(2).check([=] { return !btl_actors[row].flags.on_field; });
        row++;
    }
    road.play();
}

// What must stand still in a pause.
auto scene_now() {
    return std::tuple(btl_actors[0].position, btl_actors[0].animation, btl_actors[FIRST_ENEMY_ROW].animation, bcam_eye,
                      party_battle_records[0].gauge, eff_main_pool.passes, eff_second_pool.live);
}

// Answers how many passes of the pools lay between the action's start and its end.
uint32_t passes_of_the_action(Road& (*act)(Road&), int frames_before_the_pause, bool pause) {
    Road road(GRAPHICS_MODE_LOW);
    Shared<uint32_t> passes;
    decltype(scene_now()) scene;
    Picture paused;
    until_maren_acts(act(into_fight(road, BATTLE_STRAW_MAN))).then([&] { *passes = eff_main_pool.passes; });
    if (pause) {
        road.frames(frames_before_the_pause).press(Pause).until([] { return !btl_effects_run; }).frames(2);
        road.look([&](const Picture& picture) {
            paused = picture;
            scene = scene_now();
        });
        road.frames(15).look([&](const Picture& picture) {
            EXPECT_EQ(scene_now(), scene);
            EXPECT_EQ(pixels_apart(picture, paused, 166), 0);  // 16 frames on, the banner blinks alike
        });
        road.picture("fight-pause-" + std::to_string(frames_before_the_pause)).press(Pause);
    }
    road.until([] { return btl_idle; }).then([&] { *passes = eff_main_pool.passes - *passes; }).play();
    return *passes;
}

TEST(Fight, APauseInMidBlowChangesNothing) {
    EXPECT_EQ(passes_of_the_action(strike, 4, true), passes_of_the_action(strike, 4, false));
}

TEST(Fight, APauseInMidFlameChangesNothing) {
    EXPECT_EQ(passes_of_the_action(cast_kindle, 24, true), passes_of_the_action(cast_kindle, 24, false));
}

TEST(Fight, TheWindowMayCloseWhileLoadingAndInMidSpell) {
    Road road(GRAPHICS_MODE_LOW);
    for (int frames : {0, 1, 4})
        request_fight(new_game(road), BATTLE_WOOD).log("[BATTLE] Scene#").frames(frames).play();
    until_maren_acts(cast_kindle(into_fight(road, BATTLE_WOOD))).frames(24).play();
}

TEST(Fight, KeepsFifteenStepsASecond) {
    Road road(GRAPHICS_MODE_LOW);
    Ticks start = 0;
    uint32_t passes = 0;
    const auto expect_ten_seconds = [&](int frames, int present_ms, int stall_ms) {
        road.frames(1).then([&, stall_ms] {
            start = clock_ticks();
            passes = eff_main_pool.passes;
            clock_sleep_ms(stall_ms);
        });
        for (int frame = 0; frame < frames; frame++) road.then([=] { clock_sleep_ms(present_ms); }).frames(1);
        road.then([&] {
            EXPECT_NEAR((clock_ticks() - start) / TICKS_PER_MS, 10'000, 2);
            EXPECT_EQ(eff_main_pool.passes - passes, 150u);
        });
    };
    into_fight(road, BATTLE_STRAW_MAN);
    expect_ten_seconds(150, 16, 0);
    expect_ten_seconds(149, 0, 150);  // one step goes undrawn
    road.play();
}

TEST(Fight, IsWonWithoutModelsEffectsAndEachLooseFile) {
    const std::string FOLDER = "data/battle/";
    for (const char* name : {"battle.lgp", "magic.lgp", "camdat0.bin", "KAGE.DAT", "MARK.DAT", "SEFFECT1.TEX"}) {
        SCOPED_TRACE(name);
        Road road(GRAPHICS_MODE_LOW);
        if (std::string_view(name).ends_with(".lgp"))
            road.put_file(FOLDER + name, encode_lgp({{"nothing.txt", {0}}}));
        else
            road.remove(FOLDER + name);
        fight_on_by_blows(cast_kindle(into_fight(road, BATTLE_WOOD))).check([] { return btl_rewards.exp > 0; }).play();
    }
}

}  // namespace
