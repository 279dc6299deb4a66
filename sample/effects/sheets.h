// What the sprite tables need to know that are cut from the shared sheets.
#pragma once

#include "sample/effects/folder.h"

namespace sample {

// Where the strips of sheet 1 lie, and its palette rows.
constexpr int STAR_STRIP = 0, RAYED_STRIP = 32, SPLINTER_STRIP = 128, PUFF_STRIP = 160;
constexpr int LEAF_ROW = 0, GOLD_ROW = 2, ROSE_ROW = 3, CYAN_ROW = 5, AMBER_ROW = 7, VIOLET_ROW = 9;
constexpr int THIN_DUST_ROW = 16;  // for puffs that pile up by the dozen
constexpr Rect CASTING_SPARKLE = {64, 192, 64, 64};

// The same for sheet 3.
constexpr int SPARK_STRIP = 32;
constexpr int FIERY_SPARK_ROW = 20, CYAN_SPARK_ROW = 22, GOLDEN_SPARK_ROW = 24, FROSTY_SPARK_ROW = 25;

using SpriteFrames = std::vector<std::vector<SpritePiece>>;
std::vector<SpriteFrames> hit_mark_tables();  // of sheet 3
// The strip that lies `top` texels down a sheet: its eight cells, or one in `every`.
SpriteFrames sheet_strip(int top, int palette_row, int every = 1);

}  // namespace sample
