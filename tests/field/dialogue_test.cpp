// Dialogue windows frame by frame, with the menu's layout between the frames: once drawing, once not.
#include "ui/dialogue.h"

#include <gtest/gtest.h>

#include "engine/input.h"
#include "engine/log.h"
#include "field/script/script.h"
#include "field/script/texts.h"
#include "state/save_record.h"
#include "tests/field/stage.h"
#include "tests/ui/canvas.h"
#include "ui/message_window.h"

namespace {

using Lines = std::vector<std::string>;
using std::to_string;

MessageWindow& window = MessageWindows[0];

// As the texts here are written.
std::string page() {
    std::string text;
    for (uint8_t code : std::span(window.text.begin(), std::ranges::find(window.text, 0xFF))) {
        text += code < 95 ? std::string(1, code + 32) : code == 0xE7 ? "\n" : eng_format("{%02X}", code);
    }
    return text;
}

bool finished() { return fld.temp_vars[255]; }

struct Dialogue : testing::TestWithParam<bool> {
    MenuCanvas canvas{GRAPHICS_MODE_LOW};

    static void start(const std::string& text, const std::string& code = "40 00 00") {
        stage_start({.entities = {{.base = byte_code(code + " 80 50 FF 01")}}, .texts = {text}});
    }

    void frame(uint32_t held = 0) {
        if (!GetParam()) return stage_frame(held);
        stage_buttons(held);
        fld_script_frame();
        canvas.screen->frame({}, [] { win_msg_draw_all(MessageWindows), win_msg_flush(); });
    }

    void run_until(MessageState state) {
        for (int count = 0; count < 500 && window.state != state; count++) frame();
        ASSERT_EQ(window.state, state);
    }

    // A frame for each sign of `keys`: '.' for none, 'x' confirm, '^' up, 'v' down. Says what `look` sees after each.
    std::string play(std::string_view keys, std::string (*look)()) {
        std::string seen;
        for (char key : keys) {
            frame(key == 'x' ? BUTTON_CONFIRM : key == '^' ? BUTTON_UP : key == 'v' ? BUTTON_DOWN : uint32_t{0});
            seen += (seen.empty() ? "" : " ") + look();
        }
        return seen;
    }

