// The ground under a point, and who may stand on it.
#pragma once

#include <optional>

#include "world/terrain/mesh.h"

// Where the party can be set down, and where birds go besides.
constexpr IdSet FIRM_GROUND = ids(0, 1, 7, 8, 9, 10, 11, 13, 14, 16, 17, 19, 20, 25);
constexpr IdSet BIRD_GROUND = FIRM_GROUND | ids(28, TERRAIN_BRIDGE_END);
constexpr IdSet SHALLOW_WATER = ids(TERRAIN_FORD, TERRAIN_RIVER, TERRAIN_SHALLOWS);

struct WmGround {
    TriangleRef triangle;
    TerrainWord word;
    int height = 0;
    bool walkable = false;
};

// The triangles last found, the latest first. They keep an entity on its layer.
using WmGroundCache = std::array<std::optional<TriangleRef>, 6>;

// Nothing where the mesh has no triangle. Of several layers it takes the one nearest to the position's height, but
// for what flies and dives the lowest.
std::optional<WmGround> wm_ground_lookup(const WmMesh& mesh, const WmVector& position, int model, WmGroundCache* cache);

bool wm_walkable(const TerrainWord& ground, int model);

// What the tame bird can cross, from 0 to 4. It outlasts a visit.
void wm_walk_level_set(int level);

// Nothing unless the point lies over the triangle.
std::optional<int> wm_triangle_height(const WmMesh& mesh, const MeshTriangle& triangle, const WmVector& local);
