// The course of a mission from the pause to the score, and what the instruments read.
#include <gtest/gtest.h>

#include "minigames/submarine/sounds.h"
#include "minigames/submarine/view/hud.h"
#include "sound/sound.h"
#include "tests/minigames/submarine/dive.h"

namespace {

using enum SubOutcome;

// Runs missions through Dive with scripted buttons and compares the state left behind: what a
// pause holds still, which outcome a cause leads to, how long an ending lasts and which music
// requests go out. The readout tests take no steps: they fill a SubState by hand, let
// submarine_hud_values turn it into sprites, and mostly compare positions or the text that read
// recovers from the texture columns. Dive derives the time from its count of steps, so seconds
// follow from steps alone.
TEST(SubPause, StopsCraftAndClock) {
    Dive dive(0);
    dive.step(100, BUTTON_MENU);
    dive.press(BUTTON_PAUSE);
    // Copied after the pause has begun, so any later difference arose during the pause.
    const SubState before = dive.state;
    dive.step(300, BUTTON_ASSIST | BUTTON_LEFT);
    EXPECT_EQ(dive.state.messages, SUB_MESSAGE_TITLE | SUB_MESSAGE_PAUSE) << "the first mission has no prompt";
    EXPECT_EQ(dive.state.player.place, before.player.place);
    EXPECT_EQ(dive.state.enemies[0].place, before.enemies[0].place);
    // Held for 30 steps, but only the first counts as a press, so the pause is lifted once. About
    // 130 of the 432 steps run unpaused; a clock that also counted the other 300 would read over
    // three times as much.
    dive.step(30, BUTTON_PAUSE);
    EXPECT_EQ(dive.state.clock.seconds(), 4);
    EXPECT_EQ(dive.state.messages, 0u);
}

TEST(SubPause, OnlyAConfirmedYesGivesUp) {
    constexpr uint32_t P = BUTTON_PAUSE, H = BUTTON_ASSIST, YES = BUTTON_LEFT, NO = BUTTON_RIGHT, OK = BUTTON_CONFIRM;
    // Confirming without a choice closes the prompt, so a later yes has nothing to answer. Closing
    // and reopening the prompt forgets an earlier yes, and a second pause press resumes the
    // mission.
    const std::tuple<std::vector<uint32_t>, SubOutcome, bool> CASES[] = {
        {{P, H, YES, OK}, GivenUp, true},     {{P, H, OK, YES, OK}, Running, true},
        {{P, H, YES, NO, OK}, Running, true}, {{P, H, YES, H, H, OK}, Running, true},
        {{P, H, YES, P, OK}, Running, false}, {{H, YES, OK}, Running, false}};
    for (const auto& [presses, outcome, paused] : CASES) {
        // The second mission, since the first has no prompt to confirm.
        Dive dive(1);
        for (uint32_t button : presses) dive.press(button);
        EXPECT_EQ(std::tuple(dive.state.outcome, dive.state.finished, dive.state.paused),
                  std::tuple(outcome, outcome == GivenUp, paused));
    }
}

TEST(SubEnding, FollowsTheOutcome) {
    constexpr uint32_t TINT = SUB_MESSAGE_RED_TINT, SUMS = SUB_MESSAGE_KILLS | SUB_MESSAGE_SCORE;
    // One cause, two outcomes: in mission 0 the lead craft's loss wins although the hull is gone
    // too, while mission 1 has further targets and the lost hull decides.
    auto sink_the_lead = [](SubState& state) { state.enemies[0].strength = state.player.hull = 0; };
    auto run_out = [](SubState& state) { state.clock.elapsed = SUB_TIME_LIMIT + 1; };
    const struct {
        int mission;
        void (*cause)(SubState&);
        SubOutcome outcome;
        uint32_t first, last;
        int seconds;
    } CASES[] = {{0, sink_the_lead, Won, SUB_MESSAGE_WON, SUB_MESSAGE_WON, 15},
                 {1, sink_the_lead, HullLost, SUB_MESSAGE_LOST | TINT, SUMS | TINT, 20},
                 {0, run_out, TimeUp, SUB_MESSAGE_TIME_UP | TINT, SUB_MESSAGE_LOST, 15},
                 {1, run_out, TimeUp, SUB_MESSAGE_TIME_UP | TINT, SUMS | TINT, 20}};
    for (const auto& row : CASES) {
        Dive dive(row.mission);
        // Raised first, so that the 0 below must come from the ending.
        dive.state.alarm_level = 48;
        row.cause(dive.state);
        dive.step();
        // A pause press must do nothing once the mission is decided: the messages below hold no
        // pause bit.
        dive.press(BUTTON_PAUSE);
        EXPECT_EQ(dive.state.outcome, row.outcome);
        EXPECT_EQ(dive.state.messages, row.first);
        EXPECT_EQ(dive.state.alarm_level, 0);
        // Three steps have run but the far plane has shrunk only twice, to about 62941: the step
        // that decides the outcome leaves it alone.
        EXPECT_FLOAT_EQ(dive.state.camera.far_plane, 65536 * 0.98f * 0.98f);
        while (!dive.state.finished) dive.step();
        // Counted from the mission's start, so the deciding step and the two of the press are
        // included.
        EXPECT_EQ(dive.steps, row.seconds * SUB_STEPS_PER_SECOND);
        EXPECT_EQ(dive.state.messages, row.last);
    }
}

TEST(SubMusic, FollowsTheAlarmAfterTheGrace) {
    Dive dive = Dive::in_open_water(0);
    dive.put_craft(0, {0, 0, 400});
    std::vector<SoundRequest> music;
    snd_command_listen([&](const SoundRequest& request) {
        const bool of_music = request.op == SOUND_MUSIC_PLAY || request.op == SOUND_MUSIC_VOLUME_TRANS;
        EXPECT_FALSE(of_music && dive.state.paused);
        // Equal requests in a row are kept once, so the list shows changes and not how often a
        // level was repeated.
        if (of_music && (music.empty() || music.back() != request)) music.push_back(request);
    });
    dive.step(SUB_GRACE_SECONDS * SUB_STEPS_PER_SECOND);
    dive.press(BUTTON_PAUSE);
    dive.step(3 * SUB_STEPS_PER_SECOND);
    dive.press(BUTTON_PAUSE);
    dive.step(2 * SUB_STEPS_PER_SECOND);
    // From 400 to 900 units away, for the single step left before the listener goes.
    dive.put_craft(0, {0, 0, 900});
    dive.step();
    // The listener refers to locals of this test, so it has to go before they do.
    snd_command_listen(nullptr);
    EXPECT_EQ(music, (std::vector<SoundRequest>{{193, {30, 1}}, {16, {88}}, {193, {8, 48}}, {193, {8, 0}}}));
}

// As the sheets spell it.
std::string read(std::span<const SubHudSprite> sprites, int first_u, int pitch) {
    // A glyph's place in its row is its index in the string: u 228 with first_u 200 and pitch 4
    // gives 28 / 4 = 7. Index 12 and 14 both read as a blank.
    std::string text;
    for (const SubHudSprite& sprite : sprites) text += "0123456789+- ? "[(sprite.u - first_u) / pitch];
    return text;
}

// Speed is shown as a share of 24576 for 200, so -6144 reads -050. The clock shows the time left,
// rounded down: a single tick after the start it reads 0959, and past the limit it stays at 0000.
TEST(SubReadouts, ShowDepthSpeedAndClock) {
    const struct {
        int depth, speed, elapsed;
        std::string text;
        int depth_y, speed_y;
    } CASES[] = {{0, 0, 0, "0000  000 1000", -214, -86},
                 {1024, 24576, 1, "1024 +200 0959", 10, -214},
                 {517, -6144, 36060, "0517 -050 0000", -102, -54}};
    SubState state;
    for (const auto& row : CASES) {
        state.player = {.place = {0, row.depth * SUB_UNIT, 0}, .speed = row.speed};
        state.clock.elapsed = row.elapsed;
        const SubHud hud = submarine_hud_values(state);
        EXPECT_EQ(read(hud.depth_digits, 200, 4) + " " + read({&hud.speed_sign, 1}, 200, 4) +
                      read(hud.speed_digits, 200, 4) + " " + read(hud.clock_digits, 120, 8),
                  row.text);
        // The depth marker moves in steps of 2, 112 of them over 1024 units: 517 * 112 / 1024 is
        // 56, and -214 + 2 * 56 = -102. The speed marker rises by 1 for every 192: -86 - 24576 /
        // 192 = -214.
        EXPECT_EQ(std::pair(hud.depth_marker.y, hud.speed_marker.y), std::pair(row.depth_y, row.speed_y));
        EXPECT_EQ(std::pair(hud.depth_digits[3].y, hud.speed_digits[0].y), std::pair(row.depth_y + 6, row.speed_y + 6));
    }
}

TEST(SubReadouts, ShowHeadingHullAndAnimations) {
    using Numbers = std::array<int, 4>;
    SubState state;
    for (auto [heading, expected] :
         {std::pair{0, Numbers{139, 117, 8, 110}}, {1024, {203, 53, 72, -18}}, {-1024, {75, 125, 0, -125}}}) {
        state.player.angles.heading = heading;
        const SubHud hud = submarine_hud_values(state);
        // The compass shows 125 columns from u on. Where they would pass column 256 the rest comes
        // from the wrap piece: 139 + 117 = 256 leaves 8. That piece starts where the first ends,
        // at two pixels a column: -124 + 2 * 117 = 110.
        EXPECT_EQ((Numbers{hud.compass.u, hud.compass.width, hud.compass_wrap.width, hud.compass_wrap.x}), expected);
    }
    for (auto [hull, width, colour] :
         {std::tuple{16384, 127, 0xFF00FF00}, {8192, 63, 0xFF807F00}, {100, 1, 0xFFFE0100}, {-512, 0, 0xFFFF0000}}) {
        state.player.hull = hull;
        const SubHud hud = submarine_hud_values(state);
        // A hull of 100 comes to 0.8 of 127 columns and still shows 1, while a negative one shows
        // none. Red and green in the colour add up to 255.
        EXPECT_EQ(std::pair(hud.hull_bar.width, hud.hull_colour), std::pair(width, colour));
    }
    for (auto [steps, expected] :
         {std::pair{39, Numbers{242, 39, 106, 80}}, {40, {164, 0, 132, 96}}, {239, {242, 87, 158, 96}}}) {
        state.instruments.steps = steps;
        const SubHud hud = submarine_hud_values(state);
        // A trace takes 40 steps, with x at 164 + 2 * 39 = 242 in its last. Step 239 is in the
        // sixth trace: second column (48 + 39 = 87) and third row (106 + 2 * 26 = 158).
        EXPECT_EQ((Numbers{hud.trace_marker.x, hud.trace_marker.u, hud.trace_marker.v, hud.icons[0].u}), expected);
    }
}

TEST(SubReadouts, ShowTheScore) {
    const std::tuple<int, int, int, int, std::string> CASES[] = {{20000, 16384, 18000, 3, "54084"},
                                                                 {1004, 0, 0, 0, " 1004"},
                                                                 {0, 0, 0, 9, "    0"},
                                                                 {90000, 16384, 0, 0, "99999"}};
    SubState state = {.target_count = 12, .targets_destroyed = 7};
    state.enemies[0] = {.course = SubCourse::Stranded, .strength = 500};
    // A strength below zero has to count as zero, or this wreck would add 512 to the damage.
    state.enemies[1] = {.course = SubCourse::Sinking, .strength = -512};
    for (const auto& [damage, hull, bonus, misses, text] : CASES) {
        state.target_strength_total = damage + 500;
        state.player.hull = hull;
        state.time_bonus = bonus;
        state.torpedo_misses = misses;
        const SubHud hud = submarine_hud_values(state);
        // The first row is 20000 + 16384 + 18000 less 100 for each of 3 misses. The sum is held
        // between 0 and 99999.
        EXPECT_EQ(read(hud.score_digits, 0, 16), text);
        EXPECT_EQ(read(hud.destroyed_digits, 0, 16) + read(hud.target_digits, 0, 16), "0712");
    }
}

}  // namespace
