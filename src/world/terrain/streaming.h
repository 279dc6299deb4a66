// Keeps the ground around the player in memory: eight blocks, read ahead of the view at a steady pace, and 32 meshes,
// unpacked one an update.
#pragma once

#include "world/terrain/mesh.h"

void wm_terrain_reset();
void wm_swap_level_set(int level);
void wm_start_blocks_load(const WmVector& player);

void wm_streaming_step(const WmVector& player);

// The meshes that the camera may see: nine around the player's, which is the first, and those of the next ring that
// lie ahead.
std::vector<MeshPlace> wm_meshes_in_view(const WmVector& player);

// Null unless it is resident. The answers last until the next step.
WmMesh* wm_mesh_resident(MeshPlace place);
WmMesh* wm_mesh_use(MeshPlace place);  // also makes it the last to be dropped
const WmMesh* wm_mesh_of_triangle(const TriangleRef& triangle);
