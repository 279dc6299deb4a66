// Balls of triangles that are all about alike: `divided(mesh_icosahedron(300))` has 80, and each division four times
// as many. They lie round the origin, and start white.
#pragma once

#include "effects/mesh.h"

EffectMesh mesh_octahedron(int radius);
EffectMesh mesh_icosahedron(int radius);
// Each triangle into four, with the new vertices as far from the origin as the first one.
EffectMesh divided(const EffectMesh& ball, int times = 1);
