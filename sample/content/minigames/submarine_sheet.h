// A sheet of the submarine's display. It is drawn twice, at two scales, but always measured in the small one's texels.
#pragma once

#include <string_view>

#include "sample/sheet.h"

namespace sample::sonar {

constexpr int SHEET_SIZE = 256, PALETTE_ROWS = 8;

// Capitals and digits, five texels high and about four apart.
void small_text(Sheet& sheet, Point at, std::string_view text, Colour colour);
void small_text_centred(Sheet& sheet, Point top_middle, std::string_view text, Colour colour);
void small_digit(Sheet& sheet, Point at, char digit, Colour colour);  // as bold as its cell of 4 x 5 allows
void text_within(Sheet& sheet, Rect within, std::string_view text, Colour colour);  // seven texels high

void draw_instruments(Sheet& sheet);
Colour instrument_colour(Colour drawn, int palette_row);

void draw_lettering(Sheet& sheet);
Colour lettering_colour(Colour drawn, int palette_row);

}  // namespace sample::sonar
