// Every vehicle and map: boarded, taken where only it can go, refused where it can't, and left.
#include "sample/content/battle/battles.h"
#include "tests/road/fight_steps.h"
#include "tests/road/world_steps.h"
#include "tests/road/yard_steps.h"
#include "world/currents.h"
#include "world/entities/boarding.h"
#include "world/steps.h"
#include "world/terrain/streaming.h"

namespace {

using namespace island;

struct Vehicles : testing::Test {
    Road road{GRAPHICS_MODE_LOW};

    // It tries for long enough to get there.
    Road& is_refused(Spot spot, std::source_location where = std::source_location::current()) {
        head_for(road, spot, [polls = 0]() mutable { return ++polls > 120; });
        return road.check([=] { return wm_flat_length(way_to(spot)) > 600; }, where);
    }

    Road& to_the_birds(int chapter) {
        return go(set_out(road, chapter), {{196, 152}, {196, 155.4f}, {199.5f, 155.5f}});
    }
    Road& to_the_quay(int chapter) { return go(set_out(road, chapter), {{196, 152}, {196, 159}, {195, 162}}); }
};

TEST_F(Vehicles, OnlyTheBuggyCrossesTheFordAndItCannotBeLeftThere) {
    go(set_out(road), {{195, 151}, {194, 142}});
    is_refused({194, 139});
    board(go(road, {{194.5f, 149}}), BUGGY);
    read_page(head_for(road, {194.5f, 153.7f}, window_is_open), "world-driver").until(in_play);
    alight(stands_on(go(road, {{194, 140}}), FORD), BUGGY);
    is_refused({199, 140});
    stands_on(alight(go(road, {{194, 140}, {194, 133}}).picture("world-buggy-desert"), 0), DESERT);
    road.check([] { return wm_distance(wm_player_position(), wm_entity_with(BUGGY)->position) > 250; }).play();
}

TEST_F(Vehicles, TheWildBirdRunsOffWhenItIsLeft) {
    go(board(to_the_birds(CHAPTER_WHEELS), WILD_BIRD), {{199, 161}});
    is_refused({199, 166});
    alight(go(road, {{199, 160}}), 0).frames(15).picture("world-bird-runs-off");
    road.until([] { return !wm_entity_with(WILD_BIRD); }).frames(2);
    road.check([] { return wm_camera.orbit_mode == ORBIT_FREE && wm_entities.player->forced_anim == 0; });
    go(road, {{199, 158}}).play();
}

TEST_F(Vehicles, TheTameBirdGoesWhereItsFeedLetsItAndFliesInTheAirship) {
    go(board(to_the_birds(CHAPTER_WINGS), TAME_BIRD), {{201, 158}, {199, 162}});
    is_refused({199, 166});
    ask_sign(go(alight(go(road, {{197, 158}}), 0), {{195.6f, 158.6f}, {194.5f, 158}}), BIRD_SIGN, 5);
    read_page(road.until(window_is_open), "world-feed").until(in_play);
    stands_on(go(board(road, TAME_BIRD), {{199, 159}, {199, 171}}), SEA).frames(30).picture("world-bird-at-sea");
    alight(road, TAME_BIRD).check([] { return wm_player_position().y == -250; });

    go(board(go(road, {{199, 162}}), AIRSHIP), {{232, 142}}).frames(20);
    alight(road, TAME_BIRD).check([] { return wm_entities.player->stored && wm_camera.view_mode == VIEW_ABOVE; });
    alight(road.hold(Down, 12), 0).check([] { return wm_boarding.riders.empty(); }).play();
}

TEST_F(Vehicles, WhoMountsTheTameBirdOnABridgeCanWalkAfterTheRide) {
    go(board(to_the_birds(CHAPTER_WINGS), TAME_BIRD), {{204, 158}});
    head_for(road, {209, 158}, [] { return wm_player_position().x > 207.7f * CELL; });
    go(alight(road, 0), {{208.6f, 158}}).hold_until(Left, [] { return wm_entities.player->contact; });
    go(board(stands_on(road, BRIDGE), TAME_BIRD), {{204, 158}});
    go(alight(road, 0), {{204, 160}}).play();
}

TEST_F(Vehicles, TheBoatCrossesTheWorldsEdgeToTheBridgeThatSwings) {
    board(go(to_the_quay(CHAPTER_WHEELS), {{202, 163}}), PLANE);
    alight(road.hold(Down, 10), PLANE);  // away from the beach
    go(road, {{211, 166},
              {215, 172},
              {219, 176.3f},
              {230, 181},
              {244, 175.5f},
              {252, 162},
              {251, 150},
              {268, 146},
              {287, 148}});
    is_refused({287, 156});
    go(road, {{287, 148}, {18, 151}, {33, 148}, {41, 148}}).hold(Down, 20);
    stands_on(alight(road, 0), BANK);
    go(road, {{43, 151.5f}, {45.1f, 151}, {45.1f, 148}}).press(Menu).then([] {
        const auto& vertices = wm_mesh_resident({5, 18})->vertices;
        EXPECT_TRUE(std::ranges::any_of(vertices, [](auto& vertex) { return vertex.shown.x != vertex.position.x; }));
        EXPECT_TRUE(wm_entities.player->ground.type == SWINGING_BRIDGE && wm_mode.step == STEP_PLAY);
    });
    go(road.picture("world-swinging-bridge"), {{45.1f, 144.5f}})
        .until([] { return wm_currents.strengths[0] == 0; })
        .play();
}

TEST_F(Vehicles, ThePlaneTakesOffBetweenTheBuoysAndLandsOnlyOnShallows) {
    board(go(to_the_quay(CHAPTER_WHEELS), {{202, 163}}), PLANE);
    until_in_play(head_for(road, {203, 169}, [] { return wm_entities.player->airborne; }).frames(2));
    go(road, {{200, 157}}).picture("world-plane-aloft").then([] { wm_leave_to_battle(sample::BATTLE_STRAW_MAN); });
    until_in_play(run_away(until_fight_begins(road))).frames(20);
    alight(road, PLANE).check([] { return wm_entities.player->airborne && wm_player_position().y > 1800; });
    go(road, {{205, 167.5f}}).frames(20);
    alight(road, PLANE).check([] { return !wm_entities.player->airborne && wm_player_position().y == 0; }).play();
}

TEST_F(Vehicles, TheSecondAirshipCrossesThePeaksAndLandsOnTheNewIslet) {
    board(go(to_the_birds(CHAPTER_COMET), {{199.5f, 159}}), AIRSHIP);
    go(road, {{202, 117}, {186, 128}}).frames(20);
    for (int turn = 0; turn < 24; turn++) {
        road.hold(Left, 5).frames(10).look([](const Picture& picture) {
            const size_t quarter = picture.pixels.size() / 4;
            EXPECT_EQ(std::ranges::count(std::span(picture.pixels).subspan(quarter, quarter), 0), 0)
                << "black between the sky and far land";
        });
    }
    stands_on(go(road, {{222, 109}}).picture("world-over-the-peaks").frames(20), MOUNTAIN);
    alight(road, AIRSHIP).press(Menu).until(window_is_open);
    read_page(road, "world-airship-keys").until(in_play);
    stands_on(go(road, {CRATER_MIDDLE}).frames(20), CRATER).press(Cancel).until([] { return wm_camera.shaking; });
    read_page(road).until(in_play);
    go(road, {{176, 177}}).frames(20);
    alight(road, 0).picture("world-islet").play();
}

TEST_F(Vehicles, TheSubmarineDivesPassesTheWreckSurfacesAndDocks) {
    board(to_the_quay(CHAPTER_WINGS), SUBMARINE);
    is_refused({201, 166});
    stands_on(go(road, {{195, 167}, {195, 176}}), SEA).hold(Cancel, 300).check([] { return wm_on(MapKind::Deep); });
    until_in_play(road).hold(Up, 15).check([] { return wm_player_position().y < -3300; });
    read_page(head_for(road, WRECK_PLACE, window_is_open), "world-wreck");
    until_in_play(road).press(Cancel).until([] { return wm_on(MapKind::Main); });
    go(until_in_play(road).press(Camera), {{195, 175}, {195, 164.4f}}).hold(Up, 15);
    stands_on(alight(road, 0), BEACH).play();
}

TEST_F(Vehicles, TheWarshipSailsRoundTheBay) {
    ask_sign(go(set_out(road), {{196, 152}, {196, 161}}), VOYAGE_SIGN, 1);
    road.until([] { return wm_player_model() == WARSHIP && wm_player_position().x > 200 * CELL; });
    until_in_play(road).check([] { return wm_player_model() == 0 && wm_entity_with(BUGGY); });
    road.check([] { return wm_camera.view_mode == VIEW_ABOVE; }).play();
}

TEST_F(Vehicles, InTheSnowfieldPolesOutlastABattleAndGustsTurnTheView) {
    go(set_out(road), {{196, 152}, {196, 148}}).press(Camera).frames(20);
    ask_sign(road, PASS_SIGN, 1).until([] { return wm_on(MapKind::Small); });
    until_in_play(read_page(road));
    for (int pole = 0; pole < 2; pole++) road.hold(Up, 12).press(Confirm);
    WmVector planted;
    road.hold(Left, 10).picture("world-poles").then([&] {
        planted = wm_entity_with(FIRST_POLE + 1)->position;
        wm_go_up();  // there is nothing to rise from
        wm_leave_to_battle(sample::BATTLE_STRAW_MAN);
    });
    until_in_play(run_away(until_fight_begins(road))).check([&] {
        return wm_entity_with(FIRST_POLE + 1)->position == planted;
    });
    head_for(road, {32, 18}, [] {
        return wm_camera.target_angle > 400 && wm_camera.target_angle < 3600;
    }).picture("world-gust");
    until_in_play(head_for(road, {32, 18}, [] { return wm_on(MapKind::Main); }))
        .check([] { return !wm_entity_with(FIRST_POLE) && wm_camera.view_mode == VIEW_BEHIND; })
        .play();
}

}  // namespace