    // Reads to the end. Each wait for confirm gives "state first-line/line-count page".
    Lines read() {
        Lines waits;
        for (int count = 0; count < 2000 && !finished(); count++) {
            bool waiting = window.state == 4 || window.state == 6 || window.state == 11 || window.state >= 13;
            if (waiting) {
                waits.push_back(eng_format("%d %d/%d ", window.state, -window.text_scroll / 16, window.line_count) +
                                page());
            }
            frame(waiting ? BUTTON_CONFIRM : uint32_t{0});
            if (waiting) stage_buttons(0);
        }
        EXPECT_TRUE(finished());
        return waits;
    }
};
INSTANTIATE_TEST_SUITE_P(Drawing, Dialogue, testing::Bool());

std::string state_and_page() { return to_string(window.state) + ":" + page(); }
std::string state_and_scroll() { return to_string(window.state) + ":" + to_string(window.text_scroll); }
std::string glyphs() { return to_string(window.glyph_count); }

TEST_P(Dialogue, OpensTypesAndCloses) {
    auto size = [] {
        return finished() ? "done" : eng_format("%d:%dx%d", window.state, window.shown_width, window.shown_height);
    };
    start("Hello");
    EXPECT_EQ(play("..x..", size), "1:76x18 1:152x36 1:228x54 1:304x72 2:304x74");
    EXPECT_EQ(play(".x...", state_and_page), "2:H 2:Hel 2:Hello 6:Hello 6:Hello");
    EXPECT_EQ(play("x...", size), "7:228x56 7:152x38 7:76x20 done");
    EXPECT_FALSE(msgwin_any_open());
}

TEST_P(Dialogue, SpeedFollowsTheSettingAndTheHeldButton) {
    const std::tuple<int, const char*, const char*> cases[] = {
        {0, "...", "5 11 17"},
        {96, "...", "2 5 8"},
        {160, "....", "0 1 2 3"},
        {255, ".......", "0 0 1 1 2 2 3"},
        {128, "xxxxxxxxxxxxxxxx...", "1 3 5 7 9 11 13 15 17 19 21 23 25 27 30 33 36 38 40"},
    };
    for (auto [speed, keys, typed] : cases) {
        start(std::string(50, 'i'));
        save_record.field_message_speed = speed;
        run_until(MESSAGE_PRINTING);
        EXPECT_EQ(play(keys, glyphs), typed) << speed;
    }
}

TEST_P(Dialogue, APauseCountsItsFrames) {
    start("a{FE DD 02 00}bc");
    run_until(MESSAGE_PAUSED);
    EXPECT_EQ(play("....", state_and_page), "3:a 3:a 2:a 6:abc");
}

TEST_P(Dialogue, TheFifthLineScrollsInAtConfirm) {
    start("a\nb\nc\nd\ne");
    run_until(MESSAGE_PAGE_FULL);
    EXPECT_EQ(play(".x..........", state_and_scroll),
              "4:0 8:-2 8:-4 8:-6 8:-8 8:-10 8:-12 8:-14 8:-16 2:-16 2:-16 6:-16");
}

TEST_P(Dialogue, APageScrollsOutFasterWhileConfirmIsHeld) {
    start("a{FE E0}b");
    run_until(MESSAGE_WAITS_TO_SCROLL);
    EXPECT_EQ(play("xxxxxxxxxxxxxx", state_and_scroll),
              "12:-2 12:-3 12:-4 12:-5 12:-6 12:-7 12:-8 12:-9 12:-11 12:-13 12:-15 12:-17 9:-17 2:0");
}

TEST_P(Dialogue, CodesFillThePages) {
    const std::string numbers = "42 00 00 00 00 00  42 00 00 01 AB 0F  41 05 00 02 07  81 60 07 2A 01  41 06 00 03 07 ";
    const std::string fixed_pitch = "50 00 08 00 08 00 40 00 29 00 ";  // two lines of four glyphs
    const struct {
        std::string text, before;
        Lines waits;
    } cases[] = {
        {"", "", {"6 0/0 "}},
        {"a\nb\nc\nd\ne\nf", "", {"4 0/3 a\nb\nc\nd", "4 1/4 a\nb\nc\nd\ne", "6 2/5 a\nb\nc\nd\ne\nf"}},
        {"a\nb", "55 00 01", {"4 0/0 a", "6 1/1 a\nb"}},
        {"a\n\nb", "55 00 02", {"4 0/0 a\n", "6 1/1 a\nb"}},
        {"a\nb{E8}c{E9}d{FE E0}e{FE DC}f", "", {"14 0/1 a\nb", "14 0/0 c", "11 0/0 d", "13 0/0 e", "6 0/0 ef"}},
        {"{E0}a{E1}b{E2 E3 E4}", "", {"6 0/0           a    b, .\"{A9}\""}},
        {"{FE D2}a{FE DB}{FA E7}{FE F0}{F6}b", "", {"6 0/0 {FE}{D2}a{FE}{DB}{FA}\n{FE}{F0}{F6}b"}},
        {"{EA}+{EE}", "", {"6 0/0 Ren+Wolframst"}},
        {"{F3 F4}.{F5}", "C8 04", {"6 0/0 RenWolframst.{A9}{A9}{A9}{A9}{A9}{A9}{A9}{A9}{A9}"}},
        {"{FE DE},{FE DF},{FE E1},{FE DE}", numbers, {"6 0/0 0,FAB,   42,298"}},
        {"{FE E2 00 03 14 00}.", "0F F6 0D 04 00 0C", {"6 0/0 Wolframstein."}},
        {"{FE E2 00 02 14 00}.{FE E2 FE 04 FF FF}.{FE E2 FF FF 01 00}", "", {"6 0/0 " + std::string(20, ' ') + ".  ."}},
        {"{FE E9}iiiiiiiiii\nb",
         fixed_pitch,
         {"4 0/2 {FE}{E9}iiiiiiiiii", "4 1/2 {FE}{E9}iiiiiiiiii", "6 2/3 {FE}{E9}iiiiiiiiii\nb"}},
    };
    for (const auto& [text, before, waits] : cases) {
        start(text, before + " 40 00 00");
        EXPECT_EQ(read(), waits) << text;
    }
}

TEST_P(Dialogue, AFullBufferEndsThePageAndLosesNothing) {
    start(std::string(250, 'i') + "{EE}!", "52 00 00 02 40 00 00");
    run_until(MESSAGE_PRINTING);
    EXPECT_EQ(play("..", glyphs), "255 255");
    EXPECT_EQ(state_and_page(), "14:" + std::string(250, 'i') + "Wolfr");
    EXPECT_EQ(play("x.", state_and_page), "2: 6:amst!");
}

TEST_P(Dialogue, TheCursorStaysWithinItsRowsAndBlinksAway) {
    auto cursor = [] {
        return to_string(fld.temp_vars[0]) + (window.cursor_on ? "+" : "-") + to_string(stage_sounds.size());
    };
    start("?\na\nb\nc", "48 05 00 00 01 03 00");
    run_until(MESSAGE_ENDED);
    EXPECT_EQ(play(".^v.v.v^", cursor), "1+0 1+0 2+1 2+1 3+2 3+2 3+2 2+3");
    EXPECT_EQ(std::tuple(window.cursor_x, window.cursor_y, fld.control_lock), std::tuple(5, 38, 1));
    EXPECT_EQ(play("xv..", cursor), "2+4 2-4 2+4 2-4");
    EXPECT_EQ(stage_sounds, std::vector(4, SoundRequest{48, {1}}));
    EXPECT_TRUE(finished() && !fld.control_lock);
}

TEST_P(Dialogue, AWindowThatStaysOpenIgnoresThePlayerUntilAScriptClosesIt) {
    for (const char* code : {"52 00 00 01 40 00 00", "52 00 00 01 48 05 00 00 01 02 00"}) {
        stage_start({.entities = {{.base = byte_code(code)}, {.scripts = {{1, byte_code("2E 00 80 50 FF 01")}}}},
                     .texts = {"a"}});
        run_until(MESSAGE_ENDED);
        EXPECT_EQ(play("vx.", state_and_page), "6:a 6:a 6:a");
        EXPECT_TRUE(stage_sounds.empty() && !window.cursor_on);
        fld_script_request(1, 1, 1);
        EXPECT_EQ(play(".....", [] { return to_string(window.state + finished()); }), "7 7 7 7 1");
    }
}

TEST_P(Dialogue, ASecondScriptWaitsUntilTheWindowIsFree) {
    stage_start({.entities = {{.base = byte_code("40 00 00")}, {.base = byte_code("40 00 01 80 50 FF 01")}},
                 .texts = {"first", "second"}});
    EXPECT_EQ(read(), (Lines{"6 0/0 first", "6 0/0 second"}));
}

TEST(MessageValue, IsThatOfTheNextNumberAndZeroBehindTheLast) {
    std::string nine_numbers;
    for (int count = 0; count < 9; count++) nine_numbers += "{FE DE}";
    stage_start(
        {.entities = {{.base = byte_code("42 00 00 00 2C 01  42 00 00 07 07 00  40 00 00")}}, .texts = {nine_numbers}});
    stage_frame();
    EXPECT_EQ(fld_msg_value(0), 300);
    for (int count = 0; count < 20; count++) stage_frame();
    EXPECT_EQ(page(), "30000000070");
    EXPECT_EQ(fld_msg_value(0), 0);
}

}  // namespace
