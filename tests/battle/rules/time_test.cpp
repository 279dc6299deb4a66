// Gauges, turns and the statuses that time ends. At the test's battle speed an actor's time runs 182 units a tick.
#include "battle/rules/gauges.h"
#include "battle/rules/items.h"
#include "state/battle_display.h"
#include "tests/battle/rules/bout.h"

namespace {

using Ints = std::vector<int>;

constexpr int TICKS_OF_A_FRAME = 4;
const Bytes STRIKE = {0x60, COMMAND_ENEMY_ATTACK, 0x61, 0, 1, 0x92, 0x73};

Ints actors_shown(const Bout& bout) {
    Ints actors;
    for (const Shown& shown : bout.driver.shown)
        if (shown.entry.kind == RESULT_ACTION) actors.push_back(shown.entry.actor);
    return actors;
}

Ints ready() { return {btl_queues.ready.begin(), btl_queues.ready.begin() + btl_queues.ready_count}; }

void start_with_all_ready(Bout& bout, uint16_t options = 0) {
    bout.setup.layout = LAYOUT_FIRST_STRIKE;
    bout.start(options);
    ASSERT_EQ(ready(), (Ints{0, 1, 2}));
}

TEST(Gauges, FillByDexterityAndStatus) {
    struct Case {
        int row;
        Statuses status;
        int speed;
    };
    const Case cases[] = {{FOE, 0, 182},
                          {HERO, 0, 182},
                          {FOE, STATUS_QUICK, 364},
                          {FOE, STATUS_QUICK | STATUS_SLUGGISH, 91},
                          {HERO, STATUS_DROWSY, 0},
                          {HERO, STATUS_CAPTIVE, 0},
                          {OTHER_FOE, 0, 91}};
    for (const Case& each : cases) {
        Bout bout;
        bout.foe.dexterity = 82;
        bout.scene.enemies[1].dexterity = 41;
        bout.start();
        bout.give(each.row, each.status);
        btl_timing(each.row).gauge = 0;
        btl_atb_tick();
        EXPECT_EQ(btl_timing(each.row).gauge, each.speed) << each.row << " " << each.status;
    }
}

TEST(Gauges, BeginByTheLayout) {
    struct Case {
        BattleLayout layout;
        int member, enemy;
        std::array<RowMask, 3> groups;
        RowMask turned, back_row;
        Ints messages;
    };
    const Case cases[] = {
        {LAYOUT_FACE_TO_FACE, 0xE000, 0xE000, {0x07, 0x30, 0}, 0x30, 0x02, {}},
        {LAYOUT_FIRST_STRIKE, 0xFFFE, 0x4040 / 8, {0x07, 0x30, 0}, 0, 0x02, {50}},
        {LAYOUT_AMBUSH, 0, 0xF000, {0x30, 0x07, 0}, 0x07, 0x05, {51}},
        {LAYOUT_SURROUNDING, 0xFFFE, 0x4040 / 8, {0x05, 0x30, 0x02}, 0x22, 0, {52}},
        {LAYOUT_SURROUNDED, 0, 0xF000, {0x10, 0x07, 0x20}, 0x22, 0, {53}},
        {LAYOUT_SURROUNDING_MIRRORED, 0xFFFE, 0x4040 / 8, {0x02, 0x30, 0x05}, 0x25, 0, {52}},
        {LAYOUT_NO_ROWS, 0xE000, 0xE000, {0x07, 0x30, 0}, 0x30, 0, {}},
        {BattleLayout(9), 0xE000, 0xE000, {0x07, 0x30, 0}, 0x30, 0x02, {}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(int{each.layout});
        Bout bout;
        bout.setup.layout = each.layout;
        bout.entries[1].z = 1700;
        bout.entries[1].flags |= ACTOR_FAR_FLANK;
        save_record.characters[FRIEND].flags = 0;
        bout.driver.loading_frames = 2;
        bout.write_scene();
        bout.driver.begin(0);
        bout.driver.frame();
        EXPECT_EQ(btl_timing(HERO).gauge, each.member);
        EXPECT_EQ(btl_timing(FOE).gauge, each.enemy);
        EXPECT_EQ(btl_masks.groups, each.groups);
        for (int row : RowsOf{btl_state.present}) {
            EXPECT_EQ(bool(btl_record(row).flags & ACTOR_TURNED_ROUND), row_in(each.turned, row)) << row;
            EXPECT_EQ(btl_displays[row].back_row, row_in(each.back_row, row)) << row;
        }
        bout.settle();
        EXPECT_EQ(bout.messages(), each.messages);
    }
}

TEST(Gauges, StandByTheTimeMode) {
    struct Case {
        int mode, window;
        bool stands_for_window, stands_for_action;
    };
    const Case cases[] = {{0, 6, false, false}, {1, 6, false, true}, {2, 6, true, true}, {2, 1, false, true}};
    for (const Case& each : cases) {
        Bout bout;
        save_record.options = each.mode << 6;
        start_with_all_ready(bout);
        bout.driver.focused_window = each.window;
        bout.settle();
        EXPECT_EQ(btl_time_halted(), each.stands_for_window);

        bout.driver.focused_window = -1;
        bout.driver.playing_frames = 100;
        for (int row : {HERO, FRIEND}) btl_action_queue_push(row, COMMAND_ATTACK, 0, row_bit(FOE));
        bout.driver.frames(0x4000 / 91 / TICKS_OF_A_FRAME - 2);
        EXPECT_FALSE(btl_time_halted());
        bout.driver.frames(8);
        EXPECT_EQ(btl_time_halted(), each.stands_for_action);
        bout.driver.frames(100);  // nobody waits behind the second
        EXPECT_FALSE(btl_time_halted());
    }
}

TEST(Turns, GoByPriorityAndThenByWhoChoseFirst) {
    Bout bout;
    start_with_all_ready(bout);
    btl_ready_queue_rotate();
    EXPECT_EQ(ready(), (Ints{1, 2, 0}));
    btl_action_queue_push(THIRD, COMMAND_ATTACK, 0, row_bit(FOE));
    btl_action_queue_push(FRIEND, COMMAND_ATTACK, 0, row_bit(FOE));
    btl_action_queue_push(HERO, COMMAND_LIMIT, 0, row_bit(FOE));
    EXPECT_EQ(btl_ready_queue_head(), NO_ACTOR);
    bout.driver.frames(6);
    EXPECT_EQ(actors_shown(bout), (Ints{HERO, THIRD, FRIEND}));
    for (int row : RowsOf{MEMBER_ROWS}) EXPECT_LT(btl_timing(row).gauge, 0x1000);
}

TEST(Turns, OfASleeperWaitForHimAndThoseOfTheFallenGiveTheirItemBack) {
    Bout bout;
    save_record.items[0] = inventory_slot(3, 2);
    start_with_all_ready(bout);
    bout.driver.playing_frames = 3;
    bout.foe_strikes(row_bit(THIRD));
    for (int row : {HERO, FRIEND}) {
        ASSERT_TRUE(btl_item_spend(0));
        btl_action_queue_push(row, COMMAND_ITEM, 3, row_bit(FOE));
    }
    EXPECT_FALSE(btl_item_spend(0));
    btl_record(HERO).status = btl_record(THIRD).status = STATUS_DROWSY;
    btl_record(FRIEND).status = STATUS_FALLEN;
    bout.driver.frames(20);
    EXPECT_EQ(btl_record(FOE).hp, 5000u);
    EXPECT_EQ(ready(), Ints{});
    EXPECT_EQ(btl_items.entries[0].count, 1);

    btl_record(HERO).status = btl_record(THIRD).status = 0;
    bout.driver.frames(20);
    EXPECT_EQ(btl_record(FOE).hp, 4900u);
    EXPECT_EQ(ready(), Ints{THIRD});
    EXPECT_EQ(btl_items.entries[0].count, 1);
}

TEST(Turns, ThatWereChosenInTheFrameOfAFallAreNotTakenAfterARevival) {
    Bout bout;
    start_with_all_ready(bout);
    btl_action_queue_push(HERO, COMMAND_ATTACK, 0, row_bit(FOE));
    btl_record(HERO).status = STATUS_FALLEN;
    bout.driver.frame();
    btl_record(HERO).status = 0;
    bout.settle();
    EXPECT_EQ(actors_shown(bout), Ints{});
}

TEST(Turns, AreTakenForThoseWhoCantChoose) {
    Bout bout;
    bout.foe.dexterity = 82;
    bout.foe.flags = 0;
    save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
    bout.setup.layout = LAYOUT_FIRST_STRIKE;
    bout.start();
    bout.give(FOE, STATUS_HUSHED);
    bout.give(HERO, STATUS_FRENZY);
    bout.driver.frames(85);
    EXPECT_EQ(actors_shown(bout), (Ints{HERO, FOE}));
    EXPECT_EQ(btl_record(HERO).hp, 900u);
}

TEST(Turns, AGuardHoldsFromTheChoiceToTheNext) {
    Bout bout;
    start_with_all_ready(bout);
    btl_action_queue_push(HERO, COMMAND_DEFEND, 0, 0);
    bout.driver.frames(100);
    EXPECT_TRUE(btl_record(HERO).flags & ACTOR_DEFENDING);
    btl_action_queue_push(HERO, COMMAND_CHANGE_ROW, 0, 0);
    bout.settle();
    EXPECT_EQ(btl_record(HERO).flags, ACTOR_TARGETABLE | ACTOR_BACK_ROW);
    EXPECT_EQ(bout.driver.shown.back().entry.script, SCRIPT_STEP_BACK);
}

TEST(Turns, AScriptCanWaitForItsMessage) {
    Bout bout;
    bout.foe.dexterity = 82;
    Bytes code = {0x93, 5, 0xEC, 0xFF, 0xFF, 0xFF, 0x60, COMMAND_AWAIT_MESSAGES, 0x60, 0, 0x92};
    code.insert(code.end(), STRIKE.begin(), STRIKE.end());
    bout.script(1, code);
    bout.start();
    bout.driver.message_up = true;
    for (int frame = 0; frame < 50; frame++) {
        bout.driver.frame();
        ASSERT_EQ(bout.driver.frame_works, 1);
    }
    EXPECT_EQ(bout.messages(), Ints{5});
    EXPECT_EQ(actors_shown(bout), Ints{});
    bout.driver.message_up = false;
    bout.settle();
    EXPECT_EQ(actors_shown(bout), Ints{FOE});
}

TEST(Turns, AFullLimitGaugeHurriesTheNextAndIsSpentWithTheLimit) {
    Bout bout;
    save_record.characters[HERO].limit_gauge = 250;
    bout.start();
    btl_timing(HERO).gauge = 0;
    bout.foe_strikes(row_bit(HERO));
    EXPECT_TRUE(bout.driver.run_until([] { return btl_turns.limit_ready == row_bit(HERO); }, 4));
    bout.driver.frame();
    EXPECT_NE(bout.driver.info_text, NO_INFO_TEXT);
    EXPECT_TRUE(bout.driver.run_until([] { return btl_timing(HERO).gauge == GAUGE_FULL; }, 90 / 4 + 1));

    btl_action_queue_push(HERO, COMMAND_LIMIT, 0, row_bit(FOE));
    bout.settle();
    EXPECT_EQ(bout.driver.shown.back().entry.script, SCRIPT_FIRST_LIMIT);
    EXPECT_EQ(btl_turns.limit_ready + party_battle_records[HERO].shown_limit + btl_data.members[HERO].limit_gauge, 0);
}

TEST(Turns, LuckyHpStrikeSixtyFourTimes) {
    Bout bout;
    bout.foe.hp = bout.scene.enemies[1].hp = 1'000'000;
    save_record.characters[HERO].hp = save_record.characters[HERO].base_max_hp = LUCKY_HP;
    bout.start();
    bout.driver.frames(100);
    EXPECT_EQ(btl_record(FOE).hp + btl_record(OTHER_FOE).hp, 2'000'000u - 64 * 7777);
}

TEST(Statuses, EndWithTime) {
    struct Case {
        Statuses given, watched, after;
        int ticks;
    };
    constexpr auto own = [](int counts, int unit = 182) { return counts * 8192 / unit; };
    const Case cases[] = {
        {STATUS_HALTED | STATUS_QUICK, STATUS_HALTED, STATUS_QUICK, own(30, 91)},
        {STATUS_NUMB, STATUS_NUMB, 0, own(20)},
        {STATUS_NUMB | STATUS_QUICK, STATUS_NUMB, STATUS_QUICK, own(20, 364)},
        {STATUS_NUMB | STATUS_DROWSY, STATUS_NUMB, STATUS_DROWSY, own(20)},
        {STATUS_DROWSY, STATUS_DROWSY, 0, own(100)},
        {STATUS_BLOW_GUARD | STATUS_SPELL_GUARD | STATUS_MENDING, STATUS_MENDING, 0, own(127)},
        {STATUS_WARDED | STATUS_UNTOUCHED, STATUS_WARDED, 0, own(64)},
        {STATUS_HARDENING | STATUS_MUDDLED, STATUS_HARDENING, STATUS_STONE, 30 * 4096 / 68},
        {STATUS_DOOMED | STATUS_GLOOM | STATUS_SMALL, STATUS_DOOMED, STATUS_FALLEN | STATUS_SMALL, 60 * 4096 / 68},
    };
    for (const Case& each : cases) {
        Bout bout;
        kernel_data.attacks[SPELL_DOOM].effect = {0, 0, 0, 0, 0, CERTAIN_STATUS, 0xFF, 0, STATUS_FALLEN, 0, 0xFFFF};
        bout.start();
        int began = bout.driver.frame_count;
        bout.give(FOE, each.given);
        ASSERT_TRUE(bout.driver.run_until([&] { return !btl_has(FOE, each.watched); }));
        EXPECT_NEAR((bout.driver.frame_count - began) * TICKS_OF_A_FRAME, each.ticks, 12) << each.given;
        bout.settle();
        EXPECT_EQ(btl_record(FOE).status, each.after);
    }
}

TEST(Statuses, TakeAndGiveHp) {
    struct Case {
        Statuses status;
        int hp;
    };
    // In 1,000 ticks: 31 HP of drift for each 32,768 units, and venom twice.
    const Case cases[] = {{STATUS_MENDING, 500 + 172},
                          {STATUS_WANING, 500 - 173},
                          {STATUS_VENOM, 500 - 2 * 31},
                          {STATUS_MENDING | STATUS_WANING, 500},
                          {STATUS_MENDING | STATUS_HALTED, 500}};
    for (const Case& each : cases) {
        Bout bout;
        save_record.characters[HERO].hp = 500;
        bout.start();
        btl_record(HERO).status = each.status;
        bout.driver.frames(1000 / TICKS_OF_A_FRAME + 1);
        EXPECT_EQ(btl_record(HERO).hp, each.hp) << each.status;
        EXPECT_NEAR(party_battle_records[HERO].hp, each.hp, 1);
    }
}

TEST(Statuses, WaningFellsWithTheLastHpAndItsDeathIsShown) {
    Bout bout;
    bout.foe.hp = 32;
    bout.start();
    btl_record(FOE).hp = 1;
    bout.give(FOE, STATUS_WANING);
    ASSERT_TRUE(bout.driver.run_until([] { return btl_record(FOE).hp == 0; }));
    EXPECT_TRUE(btl_has(FOE, STATUS_FALLEN));
    bout.settle();
    EXPECT_EQ(bout.driver.shown.back().entry.script, SCRIPT_DIE);
    EXPECT_EQ(btl_masks.targetable, MEMBER_ROWS | row_bit(OTHER_FOE));
}

TEST(Statuses, AreShownOnlyWhenTheirActionHasBeenPlayed) {
    Bout bout;
    bout.scene.attacks[0].effect.status_change = CERTAIN_STATUS;
    bout.scene.attacks[0].effect.statuses = STATUS_DOOMED | STATUS_BLOW_GUARD;
    bout.start();
    bout.driver.playing_frames = 5;
    btl_action_list_add(FOE, PRIORITY_SCRIPTED, COMMAND_ENEMY_ATTACK, 0, row_bit(HERO));
    bout.driver.frames(3);
    const ActorDisplay& display = btl_displays[HERO];
    EXPECT_EQ(std::tuple(display.status, display.idle_pose, display.doom_countdown),
              std::tuple(0, POSE_STAND, NO_COUNTDOWN));
    EXPECT_EQ(btl_record(HERO).status, STATUS_DOOMED | STATUS_BLOW_GUARD);
    bout.driver.frames(3);
    EXPECT_EQ(std::tuple(display.idle_pose, display.doom_countdown), std::tuple(POSE_WEAK, 60));
    EXPECT_EQ(party_battle_records[HERO].status_bars, (std::array<uint16_t, 2>{254, 0}));
}

TEST(Running, TakesItsPeriodsOrIsRefused) {
    struct Case {
        BattleLayout layout;
        uint16_t options;
        uint8_t draw;
        int periods;  // 0: never
        bool refused;
    };
    const Case cases[] = {{LAYOUT_FACE_TO_FACE, 0, 0x3F, 3, false},
                          {LAYOUT_FACE_TO_FACE, 0, 0x40, 0, false},
                          {LAYOUT_FACE_TO_FACE, BATTLE_FIRST_STRIKE, 0x40, 1, false},
                          {LAYOUT_FACE_TO_FACE, BATTLE_NO_ESCAPE, 0, 0, true},
                          {LAYOUT_SURROUNDED, 0, 0, 0, true}};
    for (const Case& each : cases) {
        Bout bout;
        bout.setup.layout = each.layout;
        bout.setup.escape_count = 3;
        bout.entries[1].flags |= ACTOR_FAR_FLANK;
        Bout::draws(each.draw);
        bout.driver.escape_held = true;
        bout.start(each.options);
        bool away = bout.driver.run_until([] { return btl_state.over_flags == BTL_OVER_ESCAPED; }, 200);
        EXPECT_EQ(away ? bout.driver.frame_count * TICKS_OF_A_FRAME / 90 : 0, each.periods);
        EXPECT_EQ(bout.driver.info_text == MESSAGE_NO_ESCAPE, each.refused);
        EXPECT_EQ(btl_displays[HERO].idle_pose, POSE_RUNNING);
    }
}

}  // namespace
