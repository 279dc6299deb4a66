// The painted pictures of the two rooms, and the hand and arrows that are drawn over them.
#pragma once

#include "sample/formats/bytes.h"
#include "sample/game.h"

namespace sample {

// Sections 3 and 8 of a field file.
struct PictureSections {
    Bytes palettes, background;
};

// The groups of tiles that the rooms' scripts and triggers switch, each by its bit 0.
constexpr int GROUP_LAMP_GLOW = 1, GROUP_OPEN_DOOR = 2, GROUP_MIST = 3;

PictureSections square_sections();
PictureSections wood_sections();
PictureSections blank_sections();  // no palettes and no tiles, for rooms that nobody looks at

void add_hand_pictures(Game& game);

}  // namespace sample
