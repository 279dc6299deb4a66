// Roman capitals for titles, drawn with a broad pen at any size and with soft edges.
#pragma once

#include <string_view>

#include "sample/picture.h"

namespace sample {

// Letters, blank and . , ' - are known. Lower-case letters become small capitals.
struct Lettering {
    float size = 20;  // the height of a capital
    Colour top = WHITE, bottom = WHITE;
    float spacing = 0.12f;  // between letters, in heights
    float stretch = 1;      // of the widths
    float weight = 1;
};

float capitals_width(std::string_view text, const Lettering& lettering);
void draw_capitals(Picture& picture, float left, float baseline, std::string_view text, const Lettering& lettering);
void draw_capitals_centred(Picture& picture, float middle, float baseline, std::string_view text,
                           const Lettering& lettering);

// For lettering on black that goes into a keyed texture: what is nearly black becomes clear.
Picture clear_black(Picture picture);

}  // namespace sample
