// The sample's sound effects and wave songs.
#pragma once

#include "sample/game.h"

namespace sample {

void add_sounds(Game& game);

}  // namespace sample
