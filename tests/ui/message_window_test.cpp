#include "ui/message_window.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "sample/formats/text.h"
#include "state/kernel.h"
#include "tests/ui/canvas.h"
#include "ui/message_layout.h"
#include "ui/window.h"

namespace {

// Every glyph gets the bearing 1 and the advance 9, so that a line of this window holds four.
MessageWindow window_of(std::string_view text, int budget = 100) {
    menu_glyph_widths.fill(1 << 5 | 9);
    MessageWindow window = {MESSAGE_PRINTING, 10, 20, 51, 40, 51, 40};
    std::ranges::copy(sample::encode_text(text), window.text.begin());
    window.glyph_count = int16_t(budget);
    return window;
}

Quads starting(std::string_view start, Quads quads) {
    std::erase_if(quads, [&](const std::string& quad) { return !quad.starts_with(start); });
    return quads;
}

TEST(MessageLayout, CountsBytesAndLines) {
    const struct {
        const char* text;
        int budget, bytes, lines;
        WinPoint last;
    } cases[] = {
        {"abc", 0, 0, 0, {}},
        {"abcd", 9, 4, 0, {39, 6}},  // just fits
        {"abcde", 9, 5, 1, {9, 22}},
        {"abcd{E7}e", 9, 6, 1, {9, 22}},
        {"ab{FE D4 E7}c", 2, 2, 0, {19, 6}},
        {"ab{FE D4 E7}c", 3, 6, 1, {9, 22}},
        {"a{E8}b", 9, 1, 0, {9, 6}},
        {"a{E9}b", 9, 1, 0, {9, 6}},
        {"{FE E9}ab{FE E9}c", 9, 7, 0, {35, 6}},  // fixed pitch
        {"{FA E7 FE 01 FE DC}a", 3, 6, 0, {29, 6}},
        {"{F6}a", 2, 2, 0, {25, 6}},
        {"abcd{F9}e", 5, 5, 0, {48, 4}},  // an icon never wraps
    };
    for (const auto& test : cases) {
        MessageWindow window = window_of(test.text, test.budget);
        win_msg_lay_out(window);
        EXPECT_EQ(window.text_length, test.bytes) << test.text;
        EXPECT_EQ(window.line_count, test.lines) << test.text;
        const MessageLayout layout = win_msg_layout(window);
        EXPECT_EQ(layout.mark_count ? layout.marks[layout.mark_count - 1].place : WinPoint(), test.last) << test.text;
    }
}

TEST(MessageLayout, StaysInsideABufferWithoutAnEnd) {
    MessageWindow window = window_of("", -1);
    window.text.fill(1);
    EXPECT_EQ(win_msg_layout(window).byte_count, 256);
    window.text.back() = 0xFE;
    EXPECT_EQ(win_msg_layout(window).byte_count, 255);
}

class MessageDrawing : public testing::TestWithParam<GraphicsMode> {
protected:
    MenuCanvas canvas{GetParam()};
    EngineContext& ctx = canvas.screen->ctx;

