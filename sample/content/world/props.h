// What stands on the ground and is part of its mesh. A mesh has room for 41 of their vertices.
#pragma once

#include "sample/content/world/land.h"
#include "sample/picture.h"

namespace sample::world {

constexpr int PROP_TEXTURE = 2;
Picture prop_picture();

// These stand on the land as it is when they are added.
void add_house(Land& land, int x, int z, bool gable_to_the_south);  // nobody can enter its cell
void add_signpost(Land& land, const Plot& plot, int trigger);
void add_buoy(Land& land, Spot spot);
void add_fir(Land& land, Spot spot, float size);
void add_kelp(Land& land, Spot spot, float size);

// A flat deck, all in one mesh, over `length` cells, from `start` to the east or the south. It is a cell wide and lies
// across two, and at its ends those two are raised to it.
void add_bridge(Land& land, Spot start, int length, bool southward, Terrain type);

}  // namespace sample::world
