// What shows read from the battle's own folder.
#pragma once

#include "sample/game.h"

namespace sample {

void add_parting_clouds(Game& game);  // parting_clouds.cpp
void add_hollow_king(Game& game);     // hollow_king.cpp: the enemy's model, and its container

}  // namespace sample
