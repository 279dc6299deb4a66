// The submarine's two sheets. Its missions are part of the program.
#pragma once

#include "sample/game.h"

namespace sample {

constexpr const char* SUBMARINE_ARCHIVE = "data/minigame/sub.lgp";

void add_submarine(Game& game);

}  // namespace sample
