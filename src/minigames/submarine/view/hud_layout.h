// Where everything of the display lies, on the screen and in its sheet.
#pragma once

#include "minigames/submarine/view/sprite.h"

template <size_t COUNT>
using SubSprites = std::array<SubHudSprite, COUNT>;

// The parts that move or change, as they stand before hud_values.cpp has set them.
struct SubHud {
    // clang-format off
    SubHudSprite trim_label = {-208, -76, 22, 5, 216, 16};
    SubHudSprite pitch_marker = {-208, -80, 5, 9, 176, 17};
    SubHudSprite depth_marker = {-278, -214, 30, 11, 182, 16, 0, 0.005f};
    SubSprites<4> depth_digits = {{{-270, -208, 4, 5, 200, 56, 0, 0.005f}, {-262, -208, 4, 5, 200, 56, 0, 0.005f},
                                   {-254, -208, 4, 5, 200, 56, 0, 0.005f}, {-246, -208, 4, 5, 200, 56, 0, 0.005f}}};
    SubHudSprite speed_marker = {220, -86, 29, 11, 176, 16, 0, 0.005f};
    SubHudSprite speed_sign = {240, -80, 4, 5, 248, 56, 0, 0};
    SubSprites<3> speed_digits = {{{248, -80, 4, 5, 200, 56, 0, 0}, {256, -80, 4, 5, 200, 56, 0, 0},
                                   {264, -80, 4, 5, 200, 56, 0, 0}}};
    SubHudSprite compass = {-125, -239, 125, 9, 0, 241};
    SubHudSprite compass_wrap = {-125, -239, 0, 9, 0, 241};  // what lies beyond the strip's end
    SubHudSprite hull_bar = {-126, 150, 127, 11};            // of no sheet
    uint32_t hull_colour = 0;                                // at its right end

    SubHudSprite trace_marker = {164, 98, 8, 26, 0, 106, 1};
    SubHudSprite sweep_marker = {-254, 86, 4, 25, 112, 100, 1};
    SubSprites<3> icons = {{{-292, 134, 14, 13, 80, 80}, {260, 80, 23, 23, 144, 0}, {-306, 80, 20, 16, 96, 129}}};
    SubSprites<4> tube_lamps = {{{124, 92, 8, 8, 136, 16, 3}, {-140, 92, 8, 8, 136, 16, 3},
                                 {98, 114, 8, 8, 136, 16, 3}, {-114, 114, 8, 8, 136, 16, 3}}};
    SubSprites<4> clock_digits = {{{216, 150, 8, 8, 120, 192, 7, 0}, {234, 150, 8, 8, 120, 192, 7, 0},
                                   {260, 150, 8, 8, 120, 192, 7, 0}, {278, 150, 8, 8, 120, 192, 7, 0}}};

    SubHudSprite title_card = {-128, -156, 128, 60, 0, 96, 4};
    SubHudSprite yes = {-52, -88, 19, 19, 218, 22}, no = {10, -88, 19, 20, 0, 22};
    SubSprites<2> destroyed_digits = {{{50, -152, 13, 20, 0, 48, 7}, {80, -152, 13, 20, 0, 48, 7}}};
    SubSprites<2> target_digits = {{{130, -152, 13, 20, 0, 48, 7}, {160, -152, 13, 20, 0, 48, 7}}};
    SubSprites<5> score_digits = {{{40, -32, 13, 20, 0, 48, 5}, {70, -32, 13, 20, 0, 48, 5}, {100, -32, 13, 20, 0, 48, 5},
                                   {130, -32, 13, 20, 0, 48, 5}, {160, -32, 13, 20, 0, 48, 5}}};
    // clang-format on
};

