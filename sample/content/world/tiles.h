// The ground's textures. A cell shows the tile for the looks of its four corners, turned and mirrored as need be; only
// the tiles that a map uses are painted, 25 to a page.
#pragma once

#include "sample/content/world/land.h"
#include "sample/game.h"
#include "sample/picture.h"

namespace sample::world {

constexpr int WATER_FRAMES = 4;

// North-west, north-east, south-west, south-east.
using TileLooks = std::array<Surface, 4>;

struct Tile {
    TileLooks looks;
    int variant = 0;
    bool operator==(const Tile&) const = default;
};

struct TileSet {
    int map_kind = 0;
    std::vector<Tile> still = {}, moving = {};
};

struct TilePlace {
    int texture = 0;
    std::array<std::array<int, 2>, 4> texels;  // of the cell's corners
};

// `luck`, from 0 to 1, picks among the variants and the ways to lay the tile.
TilePlace place_tile(const TileLooks& looks, float luck, TileSet& tiles);

// The pages, and the props' texture.
void add_tile_textures(Game& game, const TileSet& tiles);

// u and v run from 0 to 1 across the cell.
Colour tile_colour(const Tile& tile, float u, float v, int frame = 0);

}  // namespace sample::world
