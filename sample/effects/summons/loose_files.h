// What shows read from the battle's own folder.
#pragma once

#include "sample/game.h"

namespace sample {

void add_parting_clouds(Game& game);  // parting_clouds.cpp
void add_winged_king(Game& game);     // winged_king.cpp: the enemy's model, and its container

}  // namespace sample