// clang-format off
constexpr SubHudSprite SUB_HUD_FRAMES[] = {  // added to the scene
    // The depth gauge
    {-256, -238, 27, 9, 176, 0}, {-238, -208, 10, 5, 176, 32}, {-218, -204, 2, 32, 176, 64}, {-218, -140, 2, 32, 176, 64},
    {-218, -76, 2, 32, 192, 64}, {-218, -12, 2, 24, 200, 64}, {-254, -76, 18, 5, 176, 40}, {-260, 32, 23, 16, 176, 48},
    // The speed gauge
    {200, -238, 27, 9, 208, 0}, {220, -208, 36, 5, 208, 32}, {216, -204, 2, 32, 208, 64}, {216, -140, 2, 32, 208, 64},
    {216, -76, 2, 32, 208, 64}, {216, -12, 2, 32, 208, 64}, {220, -80, 22, 5, 208, 40}, {216, 48, 42, 5, 208, 48},
    // The pitch scale
    {-212, -136, 2, 32, 208, 64}, {-212, -72, 2, 33, 208, 64},
    // Of the compass and the hull bar
    {-126, -240, 127, 13, 0, 0}, {-130, 146, 131, 15, 0, 16},
    // Of the trace and the sweep: a screen and its rim each
    {168, 82, 43, 43, 96, 32, 2}, {164, 78, 47, 49, 48, 32}, {-250, 82, 43, 43, 96, 32, 2}, {-254, 78, 47, 48, 0, 32},
    // Of the icons
    {-292, 134, 14, 13, 64, 80}, {260, 80, 23, 23, 0, 80}, {-306, 80, 21, 21, 32, 80},
    // Of the tubes
    {120, 88, 12, 12, 128, 0}, {-144, 88, 12, 12, 128, 0}, {94, 110, 12, 12, 128, 0}, {-118, 110, 12, 12, 128, 0},
};

constexpr SubHudSprite SUB_HUD_PLATES[] = {  // solid: the sweep's label, the clock's face and its colon
    {-254, 146, 28, 15, 216, 64, 0, 0.005f}, {208, 142, 47, 16, 120, 200, 7, 0.005f}, {248, 150, 8, 8, 200, 192, 7, 0},
};

constexpr SubHudSprite SUB_LAMP_ROCK = {-212, -214, 62, 13, 0, 208}, SUB_LAMP_MINE = {144, -214, 34, 13, 0, 192};
constexpr SubHudSprite SUB_LAMP_ENEMY = {-62, -210, 62, 13, 0, 224}, SUB_LAMP_TORPEDO = {-56, -182, 55, 13, 64, 224};
// clang-format on

constexpr int SUB_PALETTE_DANGER = 1, SUB_PALETTE_CAUTION = 3, SUB_PALETTE_PITCHED = 7;  // of the instruments' sheet
constexpr int SUB_PALETTE_BRIGHT = 5, SUB_PALETTE_DIM = 6;                               // of the text sheet

// The text sheet's letters.
struct SubGlyph {
    char letter;
    int width, height, u, v;
};
constexpr SubGlyph SUB_GLYPHS[] = {
    {'A', 19, 19, 0, 0},    {'C', 18, 20, 39, 0},   {'E', 17, 19, 77, 0},   {'G', 20, 20, 112, 0},
    {'I', 11, 19, 155, 0},  {'L', 17, 19, 205, 0},  {'M', 25, 19, 223, 0},  {'N', 19, 20, 0, 22},
    {'O', 20, 20, 20, 22},  {'P', 17, 19, 40, 22},  {'Q', 20, 23, 58, 22},  {'R', 19, 19, 79, 22},
    {'S', 14, 20, 99, 22},  {'T', 17, 19, 114, 22}, {'U', 19, 20, 132, 22}, {'/', 10, 19, 160, 48},
    {'?', 12, 20, 176, 48},
};

// Each letter has a place of its own.
struct SubWord {
    std::string_view letters;
    int y, palette;
    std::array<int, 10> x;
};
constexpr SubWord SUB_WORD_QUIT = {"QUIT?", -144, 5, {-76, -36, 4, 28, 66}};
constexpr SubWord SUB_WORD_OR = {"/", -88, 5, {-14}};
constexpr SubWord SUB_WORD_PAUSE = {"PAUSE", -28, 1, {-72, -48, -18, 16, 40}};
constexpr SubWord SUB_WORD_MISSION = {"MISSION", -144, 5, {-112, -62, -38, -6, 24, 46, 86}};
constexpr SubWord SUB_WORD_COMPLETE = {"COMPLETE", -98, 5, {-148, -110, -70, -22, 14, 48, 82, 118}};
constexpr SubWord SUB_WORD_INCOMPLETE = {"INCOMPLETE", -98, 5, {-178, -154, -116, -78, -38, 10, 46, 80, 114, 150}};
constexpr SubWord SUB_WORD_TIME_LIMIT = {"TIMELIMIT", -121, 5, {-162, -126, -102, -50, -14, 20, 44, 96, 120}};
constexpr SubWord SUB_WORD_TARGET = {"TARGET/", -152, 7, {-180, -150, -114, -78, -40, -6, 108}};
constexpr SubWord SUB_WORD_SCORE = {"SCORE", -32, 5, {-180, -148, -110, -72, -34}};
