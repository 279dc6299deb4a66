// What is drawn of track and scenery is not worked out while riding: the data say, block by block, what comes and goes.
#pragma once

#include "minigames/coaster/state.h"

// A piece of track runs from a point of rail A to the eighth after it. Rail B is read one point further on.
constexpr int COASTER_PIECE_POINTS = 8;

// Counts the blocks that the car's speed takes it into, and adds their lists.
void coaster_windows_advance(CoasterState& state);
// Removes what those blocks drop. It is still in that step's picture, so this comes first in the next.
void coaster_windows_retire(CoasterState& state);
