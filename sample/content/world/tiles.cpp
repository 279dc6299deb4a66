/*
 * Chooses the ground tile for a cell and paints the chosen tiles onto texture pages. place_tile
 * brings the looks of four corners into one standard order, so that turned and mirrored cells
 * share a tile, and files new tiles in the still or the moving list of the TileSet. A tile's index
 * in its list fixes its page and its place there, both for the texels returned and for the
 * painting. add_tile_textures must therefore run after the last place_tile for the set, and the
 * lists must keep their order.
 */
#include "sample/content/world/tiles.h"

#include <stdexcept>

#include "sample/content/world/props.h"
#include "sample/content/world/world.h"
#include "sample/formats/tex.h"

namespace sample::world {
namespace {

// The game takes a texel off each side of a triangle, so a cell shows all but a tile's outermost.
constexpr int TILE = 51, TILES_ACROSS = 5, PAGE_TILES = TILES_ACROSS * TILES_ACROSS, PAGE_SIDE = 256;
constexpr int PLAIN_VARIANTS = 3;

// Textures of the main world that run through four frames, and the number of the first one's first frame.
constexpr int MOVING_TEXTURES[] = {257, 129, 236, 196}, FIRST_FRAME = 40;
constexpr int FIRST_STILL_TEXTURE = PROP_TEXTURE + 1;

// Which of the cell's corners each corner of the tile lies on.
constexpr std::array<int, 4> LAYINGS[] = {{0, 1, 2, 3}, {1, 3, 0, 2}, {3, 2, 1, 0}, {2, 0, 3, 1},
                                          {1, 0, 3, 2}, {2, 3, 0, 1}, {0, 2, 1, 3}, {3, 1, 2, 0}};

// Pads with zeros: ("f_", 40, 3) gives "f_040.tex". The number must fit in `digits`, as the
// unsigned difference would otherwise wrap round.
std::string numbered(const std::string& stem, int number, size_t digits) {
    const std::string text = std::to_string(number);
    return stem + std::string(digits - text.size(), '0') + text + ".tex";
}

std::string texture_name(int map_kind, int number) {
    return numbered("t" + std::to_string(map_kind) + "_", number, map_kind == 0 ? 3 : 1);
}

// As coarse as the screen, which leaves the palette few colours to choose from.
Colour to_screen_steps(Colour colour) {
    // Keeps the 5, 6 and 5 high bits of red, green and blue, so white becomes F8 FC F8.
    return {uint8_t(colour.r & 0xF8), uint8_t(colour.g & 0xFC), uint8_t(colour.b & 0xF8)};
}

Bytes paint_page(const std::vector<Tile>& tiles, size_t page, int frame) {
    // The software driver may stray a texel into what no tile covers.
    Picture picture(PAGE_SIDE, PAGE_SIDE, to_screen_steps(tile_colour(tiles[page * PAGE_TILES], 0.5f, 0.5f)));
    for (size_t i = page * PAGE_TILES; i < std::min((page + 1) * PAGE_TILES, tiles.size()); i++) {
        const int left = i % TILES_ACROSS * TILE, top = i % PAGE_TILES / TILES_ACROSS * TILE;
        // Texels 1 to 49 span the cell, from 0.5 / 49 to 48.5 / 49. Texels 0 and 50, which the
        // game cuts off, are clamped to the cell's very edges.
        auto share = [](int texel) { return std::clamp((texel - 0.5f) / (TILE - 2), 0.0f, 1.0f); };
        for (int y = 0; y < TILE; y++) {
            for (int x = 0; x < TILE; x++)
                picture.set(left + x, top + y, to_screen_steps(tile_colour(tiles[i], share(x), share(y), frame)));
        }
    }
    return encode_tex(quantise(picture, 256, false), {.colour_key = false});
}

// Rounds up: 26 tiles need two pages, and no tiles need none.
size_t pages_of(const std::vector<Tile>& tiles) { return (tiles.size() + PAGE_TILES - 1) / PAGE_TILES; }

}  // namespace

TilePlace place_tile(const TileLooks& looks, float luck, TileSet& tiles) {
    auto laid = [&](const std::array<int, 4>& laying) {
        return TileLooks{looks[laying[0]], looks[laying[1]], looks[laying[2]], looks[laying[3]]};
    };
    // Luck below 1 gives 0 to 23: the remainder by 8 is the first laying to try, the quotient the
    // variant. A luck of 0.5 gives 12, so laying 4 and variant 1.
    const size_t draw = static_cast<size_t>(luck * std::size(LAYINGS) * PLAIN_VARIANTS);
    const std::array<int, 4>* best = &LAYINGS[draw % std::size(LAYINGS)];
    for (size_t i = 1; i < std::size(LAYINGS); i++) {
        const std::array<int, 4>& laying = LAYINGS[(draw + i) % std::size(LAYINGS)];
        // The least order wins. Only a strictly smaller one replaces the drawn laying, so among
        // equals luck decides, as for four like corners, where all eight tie.
        if (laid(laying) < laid(*best)) best = &laying;
    }
    const bool plain = std::ranges::count(looks, looks[0]) == 4;
    const Tile tile = {laid(*best), plain ? static_cast<int>(draw / std::size(LAYINGS)) : 0};

    // Each corner comes first in two of the layings, so looks[0] is the least of the four. This
    // finds water at any corner provided that the water surfaces come first in Surface.
    const bool moving = is_water(tile.looks[0]);
    std::vector<Tile>& list = moving ? tiles.moving : tiles.still;
    const size_t index = std::ranges::find(list, tile) - list.begin(), page = index / PAGE_TILES;
    if (index == list.size()) list.push_back(tile);
    // Four textures of 25 tiles hold 100 moving tiles; the next one throws.
    if (moving && page >= std::size(MOVING_TEXTURES)) throw std::invalid_argument("too many kinds of shore");

    TilePlace place = {moving ? MOVING_TEXTURES[page] : FIRST_STILL_TEXTURE + int(page)};
    const int column = index % TILES_ACROSS, row = index % PAGE_TILES / TILES_ACROSS;
    // Tile corner `corner` lies on cell corner (*best)[corner], so the texels are stored under the
    // latter. Tile 7 is in column 2 of row 1 and spans 102 to 153 across and 51 to 102 down.
    for (int corner = 0; corner < 4; corner++)
        place.texels[(*best)[corner]] = {(column + corner % 2) * TILE, (row + corner / 2) * TILE};
    return place;
}

void add_tile_textures(Game& game, const TileSet& tiles) {
    add_member(game, WORLD_ARCHIVE, texture_name(tiles.map_kind, PROP_TEXTURE), encode_tex(prop_picture()));
    add_pieces(game, pages_of(tiles.still), [&](Game& own, size_t page) {
        add_member(own, WORLD_ARCHIVE, texture_name(tiles.map_kind, FIRST_STILL_TEXTURE + page),
                   paint_page(tiles.still, page, 0));
    });
    // Frames of a page are consecutive: page 1, frame 2 is 40 + 4 + 2, "f_046.tex". These names
    // leave out map_kind, so two sets with moving tiles would claim the same ones.
    add_pieces(game, pages_of(tiles.moving) * WATER_FRAMES, [&](Game& own, size_t frame) {
        add_member(own, WORLD_ARCHIVE, numbered("f_", FIRST_FRAME + frame, 3),
                   paint_page(tiles.moving, frame / WATER_FRAMES, frame % WATER_FRAMES));
    });
}

}  // namespace sample::world
