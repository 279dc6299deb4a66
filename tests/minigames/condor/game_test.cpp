// Whole games in the sample's pass, and its files.
#include <random>

#include "minigames/condor/mesh.h"
#include "minigames/condor/movement.h"
#include "minigames/condor/orders.h"
#include "tests/minigames/condor/battles.h"
#include "tests/minigames/condor/commander.h"
#include "tests/support/log.h"

namespace {

struct Result {
    int lost, units_left, enemies_beaten, enemies_left;
    uint32_t money;
    bool operator==(const Result&) const = default;
};

Result play(int stage, uint32_t money, const std::vector<Purchase>& line) {
    Battle battle(sample_pass(), stage, money);
    for (int step = 0; step < 60000 && !battle.state.is_over(); step++)
        battle.step(1, commander_buttons(battle.state, line));
    EXPECT_TRUE(battle.state.is_over());
    condor_save_result(battle.state);
    return {save_var(VAR_CONDOR_LOST), save_var(VAR_CONDOR_UNITS_LEFT), save_var(VAR_CONDOR_ENEMIES_BEATEN),
            save_var(VAR_CONDOR_ENEMIES_LEFT), save_record.money};
}

TEST(CondorGame, AMixedLineWins) {
    const Result result = play(0, 6000, MIXED_LINE);
    EXPECT_EQ(result.lost, 0);
    EXPECT_EQ(result.enemies_beaten, 10);
    EXPECT_GE(result.units_left, 6);
    EXPECT_EQ(result.money, 6000u - MIXED_LINE_PRICE);
    EXPECT_EQ(play(2, 6000, MIXED_LINE).lost, 0);
    EXPECT_EQ(play(0, 6000, {MIXED_LINE.begin(), MIXED_LINE.begin() + 6}).lost, 1) << "with the east way open";
}

TEST(CondorGame, DoingNothingLoses) {
    EXPECT_EQ(play(0, 400, {}), (Result{1, 0, 0, 10, 400}));
    EXPECT_EQ(play(0, 399, {}), (Result{1, 0, 0, 1, 399}));
}

TEST(CondorGame, EveryEnemyOfEveryStageReachesTheMill) {
    for (int stage = 0; stage < CONDOR_STAGES; stage++) {
        Battle battle(sample_pass(), stage, 1000);
        CondorState& state = battle.state;
        state.visit.preparing = false;
        size_t arrived = 0;
        for (int step = 0; step < 15000; step++) {
            battle.step();
            for (CondorUnit& enemy : condor_units_in(state, CONDOR_ENEMY_SLOTS)) {
                ASSERT_FALSE(enemy.alive() && enemy.blocked) << enemy.place.x << "," << enemy.place.y;
                if (!enemy.alive() || enemy.place != CondorPoint{304, 416}) continue;
                condor_unit_kill(state, enemy);
                arrived++;
            }
            state.outcome = CondorOutcome::Open, state.screen = CondorScreen::Map, state.time_stop = false;
        }
        EXPECT_EQ(arrived, battle.data.waves[stage].size()) << stage;
    }
}

TEST(CondorGame, AChiefWhoWasLuredDownAnotherWayComesToTheMill) {
    Battle battle(sample_pass(), 0, 1000);
    CondorUnit& chief = *condor_unit_spawn(battle.state, CONDOR_ENEMY_SLOTS, {CONDOR_LEADER, {120, 810}});
    chief.waypoint = 5;
    condor_unit_reaim(battle.data, chief);
    for (int step = 0; step < 2000; step++) condor_unit_move(battle.state, chief);
    EXPECT_EQ(chief.place, (CondorPoint{304, 416}));
}

// Walkers may stand in the cracks of the mesh, and a step beyond its border.
bool is_on_ground(const CondorData& data, CondorPoint place) {
    for (int x : {0, -1, 1})
        for (int y : {0, -1, 1})
            if (condor_mesh_find(data, place + CondorPoint{x, y}) != CONDOR_NO_REGION) return true;
    return false;
}

TEST(CondorGame, WhoIsSentSomewhereKeepsToTheGroundAndToTheOrder) {
    std::mt19937 random(5);
    const CondorData pass = sample_pass();
    for (int round = 0; round < 10; round++) {
        Battle battle(pass, round % 7, 20000);
        CondorState& state = battle.state;
        while (state.visit.preparing) battle.step(1, commander_buttons(state, MIXED_LINE));
        battle.until(CondorScreen::Map);
        for (int order = 0; order < 60 && state.outcome == CondorOutcome::Open; order++) {
            CondorUnit& unit = state.units[random() % std::size(MIXED_LINE)];
            const CondorPoint goal = {int(random() % 512), int(400 + random() % 500)};
            if (unit.alive() && unit.kind <= CondorKind::Archer && condor_mesh_find(pass, goal) != CONDOR_NO_REGION) {
                state.selected = unit.slot, state.target = goal, state.target_kind = CondorTargetKind::Ground;
                condor_order_give(state);
            }
            battle.fight(120);
            for (const CondorUnit& each : condor_units_in(state, CONDOR_PLAYER_SLOTS)) {
                if (!each.alive()) continue;
                EXPECT_TRUE(is_on_ground(pass, each.place)) << each.place.x << "," << each.place.y;
                EXPECT_TRUE(each.task != CondorTask::Walk || each.goal);
            }
        }
    }
}

// The commander gets the games going; the random buttons come in bursts.
TEST(CondorGame, RandomButtonsBreakNothing) {
    constexpr uint32_t BUTTONS[] = {BUTTON_CONFIRM,
                                    BUTTON_CONFIRM,
                                    BUTTON_CONFIRM,
                                    BUTTON_CONFIRM,
                                    BUTTON_CANCEL,
                                    BUTTON_UP,
                                    BUTTON_DOWN,
                                    BUTTON_LEFT,
                                    BUTTON_RIGHT,
                                    BUTTON_SWITCH,
                                    BUTTON_PAUSE,
                                    BUTTON_ASSIST,
                                    BUTTON_PAGE_DOWN,
                                    0,
                                    0,
                                    0};
    const char* wanted = std::getenv("VELMORA_SOAK");
    const int steps = 100000 * (wanted ? std::atoi(wanted) : 1);
    std::mt19937 random(7);
    std::set<CondorScreen> seen;
    for (int step = 0; step < steps;) {
        Battle battle(sample_pass(), int(random() % 7), 20000);
        CondorState& state = battle.state;
        while (state.visit.preparing) battle.step(1, commander_buttons(state, MIXED_LINE));
        uint32_t buttons = 0;
        for (int still = 0; !state.is_over() && step < steps; step++) {
            if (random() % 4 == 0)
                buttons = BUTTONS[random() % 16] | (random() % 8 ? 0 : random() & (0xFFFF & ~BUTTON_MENU));
            if (random() % 40000 == 0) buttons = BUTTON_MENU;
            const int time = state.battle_steps;
            battle.step(1, step % 1000 < 500 ? buttons : commander_buttons(state, {}) | (still > 200 ? buttons : 0));
            seen.insert(state.screen);
            still = state.battle_steps == time ? still + 1 : 0;
            ASSERT_LT(still, 5000) << "time stands still on screen " << int(state.screen);
            ASSERT_EQ(state.player_count,
                      std::ranges::count_if(condor_units_in(state, CONDOR_PLAYER_SLOTS), &CondorUnit::alive));
            ASSERT_EQ(state.enemy_count,
                      std::ranges::count_if(condor_units_in(state, CONDOR_ENEMY_SLOTS), &CondorUnit::alive));
            ASSERT_LE(state.visit.money, 20000u);
        }
    }
    EXPECT_GE(seen.size(), 13u);
}

TEST(CondorGame, WavesWaitForRoom) {
    Battle battle;
    CondorState& state = battle.state;
    battle.data.waves[0] = {{17, {200, 700}, 1, 1}, {18, {200, 700}, 1, 1}, {18, {300, 700}, 1, 1}};
    EXPECT_EQ(battle.until([&] { return state.next_wave == 1; }), 30);
    battle.step(50);
    EXPECT_EQ(state.next_wave, 1);
    state.units[20].place.x = 150;
    battle.step(2);
    EXPECT_EQ(state.enemy_count, 4);
    EXPECT_EQ(state.units[22].serial, 2);
}

// What is accepted must be safe to play.
TEST(CondorGame, DamagedFilesAreRefusedOrHarmless) {
    const CondorData sound = sample_pass();
    std::mt19937 random(3);
    for (auto [name, parse] : {std::pair{"data.bin", &condor_data_parse},
                               {"camera.bin", condor_camera_parse},
                               {"vert.bin", condor_regions_parse}}) {
        const Bytes whole = lgp_load(name, LGP_CONDOR).value();
        for (int round = 0; round < 24; round++) {
            CondorData data = sound;
            data.waves = {};
            EXPECT_FALSE(parse(ByteView(whole).first(whole.size() * round / 32), data)) << name << round;

            Bytes file = whole;
            for (size_t i = 0; i <= file.size() / 200; i++) file[random() % file.size()] = uint8_t(random());
            data = sound;
            if (parse == condor_data_parse) data.waves = {}, data.routes = {};
            if (!parse(file, data)) continue;
            Battle battle(data, 0, 6000);
            for (const Purchase& unit : MIXED_LINE) battle.state.visit.carried.push_back({unit.type, unit.place, 0});
            battle.state.visit.preparing = false;
            condor_deploy_initial(battle.state);
            battle.fight(4000);
        }
    }
}

TEST(CondorGame, WhatNobodyUsesMayBeLeftOutAndWhatIsOddCostsOnlyItself) {
    constexpr size_t ROUTES_AT = 4, WAVES_AT = 10, ENTRY_SIZE = 8;
    const CondorData sound = sample_pass();
    Bytes file = lgp_load("data.bin", LGP_CONDOR).value();
    const size_t routes = ByteReader(file, ROUTES_AT).u16(), wave = ByteReader(file, WAVES_AT).u16();
    sample::put_u16(file, routes + 2 * CONDOR_ESCAPE_ROUTE, 0xFFFF);
    sample::put_u16(file, routes + 2 * 3, 0xFFFF);
    sample::put_u16(file, WAVES_AT + 2 * 6, 0xFFFF);
    file[wave + ENTRY_SIZE] = 5;          // a type
    file[wave + 2 * ENTRY_SIZE + 3] = 3;  // a route
    LogCapture log;
    CondorData data;
    ASSERT_TRUE(condor_data_parse(file, data));
    EXPECT_EQ(log.take(), "data.bin: stage 0 goes without 2 enemies of no type or route\n");
    EXPECT_EQ(data.waves[0].size(), sound.waves[0].size() - 2);
    EXPECT_EQ(data.waves[5].size(), sound.waves[5].size());
    EXPECT_TRUE(data.waves[6].empty());
}

}  // namespace
