// Encoder of movie camera files: one record for each frame of the movie.
#pragma once

#include <array>

#include "sample/formats/bytes.h"

namespace sample {

struct MovieCamera {
    std::array<int, 9> rotation = {4096, 0, 0, 0, 4096, 0, 0, 0, 4096};  // row by row; 4096 is 1
    std::array<int, 3> translation{};
    int offset_x = 0, offset_y = 0;  // of the background on the screen
    int distance = 512;              // of the projection
};

Bytes encode_cam(const std::vector<MovieCamera>& frames);

}  // namespace sample
