// The script machine, by hand-written byte code, and when the scripts run.
#include "battle/rules/ai_events.h"
#include "battle/rules/ai_machine.h"
#include "tests/battle/rules/bout.h"
#include "tests/support/log.h"

namespace {

using Ints = std::vector<int>;

Bytes operator+(Bytes first, const Bytes& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

Bytes with_word(uint8_t opcode, int word) { return {opcode, uint8_t(word), uint8_t(word >> 8)}; }
Bytes byte(uint8_t value) { return {0x60, value}; }
Bytes word(int value) { return with_word(0x61, value); }

const Bytes END = {0x73}, STORE = {0x90};
const Bytes HP_OF_ALL = with_word(0x03, 0x4160), FOES = with_word(0x02, 0x20A0);
const Bytes RESULT = with_word(0x13, 0x0000);  // the first four local bytes

uint32_t result_of(int row = FOE) { return ai_var_read(row, AI_LONG, 0); }

void run(const Bytes& code, int row = FOE) {
    ai_context_setup(row, PRIORITY_SCRIPTED);
    ai_script_run(row, code, 0);
}

// The members have 300, 1,000 and 300 HP, and the two enemies 5,000.
TEST(ScriptMachine, WorksOutValues) {
    struct Case {
        Bytes code;
        uint32_t result;
    };
    const Case cases[] = {
        {byte(5) + byte(3) + Bytes{0x31}, 2},
        {byte(3) + byte(5) + Bytes{0x31}, 254},  // a result is as wide as its wider operand
        {byte(200) + word(100) + Bytes{0x30}, 300},
        {Bytes{0x62, 0, 0, 0x90} + byte(2) + Bytes{0x32}, 0x200000},  // 24 bits
        {byte(17) + byte(5) + Bytes{0x33}, 3},
        {byte(17) + byte(5) + Bytes{0x34}, 2},
        {byte(17) + byte(0) + Bytes{0x33} + byte(0) + Bytes{0x34}, 0},
        {byte(12) + byte(10) + Bytes{0x35} + byte(1) + Bytes{0x36}, 9},
        {word(1) + Bytes{0x37}, 0xFFFE},
        {byte(1) + byte(1) + Bytes{0x3A}, 0},
        {byte(4) + byte(4) + Bytes{0x40}, 1},
        {byte(4) + byte(4) + Bytes{0x41}, 0},
        {byte(4) + byte(5) + Bytes{0x42}, 0},
        {byte(4) + byte(5) + Bytes{0x43}, 1},
        {byte(4) + byte(4) + Bytes{0x44}, 0},
        {byte(4) + byte(5) + Bytes{0x45}, 1},
        {byte(4) + byte(4) + Bytes{0x46}, 0},
        {byte(2) + byte(0) + Bytes{0x50}, 0},
        {byte(0) + HP_OF_ALL + Bytes{0x51}, 1},
        {byte(0) + Bytes{0x52}, 1},
        {HP_OF_ALL + word(300) + Bytes{0x40}, 0b101},
        {HP_OF_ALL + Bytes{0x84}, BOTH_FOES},
        {FOES + HP_OF_ALL + Bytes{0x80, 0x85}, 0b101},
        {byte(0b110) + HP_OF_ALL + Bytes{0x80} + byte(2) + Bytes{0x32, 0x83}, 2000},
        {byte(0) + HP_OF_ALL + Bytes{0x80}, 0},
        {byte(0) + byte(7) + Bytes{0x80}, 7},
        {FOES + Bytes{0x83}, 3},
        {FOES + Bytes{0x82}, 0b100},  // 128 % 3
        {Bytes{0x81}, 0x8080},
        {byte(TEST_SPELL) + Bytes{0x86}, 4},
        {word(999) + Bytes{0x86}, 0},
        {byte(35) + Bytes{0x87}, 8},
        {with_word(0x00, 0x2064), 1},                                          // a bit of "self"
        {with_word(0x03, 0x21C8), 1000},                                       // the money; the address is aligned
        {with_word(0x03, 0x0400) + with_word(0x01, 0x4340) + Bytes{0x30}, 0},  // no storage
        {byte(1) + byte(2) + byte(3) + byte(4) + Bytes{0x74, 0xA1}, 1},
        {byte(1) + byte(2) + byte(3) + Bytes{0x91, 0xA0, 1, 'x', 0x73, 0, 0x20, 0x55, 0xFF}, 1},
        // The result's address takes the first three bytes.
        {byte(1) + byte(0) + with_word(0x70, 12) + byte(2), 1},
        {byte(7) + byte(6) + with_word(0x71, 11) + END + byte(7) + with_word(0x71, 0) + with_word(0x72, 20) + END, 7},
    };
    Bout bout;
    save_record.characters[HERO].hp = save_record.characters[THIRD].hp = 300;
    bout.start();
    LogCapture log;
    for (const Case& each : cases) {
        ai_var_write(FOE, AI_LONG, 0, 0xDEAD);
        run(RESULT + each.code + STORE + END);
        EXPECT_EQ(result_of(), each.result) << "case " << &each - cases;
    }
    EXPECT_EQ(log.text(), "");
}

TEST(ScriptMachine, ChangesTheBattle) {
    Bout bout;
    bout.foe.affinity_ids[0] = 2;
    bout.foe.affinities[0] = AFFINITY_ABSORB;
    bout.start();
    run(with_word(0x12, 0x20A0) + with_word(0x10, 0x4003) + byte(1) + STORE + END);
    EXPECT_EQ(btl_rows_with(STATUS_VENOM), MEMBER_ROWS);

    save_record.banks[9] = 41;
    const Bytes exchange = with_word(0x11, 0x2010) + with_word(0x01, 0x2010) + byte(1) + Bytes{0x30} + STORE;
    run(byte(0) + byte(9) + Bytes{0x95} + exchange + byte(1) + byte(10) + Bytes{0x95} + byte(1) + word(5000) +
        Bytes{0x95} + END);
    EXPECT_EQ(save_record.banks[10], 42);

    run(word(ALL_ROWS) + byte(4) + Bytes{0x96} + END);
    EXPECT_EQ(std::tuple(btl_state.scan_result, btl_record(FOE).affinity), std::tuple(row_bit(FOE), AFFINITY_ABSORB));

    btl_record(FOE).hp = 77;
    btl_timing(FOE).percents[PCT_EVADE] = 5;
    run(byte(row_bit(OTHER_FOE)) + byte(BOTH_FOES) + Bytes{0x94} + END);
    EXPECT_EQ(std::tuple(btl_record(OTHER_FOE).hp, btl_timing(OTHER_FOE).percents[PCT_EVADE]), std::tuple(77, 5));
    EXPECT_EQ(btl_timing(FOE).substitute, OTHER_FOE);

    run(byte(COMMAND_SUMMON) + byte(60) + Bytes{0x92} + END);
    const QueuedAction& queued = btl_queues.list[0];
    EXPECT_EQ(std::tuple(queued.actor, queued.priority, queued.command, queued.sub_id, queued.targets),
              std::tuple(FOE, PRIORITY_SCRIPTED, COMMAND_SUMMON, 4, MEMBER_ROWS));
}

TEST(ScriptMachine, KnowsTheSidesByStatusAndNotByRow) {
    Bout bout;
    save_record.characters[HERO].flags = save_record.characters[THIRD].hp = 0;
    bout.start();
    run(END, HERO);
    EXPECT_EQ(std::tuple(btl_state.allies, btl_state.fallen_allies, btl_state.foes),
              std::tuple(0b011, 0b100, BOTH_FOES));
    btl_record(HERO).status = STATUS_MUDDLED;
    run(END, HERO);
    EXPECT_EQ(std::tuple(btl_state.allies, btl_state.fallen_foes, btl_state.targets),
              std::tuple(BOTH_FOES, 0b100, 0b011));
}

TEST(ScriptMachine, EndsAScriptThatGoesAstray) {
    const Bytes write = RESULT + byte(9) + STORE + END;
    const std::pair<Bytes, const char*> cases[] = {
        {with_word(0x72, 0) + write, "DOES NOT END"},
        {with_word(0x72, 500) + write, "LEAVES ITS CODE"},
        {byte(1), "LEAVES ITS CODE"},
        {Bytes{0x93, 1, 2}, "LEAVES ITS CODE"},
        {byte(1) + with_word(0x72, 0) + write, "OVERFLOWS"},
        {byte(1) + Bytes{0x92} + write, "EMPTY STACK"},
        {with_word(0x04, 0) + write, "NO SIZE"},
    };
    Bout bout;
    bout.start();
    LogCapture log;
    for (const auto& [code, complaint] : cases) {
        run(code);
        std::string line = log.take();
        EXPECT_NE(line.find(complaint), std::string::npos) << line;
        EXPECT_EQ(std::ranges::count(line, '\n'), 1);
    }
    EXPECT_EQ(result_of() + btl_queues.list_count, 0u);
}

// Appends the digit to the result.
Bytes note(int digit) {
    return RESULT + with_word(0x03, 0) + byte(10) + Bytes{0x32} + byte(digit) + Bytes{0x30} + STORE + END;
}

TEST(ScriptEvents, ReachTheEnemyAndThenTheFormationOnce) {
    Bout bout;
    bout.entries[1].enemy = bout.entries[0].enemy;
    for (int section = 0; section < AI_EVENT_COUNT; section++) {
        bout.script(section, note(section + 1));
        bout.formation_script(section, note(section + 1));
    }
    Bout::effect().target_flags |= TARGET_WHOLE_SIDE;
    bout.start();
    auto take = [](int row) {
        uint32_t result = result_of(row);
        ai_var_write(row, AI_LONG, 0, 0);
        return result;
    };
    auto taken = [&] { return std::array{take(FOE), take(OTHER_FOE), take(SPECIAL_ROW)}; };
    using Notes = std::array<uint32_t, 3>;
    EXPECT_EQ(taken(), (Notes{1, 1, 1}));
    bout.cast(BOTH_FOES);
    EXPECT_EQ(taken(), (Notes{836, 836, 368}));
    bout.strike(row_bit(FOE));
    EXPECT_EQ(taken(), (Notes{835, 8, 358}));
    bout.act(HERO, COMMAND_CALL_SCRIPTS, AI_TURN, row_bit(OTHER_FOE), PRIORITY_AT_ONCE);
    EXPECT_EQ(taken(), (Notes{0, 2, 2}));

    btl_record(FOE).hp = btl_record(OTHER_FOE).hp = 1;
    bout.cast(BOTH_FOES);
    ASSERT_TRUE(bout.driver.fight());
    EXPECT_EQ(taken(), (Notes{847, 847, 48}));
    EXPECT_EQ(save_record.characters[HERO].kill_count, 2);
}

TEST(ScriptEvents, ALastActComesBeforeTheDeathAndTheVictory) {
    Bout bout;
    bout.entries[1].enemy = NO_ENEMY;
    bout.foe.hp = 1;
    const Bytes shrink = with_word(0x12, 0x2060) + with_word(0x11, 0x4098) + byte(8) + STORE;
    bout.script(AI_FALLEN, shrink + byte(COMMAND_ENEMY_ATTACK) + word(FOE_ATTACK) + Bytes{0x92} + END);
    bout.start();
    bout.strike(row_bit(FOE));
    EXPECT_FALSE(btl_results.effects[0].flags & EFFECT_FELLED);
    EXPECT_EQ(std::tuple(btl_results.entries[1].kind, btl_results.entries[1].size), std::tuple(RESULT_RESIZE, 8));
    ASSERT_TRUE(bout.driver.fight());
    Ints scripts;
    for (const Shown& shown : bout.driver.shown)
        if (shown.entry.kind == RESULT_ACTION) scripts.push_back(shown.entry.script);
    EXPECT_EQ(scripts, (Ints{SCRIPT_BLOW, 3, SCRIPT_DIE}));
    EXPECT_EQ(save_record.characters[FRIEND].hp, 900);
}

TEST(ScriptEvents, AStatusThatAScriptWritesIsSeen) {
    for (auto give : {&Bout::script, &Bout::formation_script}) {
        Bout bout;
        const Bytes party = with_word(0x12, 0x20C0), is_frog = with_word(0x10, 0x400B);
        (bout.*give)(AI_HIT, party + is_frog + byte(1) + STORE + END);
        bout.start();
        bout.strike(row_bit(FOE));
        bout.settle();
        RowMask seen = 0;
        for (const Shown& shown : bout.driver.shown)
            if (shown.entry.status == STATUS_FROG) seen |= row_bit(shown.entry.actor);
        EXPECT_EQ(seen, MEMBER_ROWS);
    }
}

TEST(ScriptEvents, AScriptThatAsksForAnotherTurnForEverLetsTheFramesGoOn) {
    Bout bout;
    bout.foe.dexterity = 255;
    bout.script(AI_TURN, RESULT + byte(1) + STORE + byte(COMMAND_BY_SCRIPT) + byte(0) + Bytes{0x92} + END);
    bout.start();
    bout.driver.frames(30);
    EXPECT_EQ(result_of(), 1u);
}

TEST(ScriptEvents, ACharacterCanTakeAnothersScripts) {
    Bout bout;
    // Characters 0 and 1: the first hands over to the second, whose section 0 notes a 5.
    Bytes area = Bytes{4, 0, 10, 0} + Bytes{2, 0} + byte(1) + Bytes{0x75} + END + Bytes{2, 0} + note(5);
    std::ranges::copy(area, kernel_data.battle.character_scripts.begin());
    save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
    bout.start();
    EXPECT_EQ(result_of(HERO), 0u);
    btl_ai_event_run(HERO, AI_BATTLE_BEGINS);
    EXPECT_EQ(result_of(HERO), 5u);
}

}  // namespace
