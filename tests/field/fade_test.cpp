#include "field/script/fade.h"

#include <gtest/gtest.h>

#include "field/picture/display.h"
#include "graphics/draw.h"
#include "state/modes.h"
#include "tests/support/screen.h"

namespace {

constexpr std::optional<FadeQuad> NO_QUAD;
constexpr FadeQuad by_alpha(uint32_t colour) { return {FadeBlend::ByAlpha, colour}; }
constexpr FadeQuad added(uint32_t colour) { return {FadeBlend::Added, colour}; }

struct Frame {
    int number;
    bool running;
    std::optional<FadeQuad> quad;
    uint32_t colour_word = FADE_COLOUR_NONE;
};

struct Case {
    const char* name;
    FadeState start;
    std::vector<Frame> frames;
};

// clang-format off
const Case CASES[] = {
    {"a map's start", {.type = FADE_IN, .level = 256, .speed = 16, .start_fade = true},
     {{1, true, by_alpha(0xFE000000)}, {4, true, by_alpha(242u << 24)}, {8, true, by_alpha(168u << 24)},
      {9, true, by_alpha(122u << 24)}, {12, true, by_alpha(64u << 24)}, {16, false, by_alpha(0)}, {17, false, NO_QUAD}}},
    {"in", {.type = FADE_IN, .level = 256, .speed = 100, .colour = {255, 0, 16}},
     {{1, true, by_alpha(0x9C0100F0)}, {3, false, by_alpha(0x000100F0)}}},
    {"out holds", {.type = FADE_OUT, .speed = 100}, {{2, true, by_alpha(0xC8000000)}, {50, true, by_alpha(0xFF000000)}}},
    {"tinted", {.type = FADE_OUT, .speed = 128, .colour = {0, 128, 255}, .mid_tone = true},
     {{1, true, NO_QUAD, 0x807FBFFF}, {2, true, NO_QUAD, 0x800080FF}}},
    {"black is no tint", {.type = FADE_OUT, .speed = 128, .mid_tone = true}, {{1, true, by_alpha(0x80000000)}}},
    {"leaving the map", {.type = FADE_LEAVE_MAP},
     {{1, true, by_alpha(7u << 24)}, {33, true, by_alpha(247u << 24)}, {34, false, NO_QUAD}}},
    {"leaving for the menu", {.type = FADE_LEAVE_FOR_MENU}, {{17, true, by_alpha(240u << 24)}, {18, false, NO_QUAD}}},
    {"leaving, from beyond the end", {.type = FADE_LEAVE_MAP, .level = 255}, {{1, false, NO_QUAD}}},
    {"added in", {.type = FADE_ADD_IN, .level = 256, .speed = 128, .colour = {255, 100, 1}},
     {{1, true, added(0x807F3200)}, {2, false, added(0x80000000)}}},
    {"added out", {.type = FADE_ADD_OUT, .speed = 200, .colour = {255, 0, 0}}, {{2, true, added(0x80FE0000)}}},
    {"direct in", {.type = FADE_DIRECT_IN, .level = 2, .speed = 1, .colour = {255, 55, 0}, .direct = true},
     {{2, false, NO_QUAD, 0x8000C8FF}, {3, false, NO_QUAD}}},
    {"direct out, unflagged", {.type = FADE_DIRECT_OUT, .speed = 16, .colour = {1, 0, 128}}, {{2, true, by_alpha(0x20FF0080)}}},
    {"added directly in", {.type = FADE_ADD_DIRECT_IN, .level = 9, .speed = 5, .colour = {1, 2, 3}},
     {{2, false, added(0x80010203)}}},
    {"added directly out", {.type = FADE_ADD_DIRECT_OUT, .speed = 5, .colour = {1, 2, 3}}, {{99, true, added(0x80010203)}}},
    {"moving colour", {.type = FADE_MOVE_ADD, .speed = 4, .start = {200, 0, 0}, .target = {0, 100, 3}},
     {{1, true, added(0xFF961900)}, {4, true, added(0xFF006403)}, {9, true, added(0xFF006403)}}},
    {"moving darkness", {.type = FADE_MOVE_SUBTRACT, .speed = 2, .target = {100, 9, 9}}, {{1, true, by_alpha(0x32000000)}}},
    {"a move of no frames", {.type = FADE_MOVE_ADD, .target = {1, 2, 3}}, {{1, true, added(0xFF010203)}}},
    {"unknown", {.type = FadeType{14}}, {{5, true, NO_QUAD}}},
};
// clang-format on

TEST(Fade, FrameByFrame) {
    for (const Case& test : CASES) {
        fld.fade = test.start;
        int done = 0;
        for (const Frame& frame : test.frames) {
            SCOPED_TRACE(std::string(test.name) + ", frame " + std::to_string(frame.number));
            for (; done < frame.number; done++) fld_fade_step();
            EXPECT_EQ(fld.fade.type, frame.running ? test.start.type : FADE_NONE);
            EXPECT_EQ(fld_fade_quad, frame.quad);
            EXPECT_EQ(fld_fade_colour, frame.colour_word);
        }
    }
}

TEST(Fade, WhatItLeavesForOthers) {
    fld.fade = {.type = FADE_HOLD};
    fld_fade_step();
    EXPECT_EQ(fld.fade.hold, 1);

    fld.fade = {.type = FADE_ADD_IN, .level = 256, .speed = 1, .colour = {255, 255, 255}, .hold = 1};
    fld.movie_active = true;
    fld_fade_step();
    EXPECT_EQ(std::tuple(fld.fade.type, fld.fade.level, fld.fade.hold), std::tuple(FADE_NONE, 0, 0));
    EXPECT_EQ(fld_fade_clear_colour, (std::array<uint8_t, 3>{255, 255, 255}));

    fld.fade = {.type = FADE_MOVE_SUBTRACT, .target = {255, 255, 255}};  // black, so no white between two maps
    fld_fade_step();
    EXPECT_EQ(fld_fade_clear_colour, (std::array<uint8_t, 3>{}));

    fld.fade = {.type = FADE_LEAVE_FOR_MENU, .level = 17};
    app_transition_code = 1;
    fld_fade_step();
    EXPECT_EQ(app_transition_code, 0);
}

TEST(Fade, TheQuadCoversTheViewportOnce) {
    TestScreen screen({.mode = GRAPHICS_MODE_CENTRED});
    fld_display = FIELD_DISPLAYS[1];
    fld_fade_layer_create(screen.ctx);
    screen.frame({}, [&] {
        for (FadeQuad quad : {added(0x80FF0000), added(0x800000FF), by_alpha(0xC0000000)}) {
            fld_fade_quad = quad;
            fld_fade_draw(screen.ctx);
            fld_fade_draw(screen.ctx);
        }
    });
    VideoPicture picture = screen.picture();
    for (auto [x, y] : {std::pair{160, 120}, {479, 343}}) {
        EXPECT_NEAR(picture.at(x, y) >> 11, 7, 1);  // a quarter is left of red and of blue
        EXPECT_NEAR(picture.at(x, y) & 0x7FF, 7, 1);
    }
    EXPECT_EQ(picture.at(159, 120) | picture.at(479, 344), 0);
    fld_fade_layer_free();
}

}  // namespace
