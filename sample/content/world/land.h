// A map's ground as a grid of points, from which its meshes, its tiles and its charts all follow.
// Places are counted in cells of 1,024 units: x to the east, z to the south. A mesh is eight cells wide.
#pragma once

#include <vector>

#include "sample/formats/world_blocks.h"

namespace sample::world {

constexpr int CELL = 1024, MESH_CELLS = 8, BLOCK_CELLS = 32;

struct Spot {
    float x = 0, z = 0;
};

// The game's terrain types.
enum Terrain {
    MEADOW = 0,
    FOREST = 1,
    MOUNTAIN = 2,
    SEA = 3,
    FORD = 4,
    RIVER = 5,
    SHALLOWS = 6,
    MARSH = 7,
    DESERT = 8,
    HILLS = 9,
    SNOW = 10,
    BANK = 11,
    BRIDGE = 13,
    SWINGING_BRIDGE = 14,
    HEATH = 16,
    BEACH = 17,
    HARBOUR = 18,
    BUILDING = 21,  // nobody walks there
    JUNGLE = 25,
    CRATER = 27,
    BRIDGE_END = 29,
};
constexpr bool is_water(int type) { return (type >= SEA && type <= SHALLOWS) || type == HARBOUR; }

// What the ground looks like. The first three move.
enum class Surface : uint8_t {
    Sea,
    Shallows,
    Ford,
    Sand,
    Grass,
    Heath,
    Forest,
    Jungle,
    Desert,
    Snow,
    Rock,
    Marsh,
    Ash,
    Road,
    Paving,
    Silt,
    Weed
};
constexpr bool is_water(Surface look) { return look <= Surface::Ford; }

struct GroundPoint {
    float height = 0;
    Surface look = Surface::Sea;
    Terrain type = SEA;
    int region = 0;
    bool lure = false;
};

// A rectangle of cells.
struct Plot {
    int x = 0, z = 0, width = 1, depth = 1;

    bool has(int cell_x, int cell_z) const {
        return cell_x >= x && cell_x < x + width && cell_z >= z && cell_z < z + depth;
    }
};

// Ground whose type or trigger code is not what its points say.
struct Mark {
    Plot plot;
    std::optional<Terrain> type = {};
    int trigger = 0;
};

// A house, a tree, a bridge: triangles that are added to the mesh in which its place lies. Its vertices count from the
// place's x and z.
struct Prop {
    Spot place;
    WorldMesh shape;
};

// It repeats in both directions.
struct Land {
    int width = 0, depth = 0;
    std::vector<GroundPoint> points = std::vector<GroundPoint>(width * depth);
    std::vector<Mark> marks = {};
    std::vector<Prop> props = {};  // where a mesh has no room for all, the first ones stay

    size_t index(int x, int z) const { return (z + depth) % depth * width + (x + width) % width; }
    GroundPoint& at(int x, int z) { return points[index(x, z)]; }
    const GroundPoint& at(int x, int z) const { return points[index(x, z)]; }
    float height_at(Spot spot) const;
};

struct TileSet;

// The block in that column and row. The tiles that it needs are added to the set.
Bytes land_block(const Land& land, int column, int row, TileSet& tiles);

}  // namespace sample::world