    Quads draw(MessageWindow& window) {
        return canvas.quads([&] { win_msg_draw_all({&window, 1}); });
    }
    WinRect viewport() const { return {ctx.viewport_x, ctx.viewport_y, ctx.viewport_width, ctx.viewport_height}; }
    static Quads either(Quads hi, Quads lo) { return menu_layout_lo ? lo : hi; }
};
INSTANTIATE_TEST_SUITE_P(Layouts, MessageDrawing, testing::Values(GRAPHICS_MODE_HIGH, GRAPHICS_MODE_CENTRED));

TEST_P(MessageDrawing, TextAndIconsAndTheSameCountsWithDrawingOff) {
    MessageWindow window = window_of("{FE D4}!{F7 E7 D2 FA D2}");
    window.style = 1;
    window.text_scroll = -3;
    win_msg_set_y_offset(5);
    MessageWindow unseen = window;
    EXPECT_EQ(
        draw(window),
        either(
            {"font_a 38,51 24x24 from 24,0 24x24 row 4 z 1e-05", "font_a 38,83 24x24 from 144,144 24x24 row 4 z 1e-05",
             "font_a 58,83 24x24 from 0,372 24x24 row 4 z 1e-05", "win_b 56,47 32x32 from 32,128 32x32 row 7 z 1e-05"},
            {"font 179,148 12x12 from 12,0 12x12 row 4 z 1e-05", "font 179,164 12x12 from 0,120 12x12 row 4 z 1e-05",
             "font 189,164 12x12 from 0,252 12x12 row 4 z 1e-05",
             "win 188,146 16x16 from 144,64 16x16 row 10 z 1e-05"}));
    menu_set_draw_enabled(false);
    EXPECT_EQ(draw(unseen), Quads{});
    EXPECT_EQ(unseen.text_length, 8);
    EXPECT_EQ(unseen, window);
    win_msg_set_y_offset(0);
}

TEST_P(MessageDrawing, BlinkAndRainbowChangeEveryFourFrames) {
    MessageWindow window = window_of("{FE DA}!{FE D2}!{FE DB}!");  // white, grey, and the rainbow at step 5
    auto frames_until = [&](const std::vector<int>& expected) {
        for (int frames = 1; frames < 100; frames++) {
            std::vector<int> rows;
            for (const std::string& quad : starting("font", draw(window)))
                rows.push_back(stoi(quad.substr(quad.find("row") + 4)));
            if (rows == expected) return frames;
        }
        return -1;
    };
    const std::vector one_step = {0, 6}, next_step = {14, 0, 8};
    frames_until(next_step);  // the round of 32 frames runs on from window to window
    frames_until(one_step);
    EXPECT_EQ(frames_until(next_step), 4);
}

TEST_P(MessageDrawing, AnOpeningWindowIsCentredAndClippedToTheScreen) {
    MessageWindow window = window_of("");
    window.shown_width = 20, window.shown_height = 11, window.style = 2;
    win_corner_colour(1) = {1, 2, 3};
    EXPECT_EQ(starting("shade", draw(window)),
              either({"shade_half 57,75 28x10 800058B0 80010203 80000050 80000020 z 1.05e-05"},
                     {"shade_half 188,158 14x5 800058B0 80010203 80000050 80000020 z 1.05e-05"}));
    EXPECT_EQ(viewport(), at(menu_layout(), {51, 69, 40, 22}, {185, 155, 20, 11}));

    window = {MESSAGE_ENDED, -4, 200, 400, 100, 400, 100};
    draw(window);
    EXPECT_EQ(viewport(), at(menu_layout(), {0, 400, 639, 80}, {160, 320, 319, 40}));
    window.x = 330;
    EXPECT_EQ(draw(window), Quads{});
}

TEST_P(MessageDrawing, ClockAndNumber) {
    MessageWindow window = window_of("");
    window.style = 1;
    window.extra_kind = MESSAGE_EXTRA_CLOCK, window.extra_x = 2, window.extra_y = 3;
    save_record.countdown_time = 7000;  // 99:59
    EXPECT_EQ(draw(window), either({"win_b 24,46 32x42 from 224,208 32x42 row 12 z 1e-05",
                                    "win_b 56,46 32x42 from 224,208 32x42 row 12 z 1e-05",
                                    "win_b 104,46 32x42 from 96,208 32x42 row 12 z 1e-05",
                                    "win_b 136,46 32x42 from 224,208 32x42 row 12 z 1e-05",
                                    "win_b 88,46 16x42 from 80,160 16x42 row 12 z 1e-05"},
                                   {"win 172,143 16x21 from 240,104 16x21 row 12 z 1e-05",
                                    "win 188,143 16x21 from 240,104 16x21 row 12 z 1e-05",
                                    "win 212,143 16x21 from 176,104 16x21 row 12 z 1e-05",
                                    "win 228,143 16x21 from 240,104 16x21 row 12 z 1e-05",
                                    "win 204,143 8x21 from 168,80 8x21 row 12 z 1e-05"}));

    window.extra_kind = MESSAGE_EXTRA_NUMBER, window.number = 907, window.number_digits = 2;
    EXPECT_EQ(draw(window), either({"win_b 24,46 32x42 from 96,160 32x42 row 12 z 1e-05",
                                    "win_b 56,46 32x42 from 160,208 32x42 row 12 z 1e-05"},
                                   {"win 172,143 16x21 from 176,80 16x21 row 12 z 1e-05",
                                    "win 188,143 16x21 from 208,104 16x21 row 12 z 1e-05"}));
}

TEST_P(MessageDrawing, DimmingHoldsForAllWindowsOfOneFrame) {
    std::array windows = {window_of(""), window_of("")};
    auto dims = [&] {
        Quads quads = starting("dim", canvas.quads([&] { win_msg_draw_all(windows); }));
        canvas.screen->frame({}, win_msg_flush);
        return quads;  // of window 0, which comes last
    };
    win_msg_set_dim(false, 0x40);
    win_msg_enable_dim(true);
    EXPECT_EQ(dims(), either({"dim 20,40 102x80 40000000"}, {"dim 170,140 51x40 40000000"}));
    EXPECT_EQ(dims(), Quads{});

    windows[0].extra_kind = MESSAGE_EXTRA_CLOCK;
    win_msg_enable_dim(true);
    EXPECT_EQ(dims(), Quads{});
    windows[1].state = MESSAGE_IDLE;
    win_msg_set_dim(true, 0x50);
    EXPECT_EQ(dims(), either({"dim 20,40 144x42 50000000"}, {"dim 170,140 72x21 50000000"}));
    EXPECT_EQ(dims(), Quads{});
}

}  // namespace
