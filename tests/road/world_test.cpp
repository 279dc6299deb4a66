// The world map among the other modules: fields, battles, the menu and saved games.
#include <numeric>

#include "battle/rules/state.h"
#include "party/party.h"
#include "platform/clock.h"
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/battles.h"
#include "sample/content/sound/songs.h"
#include "sound/sound.h"
#include "state/battle_formation.h"
#include "state/played_game.h"
#include "state/text.h"
#include "state/world_words.h"
#include "tests/road/fight_steps.h"
#include "tests/road/menu_steps.h"
#include "tests/road/world_steps.h"
#include "tests/road/yard_steps.h"
#include "tests/support/drivers.h"
#include "world/steps.h"

namespace {

using namespace island;

// What must be as it was after a battle or a loaded game.
struct Scene {
    int model = wm_player_model(), view_mode = wm_camera.view_mode, angle = modulo(wm_camera.angle, PSX_TURN);
    WmVector place = wm_player_position();
    WmVector buggy = wm_entity_with(BUGGY) ? wm_entity_with(BUGGY)->position : WmVector{};

    bool operator==(const Scene&) const = default;
};

Road& remember(Road& road, Shared<Scene>& scene) {
    return road.then([&] { *scene = {}; });
}

Road& is_as_it_was(Road& road, Shared<Scene>& scene, std::source_location where = std::source_location::current()) {
    return until_in_play(road).check([&] { return Scene{} == *scene; }, where);
}

Road& win(Road& road) {
    return fight_on_by_blows(until_fight_begins(road).then([] {
        for (int row : RowsOf{ENEMY_SIDE}) btl_state.actors[row].hp = std::min(btl_state.actors[row].hp, 1u);
    }));
}

Road& raise_battle(Road& road, uint32_t word) {
    return road.then([=] { wm_leave_to_battle(word); });
}

// By their green. The camera comes to rest a hair away from where it was.
bool unlike(uint16_t a, uint16_t b) { return std::abs((a >> 5 & 63) - (b >> 5 & 63)) > 4; }

Road& save_here(Road& road) {
    choose_command(open_main_menu(road), MENU_COMMAND_SAVE);
    road.press_until(Confirm, [] { return save_screen.saving() && save_screen.stage == SaveStage::Working; });
    return road.until(save_stage_is(SaveStage::Slots)).press_until(Cancel, [] { return !wm_in_menu; });
}

Road& continue_outside(Road& road) {
    return until_in_play(road.to_title().press_until(Confirm, save_stage_is(SaveStage::Working)));
}

TEST(World, FromANewGameOverTheBridgeIntoABattleAndTheWoodAndOnInASecondRun) {
    Road road(GRAPHICS_MODE_LOW);
    Shared<Scene> scene;
    read_page(arrive(skip_to_new_game(road), sample::MAP_SQUARE), "", 1).hold_until(Down, [] {
        return fld_player_place().y < -180;
    });
    until_in_play(road.hold_until(Left, [] {
        return app_next_mode == MAIN_MODE_WORLD_MAP;
    })).picture("world-first-steps");
    stands_on(go(road, {{196, 152}, {196, 158}, {209, 158}}), BRIDGE).picture("world-on-the-bridge");

    // Off the road, round and round.
    go(road, {{211.5f, 158}, {213, 162}}).hold_until(Up | PageUp | Left, [] { return wm_mode.step == STEP_LEFT; });
    is_as_it_was(win(remember(road, scene)), scene).then([] { played_game.encounters_off = true; });

    head_for(go(road, {WOOD_ARRIVAL}), {220, 162}, [] { return app_next_mode == MAIN_MODE_FIELD; });
    arrive(road, sample::MAP_WOOD).hold_until(Left | Cancel, [] { return app_next_mode == MAIN_MODE_WORLD_MAP; });
    until_in_play(road).check([] { return wm_flat_length(way_to(WOOD_ARRIVAL)) < 2; }).hold(PageUp, 9).frames(70);
    is_as_it_was(save_here(remember(road, scene)), scene).play();

    is_as_it_was(continue_outside(road), scene).then([] {
        const GameText name = text_from_ascii("Hushwood's Edge");
        EXPECT_TRUE(std::ranges::equal(name, std::span(save_record.preview.location_name).first(name.size())));
    });
    road.play();
}

TEST(World, AGameSavedInTheBuggyAndAfterAChangeOfLeaderGoesOnThere) {
    Road road(GRAPHICS_MODE_LOW);
    Shared<Scene> scene;
    save_here(remember(go(board(set_out(road), BUGGY), {{195, 148.5f}}), scene)).play();

    alight(is_as_it_was(continue_outside(road), scene), 0).hold(Down, 10);
    // Without Maren the party is led by Ilsa, who must find the place that was stored for Maren.
    remember(road, scene).then([&] { scene->model = 1, save_record.party[0] = NO_CHARACTER; });
    is_as_it_was(save_here(road), scene).play();
    is_as_it_was(continue_outside(road), scene).picture("world-another-leader").play();
}

TEST(World, BattlesAreWonWithAndWithoutRewardsOrFledAndTheIslandIsTheSameAfterwards) {
    Road road(GRAPHICS_MODE_LOW);
    Shared<Scene> scene;
    Picture before;
    uint32_t money = 0;
    remember(set_out(road), scene).look([&](const Picture& picture) { before = picture; });
    auto back = [&](bool richer) {
        is_as_it_was(road, scene).look([&, richer](const Picture& picture) {
            const int changed = std::inner_product(picture.pixels.begin(), picture.pixels.end(), before.pixels.begin(),
                                                   0, std::plus(), unlike);
            EXPECT_LT(changed, std::ssize(picture.pixels) / 25);  // the people and the markers
            EXPECT_EQ(save_record.money > money, richer);
        });
    };
    auto fight = [&](int battle) -> Road& {
        return raise_battle(road.then([&] { money = save_record.money; }), battle);
    };
    win(fight(sample::BATTLE_WOOD)), back(true);
    fight(sample::BATTLE_STRAW_MAN).then([] { wm_reenter_at(island::ENTRY_QUAY); });  // the script's next words
    run_away(until_fight_begins(road)), back(false);
    until_fight_begins(fight(sample::BATTLE_WOOD)).then([] { btl_data.departed |= ENEMY_SIDE; });  // driven off
    open_main_menu(until_in_play(fight_on_by_blows(road))).press_until(Cancel, [] { return !wm_in_menu; });
    back(false);
    road.then([] { played_game.battle_options = BATTLE_NO_REWARDS; });
    win(fight(sample::BATTLE_WOOD)), back(false);
    road.play();
}

TEST(World, TheGroundOfAFightIsThatOfTheIsland) {
    Road road(GRAPHICS_MODE_HIGH);
    set_out(road);
    for (auto [name, battle, stage] : {std::tuple("downs", +sample::BATTLE_DOWNS, sample::STAGE_DOWNS),
                                       {"moor", sample::BATTLE_MOOR + 1, sample::STAGE_MOOR},
                                       {"waste", sample::BATTLE_WASTE + 2, sample::STAGE_WASTE},
                                       {"snow", sample::BATTLE_SNOW + 3, sample::STAGE_SNOW}}) {
        until_fight_begins(raise_battle(road, battle)).frames(30).picture(std::string("fight-on-") + name);
        road.check([=] { return btl_formation.setup.stage == stage; });
        until_in_play(run_away(road));
    }
    road.play();
}

TEST(World, ABattleByLevelEndsInTheWoodAndALostOneEndsTheGame) {
    Road road(GRAPHICS_MODE_LOW);
    const auto fight_into_the_wood = [&]() -> Road& {
        win(raise_battle(road, +sample::BATTLE_WOOD | WM_BATTLE_ENDS_IN_FIELD));
        return stands_at(arrive(road, sample::MAP_WOOD), -540, 0);
    };
    save_here(set_out(road));
    fight_into_the_wood().hold(Right, 30).then([] { fld_request_raise(REQ_GAME_OVER, 0); }).mode(MAIN_MODE_GAME_OVER);
    road.press_until(Confirm, [] { return app_next_mode != MAIN_MODE_GAME_OVER; });
    continue_outside(road);
    fight_into_the_wood().play();

    set_out(road).then([] {
        save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
        party_recompute_all();
        party_hp_sub(0, save_record.characters[0].hp - 1);
    });
    raise_battle(road, sample::BATTLE_WOOD).patience(20000).mode(MAIN_MODE_GAME_OVER).play();
}

TEST(World, TheSerpentCatchesAWalkerToTheBattlesMusic) {
    Road road(GRAPHICS_MODE_LOW);
    std::vector<int> songs;
    go(set_out(road), {{196, 152}, {196, 158}, {211.5f, 158}, {216, 157}, {217, 148}}).then([&] {
        snd_command_listen([&](const SoundRequest& request) {
            if (request.op >= SOUND_MUSIC_PLAY && request.op <= SOUND_MUSIC_CROSSFADE) songs.push_back(request.args[0]);
        });
    });
    until_in_play(win(stands_on(road, MARSH))).then([&] {
        EXPECT_EQ(songs, (std::vector{sample::SONG_WORLD_BATTLE, sample::SONG_VICTORY, sample::SONG_WORLD}));
        snd_command_listen(nullptr);
    });
    road.play();
}

TEST(World, TheSerpentLetsARiderGoAfterAFight) {
    Road road(GRAPHICS_MODE_LOW);
    board(go(set_out(road, CHAPTER_WINGS), {{196, 152}, {196, 155.4f}, {199.5f, 155.5f}}), TAME_BIRD);
    stands_on(go(road, {{204, 158}, {211.5f, 158}, {216, 157}, {216.2f, 152.3f}}), MARSH);
    until_in_play(run_away(until_fight_begins(road))).frames(90).check(in_play).play();
}

TEST(World, WithLateFramesAWalkEndsWhereThePunctualOneDoes) {
    Shared<Scene> scene;
    for (int delay_ms : {0, 40, 50}) {
        Road road(GRAPHICS_MODE_LOW);
        Ticks start = 0;
        double frames = 0;
        set_out(road).then([&] { start = clock_ticks(), frames = eng_context_get()->frames_counted; });
        auto slowly = [&, delay_ms] {
            return clock_sleep_ms(wm_mode.draw_enabled && wm_player_position().x % 7 == 0 ? delay_ms : 0), Left | Down;
        };
        road.steer(slowly, [] { return wm_player_position().z > 160 * CELL; }).frames(1);
        (delay_ms == 0 ? remember(road, scene) : is_as_it_was(road, scene)).then([&] {
            EXPECT_NEAR(double(clock_ticks() - start) / TICKS_PER_SECOND, 8 * CELL / 45 / 30.0, 0.9);
        });
        road.play();
    }
}

TEST(World, AMissingFileEndsTheGameWithASentenceAndQuittingInTheMenuIsClean) {
    Road road(GRAPHICS_MODE_LOW);
    open_main_menu(set_out(road)).play();
    continue_from_the_title(road.remove("data/wm/wm0.map"), sample::MAP_SQUARE)
        .steer([] { return Left; }, [] { return app_next_mode != MAIN_MODE_FIELD; });
    EXPECT_NE(road.ends().play(1).errors.find("WM0.MAP\" is missing"), std::string::npos);
}

class WorldWith : public testing::TestWithParam<DriverInMode> {};
INSTANTIATE_TEST_SUITE_P(, WorldWith,
                         testing::Values(DriverInMode{GRAPHICS_MODE_HIGH, DriverType::Direct3D},
                                         DriverInMode{GRAPHICS_MODE_LOW, DriverType::Software},
                                         DriverInMode{GRAPHICS_MODE_CENTRED, DriverType::OpenGL}),
                         [](auto& row) { return row.param.name(); });

TEST_P(WorldWith, TheSignpostChangesTheChapterAndTheSquareIsEnteredAgain) {
    Road road(GetParam().mode, GetParam().driver);
    const std::string name = "world-" + GetParam().name();
    set_out(road)
        .picture(name + "-above")
        .press(Camera)
        .press(Pause)
        .frames(12)
        .picture(name + "-chart")
        .press(Pause, 2);
    until_in_play(ask_sign(road, CHAPTER_SIGN, 3, name + "-question").frames(3)).picture(name + "-comet");
    road.check([] { return wm_entity_with(AIRSHIP) && !wm_entity_with(BUGGY); }).press(Camera);
    // The menu button, pressed on the very threshold, changes nothing.
    auto to_the_square = [] {
        return keys_towards({200, 152}) | (wm_entities.player->ground.trigger == VILLAGE_DOOR.trigger ? Menu : 0);
    };
    go(road, {{196, 154.5f}, {196, 152}}).steer(to_the_square, [] { return app_next_mode == MAIN_MODE_FIELD; });
    stands_at(arrive(road, sample::MAP_SQUARE), -250, -190).picture(name + "-square").play();
}

}  // namespace
