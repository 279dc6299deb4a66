// Steps, headings, the walk mesh and the view's movements.
#include "minigames/condor/movement.h"

#include "minigames/condor/cursor.h"
#include "minigames/condor/mesh.h"
#include "tests/minigames/condor/battles.h"

namespace {

TEST(CondorMovement, StepsAndHeadings) {
    struct Case {
        CondorPoint way, step;
        int heading;
    };
    constexpr Case CASES[] = {
        {{0, 0}, {256, 1}, 3074},      {{0, 9}, {1, 256}, 4094},        {{-5, 10}, {-128, 256}, 256},
        {{-10, 5}, {-256, 128}, 768},  {{-10, -5}, {-256, -128}, 1280}, {{-5, -10}, {-128, -256}, 1792},
        {{1, -1000}, {1, -256}, 2050}, {{10, -5}, {256, -128}, 2816},   {{7, 7}, {256, 256}, 3584},
    };
    for (const Case& row : CASES) {
        const CondorPoint step = condor_step_toward({50, 50}, CondorPoint{50, 50} + row.way);
        EXPECT_EQ(step, row.step);
        EXPECT_EQ(condor_step_heading(step), row.heading);
    }
    for (int heading = 0; heading < 4096; heading += 50)
        EXPECT_LE(condor_wrap_heading(condor_step_heading(condor_heading_step(heading)) - heading + 2), 4) << heading;
    EXPECT_EQ(condor_heading_vector(512, 100), (CondorPoint{-71, 70}));
}

TEST(CondorMovement, TheMeshHoldsWhatIsInside) {
    const CondorData data = open_field();
    const std::pair<CondorPoint, int> CASES[] = {{{120, 520}, 0}, {{380, 780}, 1},  {{251, 651}, 1}, {{249, 649}, 0},
                                                 {{99, 600}, -1}, {{401, 600}, -1}, {{200, 801}, -1}};
    for (auto [place, region] : CASES) {
        EXPECT_EQ(condor_mesh_find(data, place), region) << place.x;
        EXPECT_EQ(condor_mesh_find_near(data, 0, place), region) << place.x;
    }
}

TEST(CondorMovement, AWalkerMeetsItsGoalExactlyAndSaysSo) {
    for (CondorPoint goal : {CondorPoint{390, 700}, {251, 520}, {110, 601}, {250, 700}, {390, 600}}) {
        Battle battle;
        CondorUnit& unit = battle.add(1, {250, 600});
        unit.fraction = {255, 255};  // left over from another walk
        unit.task = CondorTask::Walk;
        condor_unit_head_to_goal(unit, goal);
        battle.until([&] { return battle.state.alert == CondorMessage::Arrived; });
        EXPECT_EQ(unit.place, goal);
        EXPECT_EQ(unit.region, condor_mesh_find(battle.data, goal));
        EXPECT_EQ(unit.task, CondorTask::Stand);
    }
}

TEST(CondorMovement, AtTheBorderItSlidesTheNearerWay) {
    for (auto [goal, sense] : {std::pair{CondorPoint{380, 400}, 1}, {{120, 400}, -1}}) {
        Battle battle;
        CondorUnit& unit = battle.add(1, {250, 505});
        unit.task = CondorTask::Walk;
        condor_unit_head_to_goal(unit, goal);
        battle.until([&] { return unit.blocked; });
        const int x = unit.place.x;
        for (int step = 0; step < 40; step++) {
            battle.step();
            ASSERT_GE(unit.place.y, 500);
        }
        EXPECT_GT((unit.place.x - x) * sense, 15);
    }
}

TEST(CondorMovement, WithoutAnOpenEdgeItTriesDetoursOrStays) {
    for (auto [size, moves] : {std::pair{300, true}, {1, false}}) {
        Battle battle;
        CondorUnit& unit = battle.add(1, {250, 500});
        battle.data.regions = {battle.data.regions[0]};
        CondorRegion& only = battle.data.regions[0];
        only.neighbours = {0, 0, 0};
        only.low = unit.place - CondorPoint{size - 1, 0}, only.high = unit.place + CondorPoint{size - 1, size - 1};
        condor_unit_head_to_goal(unit, {250, 400});
        condor_unit_move(battle.state, unit);
        EXPECT_TRUE(unit.blocked);
        EXPECT_EQ(unit.place != (CondorPoint{250, 500}), moves);
        EXPECT_GE(unit.place.y, 500);
    }
}

TEST(CondorMovement, AnEnemyWalksItsRouteToTheEnd) {
    Battle battle;
    CondorUnit& enemy = battle.add(17, {256, 704}, 0);
    EXPECT_EQ(enemy.goal, (CondorPoint{256, 512})) << "the waypoint under its feet is skipped";
    EXPECT_NEAR(battle.until([&] { return !enemy.goal; }), 192, 2);
    EXPECT_EQ(enemy.heading, CONDOR_HEADING_UP);

    enemy.place = {256, 600}, enemy.waypoint = 1;
    condor_unit_route_fallback(battle.data, enemy);
    EXPECT_EQ(enemy.goal, (CondorPoint{256, 512})) << "one that lies behind is skipped after a chase";
}

// Only a fight can have led it there.
TEST(CondorMovement, AnEnemyPastItsRoutesEndTurnsBackToIt) {
    Battle battle;
    CondorUnit& enemy = battle.add(17, {250, 510}, 0);
    enemy.waypoint = 2;
    condor_unit_route_fallback(battle.data, enemy);
    for (int step = 0; step < 200; step++) condor_unit_move(battle.state, enemy);
    EXPECT_EQ(enemy.place, (CondorPoint{256, 512}));
}

TEST(CondorMovement, TheCursorScrollsTheViewUpToTheMapsEdge) {
    struct Case {
        CondorPoint view, cursor;
        uint32_t buttons;
        CondorPoint stride, new_view, new_cursor;
    };
    constexpr Case CASES[] = {
        {{96, 300}, {256, 404}, BUTTON_UP | BUTTON_RIGHT, {1, 1}, {97, 299}, {257, 403}},
        {{192, 300}, {450, 404}, BUTTON_LEFT, {1, 1}, {192, 300}, {449, 404}},
        {{192, 804}, {512, 1008}, BUTTON_DOWN | BUTTON_RIGHT, {1, 1}, {192, 804}, {512, 1008}},
        {{3, 0}, {163, 2}, BUTTON_LEFT | BUTTON_UP, {10, 5}, {0, 0}, {153, 0}},
    };
    for (const Case& row : CASES) {
        CondorState state = {.view = row.view, .cursor = row.cursor};
        condor_point_move(state, state.cursor, row.buttons, row.stride);
        EXPECT_EQ(state.view, row.new_view);
        EXPECT_EQ(state.cursor, row.new_cursor);
    }
    Battle battle;
    battle.step(5, BUTTON_RIGHT);
    EXPECT_EQ(battle.state.cursor.x, 256 + 1 + 1 + 2 + 4 + 4);
}

TEST(CondorMovement, AScrollCarriesSoonerBackwards) {
    for (auto [way, steps, moved] :
         {std::tuple{CondorPoint{10, 3}, 11, CondorPoint{11, 3}}, {{-10, -3}, 10, {-10, -3}}}) {
        CondorState state = {.view = {96, 300}, .cursor = {256, 404}};
        condor_scroll_start(state, {}, way);
        int count = 1;
        while (!condor_scroll_advance(state, state.cursor)) count++;
        EXPECT_EQ(count, steps);
        EXPECT_EQ(state.cursor - (CondorPoint{256, 404}), moved);
    }
}

}  // namespace
