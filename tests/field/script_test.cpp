// The interpreter over several frames: the start, turns, calls, events, clocks and animations.
#include "field/script/script.h"

#include <gtest/gtest.h>

#include "field/request.h"
#include "field/script/script_block.h"
#include "state/field_words.h"
#include "state/party_battle_record.h"
#include "state/played_game.h"
#include "state/save_vars.h"
#include "tests/field/stage.h"
#include "tests/support/log.h"

namespace {

using sample::Script;
using sample::temp;

// Scripts tell what they ran through a sound command that does nothing.
Script say(char letter) { return byte_code("F2 00 00 00 77").raw({letter, 0, 0, 0, 0, 0, 0, 0, 0}); }
// Packs the target level into the top three bits and the script into the low five, so level 3 and
// script 1 make 0x61. The kind is the opcode itself: 1 goes on even if the level is taken, 2 tries
// again until the call is taken, and 3 waits until the called script has ended.
Script call(int kind, int entity, int level, int script) { return Script().raw({kind, entity, level << 5 | script}); }

// What was said in each frame, with '|' between them.
std::string frames(int count) {
    std::string said;
    for (int frame = 0; frame < count; frame++) {
        // Cleared before each frame, so that what the start said is not counted with the first
        // frame.
        stage_sounds.clear();
        fld_script_frame();
        // The bar goes before each frame but the first, so a count of 3 gives two bars even when
        // nothing is said.
        if (frame > 0) said += '|';
        for (const SoundRequest& request : stage_sounds) said += char(request.args[0]);
    }
    return said;
}

// Entity 1 copies variable 0 in its own start, so the 7 shows that entity 0 had already got past
// its wait of 500 and set it.
TEST(Scripts, TheStartRunsEachEntityToItsFirstReturnAndATurnIsEightInstructions) {
    Script ten;
    for (char digit = '0'; digit <= '9'; digit++) ten.then(say(digit));
    stage_start({.entities = {{Script().wait(500).set_u8(temp(0), 7), ten},
                              {Script().set_u8(temp(1), temp(0)), Script().loop(say('a'))}}});
    EXPECT_EQ(fld.temp_vars[1], 7);
    // Entity 0 says eight digits and leaves 8 and 9 for its next turn. Entity 1 has room for more
    // than one 'a' in eight instructions but says one a frame, as going round the loop gives up
    // the rest of the turn.
    EXPECT_EQ(frames(3), "01234567a|89a|a");
}

TEST(Scripts, AStartThatNeverEndsIsLoggedAndGoesOnInTheFrames) {
    LogCapture log;
    // Entity 0 waits for variable 0, which entity 1 sets in its start. As the starts run one after
    // the other, entity 0 cannot finish: its start is cut off and goes on in the first frame,
    // where it finds the variable set and says 'a'.
    Script until_set = byte_code("14 50 00 00 00 03 12 06");
    stage_start({.entities = {{until_set.then(say('a'))}, {Script().set_u8(temp(0), 1), say('b')}}});
    EXPECT_TRUE(log.has("ENTITY 0"));
    EXPECT_FALSE(log.has("ENTITY 1"));
    EXPECT_EQ(frames(2), "ab|");
}

TEST(Scripts, ASecondStartForgetsTheLastMapButNotTheGame) {
    stage_start({.scale = 100, .model_count = 1, .entities = {{byte_code("A1 00")}}});
    // A copy of the whole state right after a start, to be compared with the state after the
    // second start as one value.
    const FieldState fresh = fld;
    EXPECT_EQ(std::tuple(fld_player().move_speed, fld_player().solid_range, fld_player().talk_range),
              std::tuple(200, 5, 15));

    // Gives a spread of fields values that a start must not leave behind. Arrays are touched at a
    // high index, so that a clear which stops short is noticed.
    fld.control_lock = fld.control_lock_saved = fld.menu_lock = played_game.encounters_off = fld.encounter_table = 1;
    fld.gateways_off = fld.no_cull = fld.fade.hold = fld.run_speed = fld.pointer_off = fld.field_music = 1;
    fld.temp_vars[255] = fld.bg_group_state[63] = fld.triangle_blocks[63] = fld.palette_slots[1023] = 1;
    fld.player_model = fld.player_anims[2] = fld.member_entity[8] = fld.always_run_entity = fld.line_count = 1;
    fld.focus.to = fld.shake_y.amplitude = fld.lines[31].mode = fld.models[0].facing = fld.entities[0].wait = 1;
    fld.scroll.mode = SCROLL_HOLD_POINT;
    fld_request_wait(REQ_SHOP, 1);
    played_game = {.battle_options = 1, .battle_no_game_over = true, .battle_music = 1};
    save_record.banks[0] = 9;

    // Called directly, because stage_start() clears these globals itself and would hide anything
    // that fld_script_start() leaves behind.
    fld_script_start();
    EXPECT_TRUE(fld == fresh);
    EXPECT_FALSE(app_mode_request || played_game.battle_no_game_over || played_game.battle_options ||
                 played_game.battle_music);
    // The banks belong to the saved game, so a new map must not clear them.
    EXPECT_EQ(save_record.banks[0], 9);
    EXPECT_EQ(save_record.banks[0x1F], 3);
}

// Entity 0 calls script 1 ('s') of entity 1 at level 3 and then says '!'. Entity 1 may be in the midst of script 2
// ('r' after two frames) and may have script 3 ('q') queued at level 3; 'b' is its base script.
TEST(Scripts, CallsGoByKindLevelAndQueue) {
    // A lower level number goes first, and each level holds one script. With entity 1 busy at 3,
    // kind 1 is dropped ("!||rb|||"), kind 2 gets in once 'r' has ended ("||rb|!s||"), and kind 3
    // says '!' only two frames after 's'. Busy at 5, the call at level 3 interrupts script 2 and
    // 's' comes at once; busy at 1, it has to wait until 'r' is out.
    const struct {
        int kind, busy_at;
        bool queued;
        const char* said;
    } cases[] = {
        {1, 7, false, "!s|b||||"},  {2, 7, false, "!s|b||||"},  {3, 7, false, "s|b|!|||"},  {1, 5, false, "!s|||rb||"},
        {2, 5, false, "!s|||rb||"}, {3, 5, false, "s||!|rb||"}, {1, 3, false, "!||rb|||"},  {2, 3, false, "||rb|!s||"},
        {3, 3, false, "||rb|s||!"}, {1, 1, false, "!||rs|b||"}, {2, 1, false, "!||rs|b||"}, {3, 1, false, "||rs|b|!|"},
        {1, 1, true, "!||rqb|||"},  {2, 1, true, "||rqb|!s||"}, {3, 1, true, "||rqb|s||!"},
    };
    for (auto [kind, busy_at, queued, said] : cases) {
        Script caller;
        // Level 7 is that of the base script, so busy_at 7 means that no other script has been
        // started.
        if (busy_at < 7) caller.then(call(1, 1, busy_at, 2));
        // Takes the slot at level 3 while script 2 holds a more urgent level, so the call under
        // test finds its own level occupied although nothing runs there yet.
        if (queued) caller.then(call(1, 1, 3, 3));
        caller.then(call(kind, 1, 3, 1)).then(say('!'));
        // The 0x5F after 's' ends the turn, so script 1 returns a frame after it spoke. That keeps
        // the frame of 's' apart from the frame in which a waiting caller can see the end.
        std::map<int, Script> scripts = {
            {1, say('s').raw({0x5F})}, {2, Script().wait(2).then(say('r'))}, {3, say('q')}};
        stage_start({.entities = {{.base = caller}, {.base = say('b'), .scripts = scripts}}});
        EXPECT_EQ(frames(6), said) << "kind " << kind << ", busy at " << busy_at << ", queued " << queued;
    }
}

// Script 1 of entity 2 ends in the first frame, but entity 1, which waits for it, looks only in
// the second. Entity 0 comes before it in that frame and finds the level still held, so even a
// call of kind 1, which otherwise goes on at once, is tried again in the third frame. Were the
// level freed too early, entity 1 could take the second run for its own.
TEST(Scripts, AnEndThatItsWaiterHasNotSeenHoldsOtherCallersBack) {
    stage_start({.entities = {{.base = Script().wait(1).then(call(1, 2, 3, 1)).then(say('a'))},
                              {.base = call(3, 2, 3, 1).then(say('b'))},
                              {.scripts = {{1, say('s')}}}}});
    EXPECT_EQ(frames(4), "s|b|as|");
}

// The call at level 3 interrupts the caller's own base script, which resumes after the call once
// 's' has returned. Kinds 1 and 2 do all this in one frame. Kind 3 also ends the caller's turn, so
// everything comes a frame later, but it does not wait for itself for ever.
TEST(Scripts, AnEntityThatCallsItselfResumesBehindTheCall) {
    for (int kind : {1, 2, 3}) {
        stage_start({.entities = {{.base = call(kind, 0, 3, 1).then(say('!')), .scripts = {{1, say('s')}}}}});
        EXPECT_EQ(frames(3), kind == 3 ? "|s!|" : "s!||");
    }
}

// 0xC3 is level 6 and script 3, packed as in call(). Script 1 at level 2 goes there, so script 2,
// queued at level 4, is dropped and 'x' is never said; 't' is followed by the base script's 'b'.
// Entity 0 gets its '!' although script 1 never came to its own return.
TEST(Scripts, ReturnToDropsWhatLiesBetweenAndFreesTheWaiter) {
    std::map<int, Script> scripts = {{1, byte_code("07 C3")}, {2, say('x')}, {3, say('t')}};
    stage_start({.entities = {{.base = call(1, 1, 4, 2).then(call(3, 1, 2, 1)).then(say('!'))},
                              {.base = say('b'), .scripts = scripts}}});
    EXPECT_EQ(frames(3), "tb|!|");
}

// Entity 0 moves from its base script to level 1 (0x21), which leaves nothing below once 's' has
// returned. Entity 1 jumps 0x7000 bytes on, past the end of the block, and must stay there without
// a byte being read.
TEST(Scripts, AnEntityWithNothingToReturnToOrOutsideTheBlockStandsStill) {
    stage_start(
        {.entities = {{.base = byte_code("07 21"), .scripts = {{1, say('s')}}}, {.base = byte_code("11 00 70")}}});
    // The interpreter reads this same buffer. A one-byte instruction at offset 0 would move the
    // program counter on, so an entity that was run from there by mistake would no longer show 0.
    stage_block[0] = 0x5F;
    EXPECT_EQ(frames(3), "s||");
    EXPECT_EQ(fld.entities[0].pc, 0);
    EXPECT_EQ(fld.entities[1].pc, fld_script_offset(1, 0) + 2 + 0x7000);
}

TEST(Scripts, ADisabledEntityRunsOnlyWhenItIsTheOneThatAlwaysRuns) {
    stage_start({.entities = {{.base = say('a')}, {.base = say('b')}}});
    fld.entities[0].disabled = fld.entities[1].disabled = STAGE_WALKING;
    fld.always_run_entity = 1;
    EXPECT_EQ(frames(1), "b");
}

// Two people, whose scripts 1 and 2 say "A", "B" and "a", "b", and a line whose scripts say their numbers.
TEST(Scripts, EventsOfOneFrame) {
    // Static, because the lambdas that DO makes are plain function pointers and cannot capture
    // locals.
    static FieldModel &first = fld.models[0], &second = fld.models[1];
    static FieldLine& line = fld.lines[0];
    // Only the first person with a talk flag is answered, and for one person a talk goes before a
    // contact. A line asks for one script a frame, and "near" comes last: with all flags set it
    // says 1, then 4. The control lock holds back talk and confirm but not contact and leave,
    // hence "B6". In the last case the level is still held by an unseen end, so the talk is lost,
    // not kept for later.
    const std::pair<Action, const char*> cases[] = {
        {DO(first.talk_flag = second.talk_flag = true), "A|"},
        {DO(first.talk_flag = first.contact_flag = second.contact_flag = line.cross = true), "Ab3|"},
        {DO(fld.control_lock = first.talk_flag = first.contact_flag = line.confirm = line.leave = true), "B6|"},
        {DO(line.confirm = line.approach = line.cross = line.enter = line.leave = line.near = true), "1|4"},
        {DO(line.approach = line.cross = true), "2|"},
        {DO(line.cross = line.enter = true), "3|"},
        {DO(line.enter = line.leave = true), "5|"},
        {DO(line.leave = line.near = true), "6|4"},
        {DO(first.talk_flag = true, fld.entities[0].levels[1].state = LEVEL_FINISHED), "|"},
    };
    sample::ScriptEntity owner = {byte_code("D0 00 00 00 00 00 00 00 00 00 00 00 00")};
    for (int script = 1; script <= 6; script++) owner.scripts[script] = say('0' + script);
    for (auto& [happen, said] : cases) {
        stage_start({.model_count = 2,
                     .entities = {{byte_code("A1 00"), {}, {{1, say('A')}, {2, say('B')}}},
                                  {byte_code("A1 00"), {}, {{1, say('a')}, {2, say('b')}}},
                                  owner}});
        happen();
        EXPECT_EQ(frames(2), said);
        // The lock and "near" are states that a frame does not use up, so the test takes them back
        // itself. The other flags must have been cleared by the frames before, even where no
        // script was started.
        fld.control_lock = line.near = false;
        EXPECT_EQ(frames(1), "") << "a flag was left after " << said;
    }
}

// One frame brings the base script into its wait. A request for the empty script 2 is accepted but
// leaves the state untouched, while script 1 stops the walk, the animation and the wait. Its
// second request is refused, as level 1 is now in use.
TEST(Scripts, AnEventStopsAWalkAndAWaitUnlessItsScriptIsEmpty) {
    stage_start({.model_count = 1, .entities = {{byte_code("A1 00"), Script().wait(9), {{1, say('s')}}}}});
    frames(1);
    FieldModel& model = fld.models[0];
    model.move_state = MOVE_WALK, model.anim = model.anim_frame = model.anim_last = 1;

    const FieldState before = fld;
    EXPECT_TRUE(fld_script_request(0, 1, 2));
    EXPECT_TRUE(fld == before);
    EXPECT_TRUE(fld_script_request(0, 1, 1));
    EXPECT_FALSE(model.move_state || model.anim || model.anim_frame || model.anim_last || fld.entities[0].wait);
    EXPECT_FALSE(fld_script_request(0, 1, 1));
}

// The base script has asked for battle 4 and the answer has come, but an event then leaves for
// level 7, script 2 (0xE2) before the base script can take it. Script 2 must make its own request
// for battle 5. If it took the old answer, it would skip that battle and say '!'.
TEST(Scripts, TheAnswerForAnAbandonedScriptDoesNotReachTheNextOneAtItsLevel) {
    std::map<int, Script> scripts = {{1, byte_code("07 E2")}, {2, Script().battle(5).then(say('!'))}};
    stage_start({.entities = {{.base = Script().battle(4), .scripts = scripts}}});
    frames(1);
    fld_request_state = REQUEST_SERVED;
    fld_script_request(0, 1, 1);
    EXPECT_EQ(frames(2), "|");
    EXPECT_EQ(std::tuple(app_mode_request, app_mode_request_arg), std::tuple(REQ_BATTLE, 5));
}

TEST(Scripts, ClocksShowHoursMinutesSecondsAndFrames) {
    using Clock = std::array<uint8_t, 4>;
    // The steps run on from each other, to 1, 41 and 44 frames. The play clock's last byte goes
    // from 0 to 40 and starts again, so frame 44 shows 43 - 41 = 2. The countdown shows 30 less
    // that byte but not below 0, hence 30, 0 and 28. A million seconds are 277 hours, 46 minutes
    // and 40 seconds, and the hours stop at 255.
    const std::tuple<uint32_t, int, Clock, Clock> steps[] = {
        {3661, 1, {1, 1, 1, 0}, {1, 1, 1, 30}},
        {3661, 40, {1, 1, 1, 40}, {1, 1, 1, 0}},
        {1'000'000, 3, {255, 46, 40, 2}, {255, 46, 40, 28}},
    };
    stage_start({.entities = {{}}});
    for (auto [seconds, count, play, countdown] : steps) {
        save_record.play_time = save_record.countdown_time = seconds;
        frames(count);
        EXPECT_EQ(save_var(VAR_PLAY_CLOCK), play);
        EXPECT_EQ(save_var(VAR_COUNTDOWN_CLOCK), countdown);
    }
}

TEST(Scripts, OnlyTheFirstFrameOfMap169UnlocksTheControl) {
    for (int map : {169, 170}) {
        stage_start({.entities = {{.base = Script().loop(Script().control_lock(true))}}});
        // Set after the start, which puts the stage's own map number here.
        fld_current_map_id = map;
        fld.first_dispatch = true;
        frames(1);
        // The script locks the control in this very frame, so the unlocking for map 169 must come
        // after the scripts have run. In the next frame the lock stays.
        EXPECT_EQ(fld.control_lock, map != 169);
        frames(1);
        EXPECT_EQ(fld.control_lock, 1);
    }
}

TEST(Scripts, APartyChangeBringsTheDerivedRecordsUpToDate) {
    stage_start({.entities = {{.base = Script().party_add(3)}}});
    // Set after the start, which gives each character 100 hit points. The new member takes slot 1,
    // behind the one already in the party.
    save_record.characters[3].hp = 33;
    frames(1);
    EXPECT_EQ(party_battle_records[1].hp, 33);
}

// Animation 1 has 20 frames, the idle one 10. The script counts the frames since it went on.
TEST(Scripts, AnimationsEndAsTheirOpcodeSays) {
    // The count tells when the opcode let the script go on: A3 holds it for 20 frames, so after 23
    // it is 3 and the idle animation is at frame 3, while BA stays on frame 19. With AE the script
    // goes on at once, until AC makes it wait. A2 with 2 runs at half speed, so six frames reach
    // frame 3. The idle one alone is at 3 after 12 frames, as a round of its ten frames takes nine
    // steps.
    const struct {
        const char* code;
        int frames, counted, anim, frame;
    } cases[] = {
        {"A3 01 01", 20, 0, 1, 19}, {"A3 01 01", 23, 3, 0, 3},      {"BA 01 01", 30, 10, 1, 19},
        {"AE 01 01", 5, 5, 1, 5},   {"AE 01 01 AC", 23, 3, 0, 3},   {"AF 01 01 AC", 30, 10, 1, 19},
        {"", 12, 12, 0, 3},         {"BC 01 02 05 01", 9, 5, 1, 5}, {"A2 01 02", 6, 5, 1, 3},
        {"BA 07 01", 12, 2, 7, 9},  // one that the model lacks
    };
    StagePeople people;
    for (auto [code, count, counted, anim, frame] : cases) {
        Script script = byte_code(code).loop(Script().inc_u8_sat(temp(0)));
        stage_start({.model_count = 2, .entities = {{byte_code("A1 00")}, {byte_code("A1 00"), script}}});
        // Whole frames are needed here, since the people are updated outside the interpreter.
        for (int n = 0; n < count; n++) stage_frame();
        const FieldModel& model = fld.models[1];
        // The plus signs turn the small integers into int, so that both arrays have one type. The
        // animation's position counts sixteenths of a frame.
        EXPECT_EQ((std::array{+fld.temp_vars[0], +model.anim, model.anim_frame / 16}),
                  (std::array{counted, anim, frame}))
            << code << " after " << count;
    }
}

}  // namespace
