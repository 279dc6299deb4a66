// The four ways out of the square, and back into it.
#pragma once

#include "sample/content/rooms/room_kit.h"

namespace sample {

enum class Way { Wood, World, Yard, Fair };  // east; west; south, left half; south, right half

// Where somebody stands who has come in by that way.
Place square_arrival(Way way);

// Gives each way its exit, in the order of their names, or a line at which Berrit says why it is closed.
void add_square_ways(ScriptBlock& block, FieldMap& map);

}  // namespace sample
