// Each drawing call, and the quads that it leaves in the batches in either layout.
#include <gtest/gtest.h>

#include <algorithm>

#include "state/kernel.h"
#include "tests/ui/canvas.h"
#include "ui/text.h"
#include "ui/widgets.h"
#include "ui/window.h"

namespace {

using L = const Layout&;

struct Case {
    const char* what;
    std::function<void(L)> draw;
    Quads hi, lo;           // the second with the origin at 160, 120
    const char* only = "";  // the batches whose names start so
    bool in_menu = true;
};

const Case CASES[] = {
    {"a window",
     [](L l) {
         win_frame(l, {10, 20, 17, 30}, 0.5f);
     },
     {"frame 18,20 1x8 from 0,192 16x8 row 0 z 0.5", "frame 18,42 1x8 from 32,216 16x8 row 0 z 0.5",
      "frame 19,28 8x14 from 56,224 8x16 row 0 z 0.5", "frame 10,28 8x14 from 0,224 8x16 row 0 z 0.5",
      "frame 10,20 8x8 from 0,208 8x8 row 0 z 0.5", "frame 19,20 8x8 from 24,208 8x8 row 0 z 0.5",
      "frame 10,42 8x8 from 32,200 8x8 row 0 z 0.5", "frame 19,42 8x8 from 56,200 8x8 row 0 z 0.5",
      "shade 16,26 5x18 FF0058B0 FF000080 FF000050 FF000020 z 0.51"},
     {"frame 174,140 9x4 from 0,224 8x4 row 0 z 0.5", "frame 174,166 9x4 from 16,236 8x4 row 0 z 0.5",
      "frame 183,144 4x22 from 28,240 4x8 row 0 z 0.5", "frame 170,144 4x22 from 0,236 4x8 row 0 z 0.5",
      "frame 170,140 4x4 from 0,232 4x4 row 0 z 0.5", "frame 183,140 4x4 from 12,232 4x4 row 0 z 0.5",
      "frame 170,166 4x4 from 16,228 4x4 row 0 z 0.5", "frame 183,166 4x4 from 28,228 4x4 row 0 z 0.5",
      "shade 173,143 11x24 FF0058B0 FF000080 FF000050 FF000020 z 0.51"}},
    {"a translucent box in borrowed colours, then a plain one",
     [](L l) {
         win_colours_save();
         win_colours_set({1, 2, 3, 4});
         win_translucent = true;
         win_box(l, {0, 0, 13, 13}, 0.5f);
         win_translucent = false;
         win_colours_restore();
         win_box(l, {0, 0, 13, 13}, 0);
     },
     {"shade 6,6 1x1 FF0058B0 FF000080 FF000050 FF000020", "shade_half 6,6 1x1 1 2 3 4 z 0.5"},
     {"shade 163,123 7x7 FF0058B0 FF000080 FF000050 FF000020", "shade_half 163,123 7x7 1 2 3 4 z 0.5"},
     "shade"},
    {"a line and a grey box",
     [](L l) {
         win_hline(l, 5, 25, 7, 0x80102030), win_grey_box(l, {5, 6, 7, 8}, 0x21);
     },
     {"flat_add 5,7 20x2 80102030", "flat_add 4,5 9x10 A0212121 z 0.2"},
     {"flat_add 165,127 20x1 80102030", "flat_add 164,125 9x10 A0212121 z 0.2"}},
    {"portraits",
     [](L l) {
         win_portrait(l, {1, 2}, 4, 0);
         for (int character : {9, 10, 255}) win_portrait_sized(l, {1, 2, 80, 90}, character, 0);
     },
     {"portrait4 1,2 84x96 from 0,0 168x192 row 0", "portrait11 1,2 80x90 from 0,0 168x192 row 0"},
     {"portrait4 161,122 40x48 from 0,0 160x192 row 0", "portrait11 161,122 80x90 from 0,0 160x192 row 0"}},
    {"the hand",
     [](L l) {
         win_hand_cursor(l, {1, 2}, 0);
     },
     {"win_b 1,2 48x26 from 192,16 48x26 row 1", "win_a_half 1,26 48x8 from 48,152 48x8 row 1 80FFFFFF"},
     {"win 161,122 24x13 from 224,8 24x13 row 1", "win_half 161,134 24x4 from 26,76 24x4 row 1 80FFFFFF"}},

    // Every glyph has the bearing 2 and the advance 7 here.
    {"glyphs at the seam, a substituted one, a parameter and another page",
     [](L l) {
         win_text(l, {0, 0}, Bytes{10, 11, 210, 0xF8, 5, 0xFA, 22, 0xFF, 1}, 0x103, 0);
     },
     {"font_a 3,0 16x24 from 240,0 16x24 row 6", "font_a 31,0 24x24 from 144,144 24x24 row 6",
      "font_a 45,0 24x24 from 24,156 24x24 row 6", "font_b 17,0 24x24 from 8,0 24x24 row 6"},
     {"font 160,120 12x12 from 120,0 12x12 row 6", "font 166,120 12x12 from 132,0 12x12 row 6",
      "font 172,120 12x12 from 0,120 12x12 row 6", "font 178,120 12x12 from 12,144 12x12 row 6"}},
    {"glyphs outside the menu, cut inside a code",
     [](L l) {
         win_text(l, {0, 0}, Bytes{0, 1, 0xFB}, 7, 0);
     },
     {"font_a 4,0 24x24 from 0,0 24x24 row 14", "font_a 22,0 24x24 from 24,0 24x24 row 14"},
     {"font 160,120 12x12 from 0,0 12x12 row 14", "font 169,120 12x12 from 12,0 12x12 row 14"},
     "",
     false},

    {"icons with and without a mark",
     [](L l) {
         win_icons(l, {0, 20}, Bytes{40, 45, 60, 0xFF, 1}, 5, 0);
     },
     {"win_d 0,4 16x16 from 16,48 16x16 row 5", "win_d 0,20 16x16 from 128,96 16x16 row 5",
      "win_d 13,4 16x16 from 32,48 16x16 row 5", "win_d 13,20 16x16 from 64,64 16x16 row 5",
      "win_d 26,20 16x16 from 192,48 16x16 row 5"},
     {"win 160,132 8x8 from 136,152 8x8 row 5", "win 160,140 8x8 from 192,176 8x8 row 5",
      "win 167,132 8x8 from 144,152 8x8 row 5", "win 167,140 8x8 from 160,160 8x8 row 5",
      "win 174,140 8x8 from 224,152 8x8 row 5"}},
    {"12345 in three places",
     [](L l) {
         win_number(l, {0, 0}, 12345, 3, 7, 0);
     },
     {"win_b 0,0 14x16 from 160,0 14x16 row 7", "win_b 12,0 14x16 from 160,0 14x16 row 7",
      "win_b 24,0 14x16 from 160,0 14x16 row 7"},
     {"win 160,120 7x8 from 208,0 7x8 row 7", "win 166,120 7x8 from 208,0 7x8 row 7",
      "win 172,120 7x8 from 208,0 7x8 row 7"}},
    {"only leading zeros are left out",
     [](L l) {
         win_number(l, {0, 0}, 100, 10, 2, 0), win_number(l, {0, 0}, 0, 2, 2, 0);
     },
     {"win_b 98,0 14x16 from 32,0 14x16 row 2", "win_b 112,0 14x16 from 16,0 14x16 row 2",
      "win_b 126,0 14x16 from 16,0 14x16 row 2", "win_b 14,0 14x16 from 16,0 14x16 row 2"},
     {"win 209,120 7x8 from 144,0 7x8 row 2", "win 216,120 7x8 from 136,0 7x8 row 2",
      "win 223,120 7x8 from 136,0 7x8 row 2", "win 167,120 7x8 from 136,0 7x8 row 2"},
     "",
     false},
    {"leading zeros",
     [](L l) {
         win_number_zero(l, {0, 0}, 7, 2, 7, 0);
     },
     {"win_b 0,0 14x16 from 16,0 14x16 row 7", "win_b 12,0 14x16 from 128,0 14x16 row 7"},
     {"win 160,120 7x8 from 136,0 7x8 row 7", "win 166,120 7x8 from 192,0 7x8 row 7"}},
    {"a sprite over one seam",
     [](L l) {
         win_sprite(l, {0, 0}, {120, 4, 16, 8}, 3, false, 0);
     },
     {"win_a 0,0 16x16 from 240,8 16x16 row 3", "win_b 16,0 16x16 from 0,8 16x16 row 3"},
     {"win 160,120 16x8 from 120,4 16x8 row 3"}},
    {"a translucent sprite over both",
     [](L l) {
         win_sprite(l, {0, 0}, {127, 126, 4, 6}, 3, true, 0);
     },
     {"win_a_add 0,0 2x4 from 254,252 2x4 row 3 80FFFFFF", "win_b_add 2,0 6x4 from 0,252 6x4 row 3 80FFFFFF",
      "win_c_add 0,4 2x8 from 254,0 2x8 row 3 80FFFFFF", "win_d_add 2,4 6x8 from 0,0 6x8 row 3 80FFFFFF"},
     {"win_add 160,120 4x6 from 127,126 4x6 row 3"}},
    {"gauges, one without a maximum",
     [](L l) {
         win_gauge(l, {{0, 0, 100, 2}, 1, 3, GAUGE_SECOND_GAIN, 2, 0x800080FF}, 0);
         win_gauge(l, {{0, 0, 100, 2}, 1, 0}, 0);
     },
     {"shade 0,0 100x4 FF500000 FF000000 FF500000 FF000000", "shade 0,0 66x2 FF00C850",
      "shade 0,0 33x2 FF0080FF FF0080FF FFC8C8C8 FFC8C8C8"},
     {"shade 160,120 100x3 FF500000 FF000000 FF500000 FF000000", "shade 160,120 66x2 FF00C850",
      "shade 160,120 33x2 FF0080FF FF0080FF FFC8C8C8 FFC8C8C8"}},
    {"a scroll bar",
     [](L l) {
         win_scrollbar(l, {5, 20, 10, {0, 0, 10, 100}}, 0);
     },
     {"flat_add 0,50 8x1 A0F0F0F0", "flat_add 0,75 8x1 A0404040", "flat_add 0,50 1x25 A0C8C8C8",
      "flat_add 8,50 1x26 A0707070", "flat_add 0,50 9x26 A0A0A0A0", "flat_half 0,0 9x1 10101010 z 0.001",
      "flat_half 0,99 9x1 70707070 z 0.001", "flat_half 0,0 1x99 20202020 z 0.001",
      "flat_half 9,0 1x100 70707070 z 0.001", "flat_half 0,0 10x100 50505050 z 0.001"},
     {"flat_add 160,170 8x1 A0F0F0F0", "flat_add 160,195 8x1 A0404040", "flat_add 160,170 1x25 A0C8C8C8",
      "flat_add 168,170 1x26 A0707070", "flat_add 160,170 9x26 A0A0A0A0", "flat_half 160,120 9x1 10101010 z 0.001",
      "flat_half 160,219 9x1 70707070 z 0.001", "flat_half 160,120 1x99 20202020 z 0.001",
      "flat_half 169,120 1x100 70707070 z 0.001", "flat_half 160,120 10x100 50505050 z 0.001"}},
    {"the knob of an empty list",
     [](L l) {
         win_scrollbar(l, {5, 0, 0, {0, 0, 10, 100}}, 0);
     },
     {"flat_add 0,0 9x101 A0A0A0A0"},
     {},
     "flat_add 0,0 9x"},
    {"a shaded bar",
     [](L l) {
         win_shaded_bar(l, {0, 0, 30, 11}, 0x90802020, 0);
     },
     {"shade_add 0,5 30x6 90808080 90802020 90808080 90802020",
      "shade_add 0,0 30x5 90000000 90802020 90000000 90802020"},
     {"shade_add 160,125 30x6 90808080 90802020 90808080 90802020",
      "shade_add 160,120 30x5 90000000 90802020 90000000 90802020"}},
    {"the smooth edge fade",
     [](L l) {
         win_edge_fade(l, {0, 0, 30, 100});
     },
     {"shade_half 0,0 30x33 FF000000 0 FF000000 0 z 0.3", "shade_half 0,67 30x33 0 FF000000 0 FF000000 z 0.3"},
     {},
     "shade"},
};

class MenuDrawing : public testing::TestWithParam<GraphicsMode> {
protected:
    MenuCanvas canvas{GetParam()};
    const Layout& layout = menu_layout();
};
INSTANTIATE_TEST_SUITE_P(Layouts, MenuDrawing, testing::Values(GRAPHICS_MODE_HIGH, GRAPHICS_MODE_CENTRED));

TEST_P(MenuDrawing, CallsLeaveTheirQuadsUnlessDrawingIsOff) {
    menu_glyph_widths.fill(0x47);
    for (const Case& test : CASES) {
        menu_running = test.in_menu;
        menu_set_draw_enabled(true);
        Quads quads = canvas.quads([&] { test.draw(layout); });
        std::erase_if(quads, [&](const std::string& quad) { return !quad.starts_with(test.only); });
        EXPECT_EQ(quads, menu_layout_lo ? test.lo : test.hi) << test.what;

        menu_set_draw_enabled(false);
        EXPECT_EQ(canvas.quads([&] { test.draw(layout); }), Quads{}) << test.what;
    }
}

TEST_P(MenuDrawing, SmallWindowsLoseEdgesAndInterior) {
    const int interior_from = at(layout, 13, 7), edges_from = at(layout, 17, 9);
    for (auto [size, quads] :
         {std::pair{interior_from - 1, 4}, {interior_from, 5}, {edges_from - 1, 5}, {edges_from, 9}}) {
        const WinRect rect = {0, 0, size, size};
        EXPECT_EQ(std::ssize(canvas.quads([&] { win_frame(layout, rect, 0); })), quads) << size;
    }
}

TEST_P(MenuDrawing, TheSteppedFadeLightensInwards) {
    menu_smooth_fade = false;
    const Quads quads = canvas.quads([&] { win_edge_fade(layout, {0, 0, 30, 100}); });
    menu_smooth_fade = true;
    ASSERT_EQ(std::ssize(quads), at(layout, 32, 16));
    EXPECT_EQ(quads.front(),
              menu_layout_lo ? "flat_half 160,120 30x2 E0000000 z 0.3" : "flat_half 0,0 30x2 E0000000 z 0.3");
    EXPECT_EQ(quads.back(),
              menu_layout_lo ? "flat_half 160,204 30x2 1C000000 z 0.3" : "flat_half 0,68 30x2 E000000 z 0.3");
}

TEST(MenuText, Widths) {
    menu_glyph_widths[1] = 0x47;
    menu_glyph_widths[2] = 6;
    menu_glyph_widths[3] = 9;
    menu_glyph_widths[0xF8] = 1;
    menu_glyph_widths[1092 + 1] = 3;
    const struct {
        Bytes text;
        int hi_menu, hi, lo_menu, lo;
    } cases[] = {
        {{0xFF, 1}, 0, 0, 0, 0}, {{1}, 14, 18, 6, 9},       {{2}, 10, 12, 5, 6},  // whole only in single precision
        {{3}, 15, 18, 7, 9},     {{0xF8, 2}, 11, 14, 5, 7}, {{0xFE, 1}, 5, 6, 2, 3}, {Bytes(70, 2), 640, 768, 320, 384},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::PrintToString(test.text));
        for (bool running : {true, false}) {
            menu_running = running;
            EXPECT_EQ(win_text_width(HI, test.text), running ? test.hi_menu : test.hi);
            EXPECT_EQ(win_text_width(LO, test.text), running ? test.lo_menu : test.lo);
        }
    }
}

TEST(MenuTextures, PortraitSets) {
    MenuCanvas canvas(GRAPHICS_MODE_HIGH);
    auto face = [&](int slot) {
        canvas.screen->frame({}, [&] {
            win_portrait(HI, {0, 0}, slot, 0);
            menu_batch_flush(menu_portrait_batches[slot], canvas.screen->ctx);
        });
        return canvas.screen->picture().pixels;
    };
    menu_portrait_load(8, 0);
    EXPECT_TRUE(face(11) == face(0));
    menu_portraits_load_all(PortraitSet::WithCreature);
    EXPECT_FALSE(face(11) == face(0));
    menu_portraits_load_all(PortraitSet::InPlaceOfParty);
    EXPECT_FALSE(menu_portrait_batches[0]);
    menu_portrait_load(11, 0);  // no character
    EXPECT_FALSE(menu_portrait_batches[0]);
}

}  // namespace
