// The Threshing Yard, south of the square, where everything of the battles can be tried.
#pragma once

#include "sample/content/rooms/room_kit.h"

namespace sample {

FieldMap yard_room();

// Where the yard was before it had lessons. Games that were saved there go on in the new one.
constexpr int MAP_OLD_YARD = 119;
FieldMap old_yard_room();

Place yard_arrival();
void add_yard_keeper(Game& game);  // her model, and the lesson that she gives

// For the square's start: the company that was borrowed in the yard stays there.
Script yard_company_goes_home();

}  // namespace sample
