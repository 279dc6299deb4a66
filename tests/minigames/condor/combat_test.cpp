// Melee, projectiles, blasts, healing, and the enemy's choice of prey.
#include "minigames/condor/behaviour.h"
#include "minigames/condor/melee.h"
#include "minigames/condor/movement.h"
#include "minigames/condor/projectiles.h"
#include "tests/minigames/condor/battles.h"

namespace {

using enum CondorStrike;

int objects(Battle& battle) {
    return int(std::ranges::count(condor_units_in(battle.state, CONDOR_OBJECT_SLOTS), true, &CondorUnit::in_use));
}

TEST(CondorCombat, DamageGoesByTheTableInEightBits) {
    CondorData data = {.damage_percents = Bytes(40)};
    data.damage_percents[20 + 17] = 150;
    EXPECT_EQ(condor_damage_of(data, 21, 1, {.damage_class = 17}), 31);
    EXPECT_EQ(condor_damage_of(data, 200, 1, {.damage_class = 17}), 44);
    EXPECT_EQ(condor_damage_of(data, 200, 2, {.damage_class = 0}), 0) << "beyond the file";
}

TEST(CondorCombat, TheStagesOfAStrike) {
    struct Case {
        const char* what;
        std::function<void(Battle&, CondorUnit& victim)> prepare;
        std::vector<CondorStrike> stages;
        CondorBlow end;
    };
    const Case CASES[] = {
        {"plain", [](auto&, auto&) {}, {Swing, Hit, Recoil, Settle, None}, CondorBlow::Survived},
        {"the victim strikes too",
         [](auto&, auto& victim) { victim.anim = CONDOR_ANIM_STRIKE; },
         {Swing, Hit, Settle, None},
         CondorBlow::Survived},
        {"a kill", [](auto&, auto& victim) { victim.hp = 10; }, {Swing, Hit, Recoil, Settle, None}, CondorBlow::Killed},
        {"no scripts",
         [](Battle& battle, auto&) { battle.data.types[1].scripts = battle.data.types[17].scripts = {}; },
         {Swing, Hit, Recoil, Settle, None},
         CondorBlow::Survived},
    };
    for (const Case& row : CASES) {
        SCOPED_TRACE(row.what);
        Battle battle;
        CondorUnit &attacker = battle.add(1, {200, 600}), &victim = battle.add(17, {200, 640});
        row.prepare(battle, victim);
        attacker.opponent = victim.slot;
        attacker.strike = Begin;
        std::vector<CondorStrike> stages;
        CondorBlow blow = CondorBlow::GoesOn;
        for (int step = 0; step < 50 && blow == CondorBlow::GoesOn; step++) {
            blow = condor_melee_strike(battle.state, attacker, victim);
            if (stages.empty() || stages.back() != attacker.strike) stages.push_back(attacker.strike);
            condor_units_animate(battle.state);
        }
        const bool killed = row.end == CondorBlow::Killed;
        EXPECT_EQ(stages, row.stages);
        EXPECT_EQ(blow, row.end);
        EXPECT_EQ(victim.hp, killed ? 0 : 90);
        EXPECT_EQ(battle.state.numbers[0].value, 10);
        EXPECT_EQ(battle.state.enemy_count, killed ? 1 : 2);
        EXPECT_EQ(battle.state.alert == CondorMessage::EnemyFell, killed);
    }
}

TEST(CondorCombat, APairTakesTurnsAndTheWinnerMarchesOn) {
    Battle battle;
    CondorUnit &guard = battle.add(1, {256, 650}), &enemy = battle.add(17, {256, 700}, 0);
    guard.hp = 30;
    battle.until([&] { return battle.state.alert == CondorMessage::FightBegins; });
    EXPECT_EQ(enemy.place.y, 668);
    EXPECT_EQ(battle.state.focus, guard.slot);
    EXPECT_NEAR(battle.until([&] { return !battle.state.alert; }), 480, 1);
    battle.until([&] { return !guard.in_use; });
    EXPECT_EQ(enemy.hp, 70);
    EXPECT_EQ(battle.state.player_count, 0);
    battle.until([&] { return enemy.place.y < 600; });
}

TEST(CondorCombat, OneFadesAtATimeAndTheLeadersEndWins) {
    Battle battle;
    CondorUnit &soldier = battle.add(17, {200, 700}), &leader = battle.add(CONDOR_LEADER, {300, 700});
    for (CondorUnit* unit : {&soldier, &leader, &leader}) condor_unit_kill(battle.state, *unit);
    EXPECT_EQ(battle.state.enemy_count, 1);
    EXPECT_EQ(battle.until([&] { return !soldier.in_use; }), 41);
    EXPECT_EQ(battle.until(CondorScreen::Victory), 40);
    EXPECT_EQ(battle.until([&] { return battle.state.phase == CondorPhase::Won; }, BUTTON_CANCEL), 361);
}

TEST(CondorCombat, EachKindOfProjectile) {
    struct Case {
        int shooter;
        std::vector<CondorPoint> hit, missed;  // from the shooter
    };
    const Case CASES[] = {
        {CONDOR_ARCHER, {{0, 60}}, {{0, 90}}},
        {CONDOR_ROLLER, {{0, 40}, {5, 90}}, {{26, 65}, {0, 130}}},
        {CONDOR_TRIPLE_ROLLER, {{-26, 60}, {26, 60}}, {{40, 90}}},
        {CONDOR_LOBBER, {{0, 72}}, {{38, 72}, {0, 30}, {0, 110}}},
        {CONDOR_WIDE_LOBBER, {{0, 72}, {38, 72}}, {{-50, 72}, {0, 30}}},
    };
    constexpr CondorPoint SHOOTER = {250, 560};
    for (const Case& row : CASES) {
        SCOPED_TRACE(row.shooter);
        Battle battle;
        battle.data.types[row.shooter].reload_after_shot = 255;
        battle.add(row.shooter, SHOOTER);
        std::vector<CondorUnit*> enemies;
        for (const auto& places : {row.hit, row.missed})
            for (CondorPoint place : places) enemies.push_back(&battle.add(17, SHOOTER + place));
        battle.step(200);
        for (size_t i = 0; i < enemies.size(); i++) EXPECT_EQ(enemies[i]->hp, i < row.hit.size() ? 90 : 100) << i;
        EXPECT_EQ(objects(battle), 0);
    }
}

TEST(CondorCombat, AnEnemysArrowHitsOnlyItsOwnSide) {
    Battle battle;
    battle.data.types[19].range = 6;
    CondorUnit &guard = battle.add(1, {250, 600}), &in_the_way = battle.add(17, {250, 640});
    battle.add(19, {250, 690});
    battle.step(60);
    EXPECT_EQ(guard.hp, 100);
    EXPECT_EQ(in_the_way.hp, 90);
}

TEST(CondorCombat, ABombLiesUntilAnEnemyStepsOnIt) {
    Battle battle;
    CondorUnit& bomber = battle.add(CONDOR_BOMBER, {256, 600});
    battle.select(bomber);
    for (uint32_t button : {BUTTON_CONFIRM, BUTTON_DOWN, BUTTON_CONFIRM}) battle.press(button);
    battle.step(100);
    EXPECT_TRUE(bomber.bomb_out);
    EXPECT_EQ(objects(battle), 1) << "though it has no script";

    bomber.place.x = 150;
    CondorUnit& enemy = battle.add(17, {256, 704}, 0);
    battle.data.types[17].sight = 0;
    battle.until([&] { return !bomber.bomb_out; });
    battle.press(BUTTON_PAUSE);
    battle.step(40);
    EXPECT_EQ(enemy.hp, 90) << "a blast goes on during the pause";
    EXPECT_EQ(objects(battle), 0);
}

TEST(CondorCombat, AHealerWalksOverAndHealsToTheFull) {
    Battle battle;
    battle.data.types[CONDOR_HEALER].reload_after_shot = 5;
    CondorUnit &healer = battle.add(CONDOR_HEALER, {200, 600}), &patient = battle.add(1, {260, 600});
    patient.hp = 50;
    healer.task = CondorTask::GoToHeal, healer.action = CONDOR_MOVING | CONDOR_AIMING, healer.target = patient.slot;
    battle.until([&] { return patient.hp != 50; });
    EXPECT_EQ(patient.hp, 80);
    EXPECT_TRUE(battle.state.numbers[0].heals);
    battle.until([&] { return healer.task == CondorTask::Stand; });
    EXPECT_EQ(patient.hp, 100);
    EXPECT_EQ(healer.place.x, 240);
}

TEST(CondorCombat, TargetModes) {
    using enum CondorTargetMode;
    struct Case {
        CondorTargetMode mode;
        int type;
        std::array<int, 3> wounds;  // of the types 1, 3 and 4; the first is nearest by one distance only
        int choice;
    };
    constexpr Case CASES[] = {
        {CondorTargetMode::None, 17, {}, CONDOR_NOBODY},
        {Nearest, 17, {0, 9, 9}, 0},
        {MostDamaged, 17, {}, 0},
        {MostDamaged, 17, {1, 9, 9}, 2},
        {Favoured, 17, {0, 1, 9}, 1},
        {Favoured, 17, {0, 0, 9}, 0},
        {Favoured, 18, {9, 9, 1}, 2},
        {Favoured, 19, {0, 9, 1}, 1},
        {LastOneRuns, 17, {0, 9, 9}, 0},
    };
    for (const Case& row : CASES) {
        Battle battle;
        for (int i = 0; auto [type, place] : {std::pair{1, CondorPoint{251, 625}}, {3, {220, 670}}, {4, {280, 670}}})
            battle.add(type, place).hp -= row.wounds[i++];
        battle.add(2, {250, 600}).hp = 1;  // out of sight
        CondorUnit& enemy = battle.add(row.type, {250, 700});
        enemy.target_mode = row.mode;
        EXPECT_EQ(condor_choose_target(battle.state, enemy), row.choice) << &row - CASES;
    }
}

TEST(CondorCombat, TheLastOneRunsByAnotherRoute) {
    for (auto [route, escape] : {std::pair{0x16, 2}, {1, 10}}) {
        Battle battle;
        battle.data.routes[escape] = {{}, {}, {300, 600}};
        CondorUnit& last = battle.state.units[39];
        last.route = route, last.target_mode = CondorTargetMode::LastOneRuns;
        battle.step(60);
        EXPECT_EQ(last.goal, (CondorPoint{300, 600}));
    }
}

TEST(CondorCombat, TheLastOneStaysWhereNoRouteLeadsOn) {
    Battle battle;
    CondorUnit& last = battle.state.units[39];
    last.target_mode = CondorTargetMode::LastOneRuns;
    battle.step(60);
    EXPECT_EQ(last.place, (CondorPoint{390, 790}));
    EXPECT_TRUE(last.alive());
}

TEST(CondorCombat, AlarmAndLimitFollowTheFronts) {
    Battle battle;
    battle.step();
    EXPECT_EQ(battle.state.deploy_limit, 480);
    battle.add(1, {150, 700});
    battle.add(17, {300, 508});
    battle.step();
    EXPECT_EQ(battle.state.deploy_limit, 764);
    EXPECT_EQ(battle.state.alarm, 86);
}

}  // namespace
