// The camera's shots for every kind of action.
#pragma once

#include "sample/game.h"

namespace sample {

// A file for each of: the party at +z, the party at -z, and the layouts that surround somebody.
void add_battle_cameras(Game& game);

}  // namespace sample
