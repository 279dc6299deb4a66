// Encoder of .S sprite tables.
#pragma once

#include "sample/formats/bytes.h"
#include "sample/picture.h"

namespace sample {

struct SpritePiece {
    Point offset = {0, 0};
    Rect texels = {0, 0, 0, 0};
    int page = 0;
    // Stored times 64 in 16 bits, so it must stay below 1024.
    int palette_row = 0;
    bool mirror_x = false, mirror_y = false;
};

Bytes encode_sprites(const std::vector<std::vector<SpritePiece>>& sprites);

}  // namespace sample
