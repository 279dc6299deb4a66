// The four ways out of the square, and back into it.
#pragma once

#include "sample/content/rooms/room_kit.h"

namespace sample {

enum class Way { Wood, World, Yard, Fair };  // east; west; south, left half; south, right half

// Where somebody stands who has come in by that way.
Place square_arrival(Way way);

// Gives each way its exit, in the order of their names.
void add_square_ways(FieldMap& map);

}  // namespace sample
