// Encoder of TIM images.
#pragma once

#include "sample/formats/bytes.h"
#include "sample/picture.h"

namespace sample {

struct Tim {
    int bits_per_pixel = 4;               // 4, 8, 16 or 24
    int width = 0;                        // in pixels; a row fills whole 16-bit words
    std::vector<uint32_t> pixels = {};    // row after row: indices, 16-bit colours or 0xBBGGRR
    std::vector<uint16_t> palettes = {};  // one after the other, each of 16 or 256 colours
    Point image_origin = {0, 0};          // places in the console's video memory
    Point palette_origin = {0, 0};
};

constexpr uint16_t tim_colour(Colour colour) { return colour.r >> 3 | colour.g >> 3 << 5 | colour.b >> 3 << 10; }

Bytes encode_tim(const Tim& tim);

}  // namespace sample
