// Where things lie on the shared sheets, for the sprite tables that are cut from them.
#pragma once

#include "sample/picture.h"

namespace sample {

constexpr int SHEET_CELL = 32, SHEET_FRAMES = 8;

constexpr Rect CASTING_SPARKLE = {64, 192, 64, 64};  // on sheet 1

// On sheet 3.
constexpr int HIT_MARK_COUNT = 8;
constexpr Rect hit_mark_cell(int mark, int frame) {
    constexpr int SIDE = 24, TOP = 64;
    return {frame * SHEET_CELL, TOP + mark * SIDE, SIDE, SIDE};
}

}  // namespace sample
