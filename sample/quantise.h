// Reducing a picture to a palette.
#pragma once

#include "sample/picture.h"

namespace sample {

using ColourRow = std::vector<Colour>;

struct IndexedPicture {
    int width = 0, height = 0;
    std::vector<uint8_t> indices;  // row after row
    ColourRow palette;
};

// The palette has exactly `colour_count` entries (2 to 256). Entry 0 is always CLEAR, and stands for the pixels that
// are more clear than not; all others are opaque. A picture with few enough colours keeps them exactly, in the order
// in which they first occur; any other gets an ordered dither, unless it has had its own.
IndexedPicture quantise(const Picture& picture, int colour_count = 256, bool dither = true);

// An ordered dither to five bits of red and blue and `green_bits` of green. Clear pixels stay clear.
Picture dither_to_bits(Picture picture, int green_bits);

}  // namespace sample
