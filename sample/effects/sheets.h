// What the sprite tables need to know that are cut from the shared sheets.
#pragma once

#include "sample/effects/folder.h"

namespace sample {

constexpr Rect CASTING_SPARKLE = {64, 192, 64, 64};  // on sheet 1

using SpriteFrames = std::vector<std::vector<SpritePiece>>;
std::vector<SpriteFrames> hit_mark_tables();  // of sheet 3
// The strip that lies `top` texels down a sheet: its eight cells, or one in `every`.
SpriteFrames sheet_strip(int top, int palette_row, int every = 1);

}  // namespace sample
