#include "sample/content/world/world.h"

#include "sample/content/battle/battles.h"
#include "sample/content/rooms/square_ways.h"
#include "sample/content/world/places.h"
#include "sample/content/world/tiles.h"
#include "sample/formats/world_tables.h"

namespace sample {
namespace world {
namespace {

constexpr int TICKS_PER_WATER_FRAME = 14;
constexpr int ONE_IN_TWENTY_SECONDS = 128, RAREST = 255;
constexpr int BATTLE_FROM_BEHIND = BATTLE_FIRST_LAYOUT + 2;

void add_main_world(Game& game) {
    const Land early = island(false), late = island(true);
    TileSet tiles = {0};
    Writer blocks;
    for (int block = 0; block < 63; block++) blocks.append(land_block(early, block % 9, block / 9, tiles));
    blocks.append(land_block(late, 50 % 9, 50 / 9, tiles));
    game.files["data/wm/wm0.map"] = blocks.bytes;
    add_tile_textures(game, tiles);
    add_charts(game, early, late);
}

void add_deep_map(Game& game) {
    TileSet tiles = {2};
    const Bytes block = land_block(sea_floor(), 0, 0, tiles);
    Writer blocks;
    for (int i = 0; i < 3 * 4; i++) blocks.append(block);
    game.files["data/wm/wm2.map"] = blocks.bytes;
    add_tile_textures(game, tiles);
}

// Only this map has start records: each is a block with its neighbours to the east and south.
void add_small_map(Game& game) {
    const Land land = snowfield();
    TileSet tiles = {3};
    std::vector<Bytes> blocks;
    for (int block = 0; block < 4; block++) blocks.push_back(land_block(land, block % 2, block / 2, tiles));
    Writer file, records;
    for (int block = 0; block < 4; block++) {
        file.append(blocks[block]);
        for (int neighbour = 0; neighbour < 4; neighbour++) records.append(blocks[block ^ neighbour]);
    }
    game.files["data/wm/wm3.map"] = file.bytes;
    game.files["data/wm/wm3.bot"] = records.bytes;
    add_tile_textures(game, tiles);
}

// The four battles of a ground in these shares of 64.
WorldEncounterSet battles(int first, std::array<int, 4> weights, int rarity = ONE_IN_TWENTY_SECONDS) {
    WorldEncounterSet set = {rarity, true};
    for (int i = 0; i < 4; i++) set.normal.push_back({first + i, weights[i]});
    return set;
}

// Which ground each of a region's four sets is for is the game's choice; the first is for all other ground.
WorldEncounters encounters() {
    WorldEncounters all = {.by_level = {{12, BATTLE_WOOD + 1}, {99, BATTLE_WOOD + 3}},
                           .lure_values = {{BATTLE_THIEF, 1}}};
    all.sets[{DOWNS, 0}] = battles(BATTLE_DOWNS, {48, 16, 0, 0});
    all.sets[{DOWNS, 1}] = battles(BATTLE_MOOR, {24, 24, 16, 0});
    all.sets[{LARKMEAD, 0}] = battles(BATTLE_DOWNS, {32, 16, 16, 0});
    all.sets[{LARKMEAD, 0}].lure = {{BATTLE_THIEF, 40}};
    all.sets[{HUSHWOOD, 0}] = battles(BATTLE_DOWNS, {40, 24, 0, 0});
    all.sets[{HUSHWOOD, 2}] = battles(BATTLE_WOOD, {16, 16, 16, 16});
    all.sets[{TANGLE, 0}] = battles(BATTLE_WOOD, {0, 16, 24, 24});
    all.sets[{TANGLE, 0}].first_extra = {{BATTLE_FROM_BEHIND, 8}};
    all.sets[{WASTE, 2}] = battles(BATTLE_WASTE, {0, 0, 40, 24});
    all.sets[{RIDGE, 1}] = battles(BATTLE_SNOW, {0, 24, 0, 40});
    all.sets[{BOWL_RIM, 0}] = battles(BATTLE_SNOW, {40, 24, 0, 0}, RAREST);
    all.sets[{TETHER_ISLES, 0}] = battles(BATTLE_WOOD, {0, 32, 32, 0});
    return all;
}

WorldExit exit_into(const Place& place) { return {place.map, place.x, place.y, place.triangle, place.direction}; }

void add_tables(Game& game) {
    const WorldExit wood = exit_into(wood_arrival());
    const std::map<int, WorldExit> exits = {{LOCATION_VILLAGE, exit_into(square_arrival(Way::World))},
                                            {LOCATION_WOOD, wood},
                                            {LOCATION_AFTER_BATTLE, wood}};
    add_members(game, WORLD_ARCHIVE,
                {{"atn.tbl", encode_arctangents()},
                 {"field.tbl", encode_world_exits(exits)},
                 {"enc_w.bin", encode_world_encounters(encounters())},
                 {"wm.ta", encode_texture_animations(WATER_FRAMES, TICKS_PER_WATER_FRAME)}});
}

}  // namespace
}  // namespace world

void add_world(Game& game) {
    using namespace world;
    add_pieces(game, {add_main_world, add_deep_map, add_small_map, add_tables, add_scripts, add_sprites, add_travellers,
                      add_vehicles, add_landmarks});
}

}  // namespace sample
