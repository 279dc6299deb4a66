// The world map's files. README.md beside this one says how they come about.
#pragma once

#include "sample/content/world/land.h"
#include "sample/game.h"

namespace sample {

constexpr const char* WORLD_ARCHIVE = "data/wm/world_us.lgp";

void add_world(Game& game);

namespace world {

void add_charts(Game& game, const Land& early, const Land& late);  // the radar and the large maps
void add_sprites(Game& game);
void add_travellers(Game& game);  // the party and the birds
void add_vehicles(Game& game);
void add_landmarks(Game& game);
void add_scripts(Game& game);  // with their texts

}  // namespace world
}  // namespace sample
