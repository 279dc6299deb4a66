// The script machine: its words, calls and limits, and the statements.
#include "sound/sound.h"
#include "state/message_window.h"
#include "state/request.h"
#include "tests/world/stage.h"
#include "world/camera.h"
#include "world/entities/boarding.h"
#include "world/light_zones.h"
#include "world/mode.h"
#include "world/movement.h"
#include "world/saved_state.h"
#include "world/script/calls.h"
#include "world/script/machine.h"
#include "world/view/mini_map.h"
#include "world/view/overlays.h"
#include "world/view/particles.h"

namespace {

using namespace island;

constexpr int RESULT_AT = 600, HERO = 32, OTHER = 33;
const Value RESULT = saved_word(RESULT_AT);
int result() { return static_cast<int16_t>(save_record.banks[RESULT_AT] | save_record.banks[RESULT_AT + 1] << 8); }

Code op(int word, const std::vector<Value>& operands = {}) { return Code().run(Op(word), operands); }
Code note(int digit) { return Code().set(RESULT, operate(0x30, {RESULT, 10}) + digit); }

struct Scripts : testing::Test {
    Stage stage;

    Scripts() { stage.enter(); }

    // The code is the first function of an entity at (8292, 16584) that faces east. Another stands 1,600 south of it.
    void run(const Code& code, int updates = 0, Script script = {}) {
        save_record.banks[RESULT_AT] = save_record.banks[RESULT_AT + 1] = 0;
        script.system(START).run(Op::Create, {OTHER}).run(Op::Mesh, {1, 2}).run(Op::Local, {100, 1800});
        script.system(START)
            .run(Op::Create, {HERO})
            .run(Op::Mesh, {1, 2})
            .run(Op::Local, {100, 200})
            .run(Op::Face, {64});
        script.model(HERO, START) = code;
        stage.start(script);
        for (int i = 0; i < updates; i++) wm_script_run_all();
    }
};

WmEntity& hero() { return *wm_entity_with(HERO); }

TEST_F(Scripts, ExpressionsHaveTheirValues) {
    save_record.banks[602] = 0xFE, save_record.banks[603] = 0xFF;
    const std::pair<Value, int> cases[] = {
        {operate(0x41, {3, 10}), -7},
        {operate(0x30, {-4, 6}), -24},
        {operate(0x50, {3, 33}), 6},
        {operate(0x51, {-9, 1}), -5},
        {operate(0x60, {-1, 1}), 1},
        {operate(0x61, {1, 1}), 0},
        {operate(0x62, {1, 1}), 1},
        {operate(0x63, {0, 1}), 0},
        {operate(0x71, {4, 5}), 1},
        {operate(0x80, {6, 3}), 2},
        {operate(0xA0, {6, 3}), 7},
        {operate(0xB0, {2, 4}), 1},
        {operate(0xC0, {0, 0}), 0},
        {!Value(7), 0},
        {saved_byte(602), 254},
        {saved_word(602), -2},
        {saved_bit(602, 0), 0},
        {saved_bit(602, 1), 1},
        {saved_word(1279), 0},
        {scratch_byte(64), 0},
        {special(MESH_ROW), 2},
        {special(LOCAL_X), 100},
        {special(FACING), 64},
        {special(15), HERO},
        {special(ENTRY), ENTRY_VILLAGE},
        {special(21), 0},
        {distance_to(OTHER), 100},
        {distance_to(40), 0},
        {operate(0x1A, {1}), (8292 + 16584) >> 4},
        {operate(0x18, {16}), 0},
    };
    for (const auto& row : cases) {
        wm_zones_reset();
        run(Code().set(RESULT, row.first));
        EXPECT_EQ(result(), row.second) << "row " << &row - cases;
    }
}

TEST_F(Scripts, TheStackAndTheBanksAreNeverOverrun) {
    const Words to_result = RESULT.words;
    const std::pair<Code, int> cases[] = {
        {Code().raw(to_result).raw({0x110, 1, 0x110, 2, 0x110, 3, 0x110, 4, 0x40, 0x40, 0xE0}),
         6},  // the fifth is lost
        {Code().raw({0x40}).set(RESULT, 1), 1},
        {Code().set(saved_word(1279), -1).set(scratch_byte(64), 1).set(RESULT, saved_byte(1279)), 0},
        {Code().set(Value(Words{0x11B, 5}), 9).set(RESULT, scratch_byte(5)), 9},  // bank 3 can only be written
        {Code().set(saved_bit(RESULT_AT, 3), 5).set(saved_bit(RESULT_AT, 1), 1).set(saved_bit(RESULT_AT, 1), 0), 8},
        {Code().raw({0x100}).raw(to_result).raw(scratch_byte(0).words).raw({0x110, 7, 0xE0, 0x40, 0xE0}),
         14},  // two are left
        {Code().raw({0x356, 0xFFFF, 0x301}).set(RESULT, 2), 2},
    };
    for (const auto& row : cases) {
        run(row.first);
        EXPECT_EQ(result(), row.second) << "row " << &row - cases;
    }
    run(Code().raw({0x40, 0x40}));
    const std::string log = stage.log.text();
    EXPECT_TRUE(log.find("error 62") != log.npos && log.find("error 62") == log.rfind("error 62"));
}

TEST_F(Scripts, EveryOneOf255FunctionsIsFound) {
    Script script;
    for (int function = 0; function < 255; function++) script.model(5, function);
    stage.start(script);
    for (int function = 0; function < 255; function++) EXPECT_EQ(wm_script_function(0x4500 | function), 1 + function);
    EXPECT_EQ(wm_script_function(0x44FF), 0);
}

TEST_F(Scripts, CallsGoByPriority) {
    Script script;
    for (int function = 2; function <= 6; function++)
        script.model(OTHER, function) = note(function).wait(4).then(note(0));
    script.model(OTHER, IDLE) = note(2).wait(200);
    const std::tuple<const char*, Code, int> cases[] = {
        {"a higher one interrupts", Code().call(OTHER, 3).call(OTHER, 4), 34002},
        {"a lower one is refused", Code().call(OTHER, 4).call(OTHER, 3), 402},
        {"the highest interrupts itself", Code().call(OTHER, 6).call(OTHER, 5), 65002},
        {"a missing one changes nothing", Code().call(OTHER, 3).call(OTHER, 9), 302},
        {"refused calls", op(0x330, {OTHER}).run(Op::AcceptCalls, {0}).call(OTHER, 3), 0},
        {"waiting for the callee", Code().call(OTHER, 3).then(op(0x334)).then(note(9)), 3092},
    };
    for (const auto& [what, code, digits] : cases) {
        run(code, 8, script);
        EXPECT_EQ(uint16_t(result()), digits) << what;
    }

    script.model(40, 5) = Code().set(RESULT, special(15));
    run(Code().call(40, 5), 1, script);
    EXPECT_EQ(result(), HERO) << "a call for a missing entity goes to the focus";

    run({}, 0, script);
    for (int i = 0; i < 6; i++) wm_call_entity(OTHER, 5);
    EXPECT_EQ(wm_entity_with(OTHER)->interrupted.size(), 4u);
}

TEST_F(Scripts, WaitsMoveTheFocusAndTakeTheirTime) {
    const std::tuple<Code, int, int> cases[] = {
        // the updates after the first, and how far east it gets
        {Code().run(Op::Speed, {10}).wait(3), 2, 30},
        {op(0x336, {10}).wait(1).wait(1), 1, 320},
        {Code().run(Op::Speed, {1}).wait(0), 255, 256},
    };
    for (auto [code, updates, way] : cases) {
        run(code.then(note(1)), updates - 1);
        EXPECT_EQ(result(), 0);
        wm_script_run_all();
        EXPECT_EQ(std::pair(result(), hero().position.x), std::pair(1, 8292 + way));
    }
}

TEST_F(Scripts, WhatWouldHangGoesIdle) {
    run(Code{{0x200, 0}, {1}});
    EXPECT_TRUE(stage.log.has("never yields") && hero().call.pc == 0);
    run(Code().raw({0x200, 0xFFFF}));
    EXPECT_TRUE(stage.log.has("has left the code") && hero().call.pc == 0);

    Script script;
    script.system(EXIT) = note(1);
    script.model(OTHER, EXIT) = note(2).run(Op::Show, {0}).run(Op::WaitForWindow).then(note(3));
    run(Code{{0x306, 0x200, 0}, {2}}, 0, script);
    wm_script_finish();
    EXPECT_TRUE(stage.log.has("never ends") && hero().call.pc == 0);
    EXPECT_EQ(result(), 123);
}

TEST_F(Scripts, OnlyThoseWhoWereListedAndStillAreHaveATurn) {
    Script script;
    script.model(OTHER, START) = note(1);
    script.model(34, START) = note(2);
    run(Code().run(Op::Focus, {OTHER}).then(op(0x31A)).then(op(0x31A)), 0, script);
    EXPECT_EQ(std::pair(result(), wm_entities.listed.size()), std::pair(0, size_t{1}));
    run(Code().run(Op::Create, {34}).run(Op::Create, {OTHER}), 0, script);
    EXPECT_EQ(result(), 1);
    wm_script_run_all();
    EXPECT_EQ(result(), 12);

    Code crowd;
    for (int model = 34; model < 54; model++) crowd.run(Op::Create, {model});
    run(crowd);
    EXPECT_TRUE(wm_entities.listed.size() == 16 && stage.log.has("error 50"));
}

TEST_F(Scripts, StatementsDoWhatTheySay) {
    const Code zone = op(0x310, {3, 1}).then(op(0x311, {1, 2})).then(op(0x312, {100, 0}));
    const Code as_player = op(0x302);
#define HOLDS(...) [] { return __VA_ARGS__; }
    const std::pair<Code, bool (*)()> cases[] = {
        {op(0x308, {37, 3}), HOLDS(hero().position == WmVector{8292, 0, 3 * 8192 + 200} && hero().moved)},
        {op(0x309, {8193, 5}).then(op(0x30D)), HOLDS(hero().position == WmVector{})},
        {op(0x328, {128}), HOLDS(hero().move_dir == 2048 && hero().facing_dir == 1024)},
        {op(0x30B, {50}).then(op(0x30A, {-3})).then(op(0x33A, {4})).wait(1),
         HOLDS(hero().height_offset == 53 && hero().position.y == 4 && hero().airborne)},
        {op(0x34F, {-900}), HOLDS(hero().position.y == -900 && hero().airborne)},
        {op(0x30E, {3, 0}), HOLDS(hero().forced_anim == 3 && hero().holds_last_frame)},
        {op(0x333, {OTHER, 1}), HOLDS(hero().facing_dir == 16)},
        {op(0x344, {2}).then(op(0x347, {OTHER})).then(op(0x345, {2})),
         HOLDS(hero().facing_dir == 2048 && hero().position.z == 18184)},
        {op(0x339).then(op(0x346, {40})), HOLDS(wm_entity_with(40)->hidden)},
        {op(0x343, {41}), HOLDS(!wm_entity_with(HERO) && wm_entity_with(41)->stored && wm_vehicle_stack_top() == HERO)},
        {op(0x343, {OTHER}).then(as_player).then(op(0x335)),
         HOLDS(wm_entities.player == &hero() && hero().position.z == 18184)},
        {Code(zone).then(op(0x321, {3})), HOLDS(hero().shown_dir == 2048)},
        {Code(zone).then(op(0x311, {36, 0})).then(op(0x310, {16, -1})).set(RESULT, operate(0x18, {3})),
         HOLDS(result() == 200 >> 5)},
        {op(0x319, {9}), HOLDS(wm_camera.view_mode == VIEW_LOW && wm_map_mode() == MAP_OFF)},
        {op(0x32F, {16}).then(op(0x31E, {32})), HOLDS(wm_camera.angle == 256 && wm_camera.target_angle == 512)},
        {op(0x31C, {1}).then(op(0x329, {-999})).then(op(0x32A, {9999})),
         HOLDS(wm_camera_orbit(), wm_camera.pitch_override == 1152 && wm_camera.distance_override == 15000)},
        {op(0x307, {0}), HOLDS(wm_control_set(true, ControlReason::Menu), !wm_movement.control)},
        {op(0x34A, {1}), HOLDS(wm_particles().size() == 8)},
        {op(0x355, {90}), HOLDS(save_record.countdown_time == 90 && wm_handover.countdown)},
        {op(0x318, {65, 0}), HOLDS(wm_mode.step == STEP_PLAY)},
        {op(0x318, {LOCATION_WOOD, 1}),
         HOLDS(wm_mode.step == STEP_FADING_OUT && app_mode_request_arg == 118 && !wm_fade_done())},
        {op(0x317, {WM_BATTLE_ENDS_IN_FIELD + 5}).then(op(0x33D, {60})).then(op(0x33C)),  // the first counts
         HOLDS(wm_handover.battle_word == 0x40000005 && wm_handover.argument == 0x2100 &&
               wm_mode.step == STEP_LEAVING)},
        {op(0x33D, {60}).wait(9).then(op(0x33C)),  // also of its last words
         HOLDS(wm_script_finish(), wm_mode.step == STEP_REENTER && wm_handover.argument == 60)},
        {op(0x33C), HOLDS(wm_mode.step == STEP_GOING_UP)},
    };
#undef HOLDS
    for (const auto& row : cases) {
        stage.enter();
        run(row.first);
        EXPECT_TRUE(row.second()) << "row " << &row - cases;
    }
}

TEST_F(Scripts, AQuestionWaitsForItsAnswer) {
    run(op(0x324, {300, 0, 100, 57})
            .then(op(0x32C, {0, MESSAGE_STAYS_OPEN}))
            .then(op(0x326, {0, 1, 2}))
            .set(RESULT, special(ANSWER))
            .then(op(0x327))
            .set(RESULT, special(ANSWER)));
    stage.update(30);
    EXPECT_EQ(std::tuple(result(), MessageWindows[0].x, MessageWindows[0].y), std::tuple(-1, 212, 8));
    for (uint32_t button : {BUTTON_DOWN, BUTTON_DOWN, BUTTON_CONFIRM}) stage.update(1, button), stage.update();
    stage.update(8);
    EXPECT_EQ(result(), 2);
}

TEST_F(Scripts, TriggerGroundCallsOnceAndABarrierCannotBeCrossed) {
    Land land = flat_land();
    land.marks = {{{10, 9}, {}, 4}, {{11, 9}, {}, 5}, {{13, 0, 1, 32}, {}, 7}};
    stage.use_land(land);
    stage.play_as(0, place_of({9.5f, 9.5f}));
    wm_view_mode_set(VIEW_ABOVE);

    Script script;
    script.system(START) = party_on_foot().then(put({9.5f, 9.5f}, 0));
    for (int trigger : {4, 5, 7}) script.mesh(1, 1, trigger) = note(trigger);
    stage.start(script);
    stage.update(90, BUTTON_RIGHT);
    EXPECT_EQ(result(), 457);
    EXPECT_EQ(player().position.x / CELL, 12);
}

}  // namespace
