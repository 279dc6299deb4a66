// Encoder of AVI movies: uncompressed pictures of 256 colours, and perhaps one channel of 16-bit sound.
#pragma once

#include <array>

#include "sample/formats/bytes.h"

namespace sample {

struct Clip {
    int width = 320;  // a multiple of 4
    int height = 224;
    int frame_rate = 15;
    std::array<uint32_t, 256> palette{};  // 0xRRGGBB
    std::vector<Bytes> frames;            // palette indices, top row first
    int sound_rate = 22050;
    std::vector<int16_t> sound;  // empty: no sound track
};

Bytes encode_avi(const Clip& clip);

}  // namespace sample
