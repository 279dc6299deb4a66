// A mesh on its way to the screen. Both steps also run in updates that aren't drawn, since the ground, the camera and
// the track go by what they find.
#pragma once

#include "world/terrain/mesh.h"

// Lowers the far vertices, so that the world looks round.
void wm_mesh_vertex_pass(WmMesh& mesh);

// Lights the triangles that can be seen and puts them into their textures' batches.
void wm_mesh_triangle_pass(const WmMesh& mesh);
