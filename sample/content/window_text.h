// How much room the windows of the field and of the world map have for a line of text.
#pragma once

#include <cstdint>
#include <string>

namespace sample {

// From a glyph to the next. It leaves a gap between them at each of the sizes in which the menus draw the font.
uint8_t glyph_advance(uint8_t code);

// Throws for a line that is wider than its window, which would break it and have no room for its rest. Names that the
// player gives count with their nine letters.
void check_lines(const std::string& words, int window_width);

}  // namespace sample
