// A sheet of the submarine's display. It is drawn twice, at two scales, but always measured in the small one's texels.
#pragma once

#include <string_view>

#include "sample/picture.h"

namespace sample::sonar {

constexpr int SHEET_SIZE = 256, PALETTE_ROWS = 8;

struct Sheet {
    int scale;
    Picture picture = {SHEET_SIZE * scale, SHEET_SIZE* scale};

    void box(Rect rect, Colour colour);
    void frame(Rect rect, Colour colour);
    void disc(Rect bounds, Colour colour);
    void ring(Rect bounds, Colour colour);
    void line(float x0, float y0, float x1, float y1, Colour colour);  // one pixel wide at either scale

    // Capitals and digits, five texels high and about four apart.
    void small_text(Point at, std::string_view text, Colour colour);
    void small_text_centred(Point top_middle, std::string_view text, Colour colour);
    void small_digit(Point at, char digit, Colour colour);                 // as bold as its cell of 4 x 5 allows
    void text_centred(Rect within, std::string_view text, Colour colour);  // seven texels high
};

void draw_instruments(Sheet& sheet);
Colour instrument_colour(Colour drawn, int palette_row);

void draw_lettering(Sheet& sheet);
Colour lettering_colour(Colour drawn, int palette_row);

}  // namespace sample::sonar
