// The dot font in which all of the sample game's lettering is drawn. Its shapes are in font.txt.
#pragma once

#include <array>
#include <string_view>

#include "sample/picture.h"

namespace sample {

constexpr int FONT_HEIGHT = 7;
constexpr int FONT_MAX_WIDTH = 5;

struct DotGlyph {
    int width = 0;                                                     // 0: the font has no such glyph
    std::array<std::array<bool, FONT_MAX_WIDTH>, FONT_HEIGHT> dots{};  // [row][column]
};

// By its code in game text: ASCII less 32, or ELLIPSIS_GLYPH.
const DotGlyph& font_glyph(uint8_t code);

// `at` is the top left corner, and a dot is `scale` pixels wide and high.
void draw_glyph(Picture& picture, Point at, uint8_t code, Colour colour, int scale = 1);

// Texts are written as for encode_text. Glyphs stand one dot apart.
void draw_text(Picture& picture, Point at, std::string_view text, Colour colour, int scale = 1);
int text_width(std::string_view text, int scale = 1);

}  // namespace sample
