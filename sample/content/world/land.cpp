#include "sample/content/world/land.h"

#include "sample/content/world/tiles.h"
#include "sample/shading.h"

namespace sample::world {
namespace {

constexpr int MESH_POINTS = MESH_CELLS + 1, TRIGGER_ROAD = 1;

// One corner of these kinds is enough to claim a triangle, so that shores and cliffs have straight edges to slide
// along.
constexpr Terrain CLAIMS[] = {HARBOUR, FORD, RIVER, SHALLOWS, SEA, MOUNTAIN, CRATER, BANK, BEACH, MARSH};

size_t claim_of(const GroundPoint* point) { return std::ranges::find(CLAIMS, point->type) - CLAIMS; }

WorldGround ground_of(const std::array<const GroundPoint*, 3>& corners) {
    const GroundPoint* ruling = std::ranges::min(corners, {}, claim_of);
    if (claim_of(ruling) == std::size(CLAIMS) && corners[1]->type == corners[2]->type) ruling = corners[1];
    const bool road = std::ranges::any_of(
        corners, [](auto* point) { return point->look == Surface::Road || point->look == Surface::Paving; });
    return {ruling->type, road ? TRIGGER_ROAD : 0, ruling->region, ruling->lure};
}

void apply_marks(const Land& land, int x, int z, WorldGround& ground) {
    for (const Mark& mark : land.marks) {
        if (!mark.plot.has(x, z)) continue;
        if (mark.type) ground.type = *mark.type;
        if (mark.trigger != 0) ground.trigger = mark.trigger;
    }
}

// The game's light leaves level ground at four fifths of its colour, and in the deep at half. A longer normal catches
// more.
float brightness_of(const GroundPoint& point) {
    return point.height < 0 ? 1.8f : point.look == Surface::Snow ? 1.25f : 1.05f;
}

// Slopes are lit as if they were steeper. On land the length varies a little, which dapples it.
std::array<int, 3> normal_at(const Land& land, int x, int z) {
    if (is_water(land.at(x, z).look)) return WorldVertex{}.normal;
    const Triple slope = {land.at(x + 1, z).height - land.at(x - 1, z).height, -1.3f * CELL,
                          land.at(x, z + 1).height - land.at(x, z - 1).height};
    const Triple normal = unit(slope) * (3750 + 700 * noise(x * 0.5f, z * 0.5f, 16)) * brightness_of(land.at(x, z));
    auto coarse = [](float value) { return int(value) / 64 * 64; };  // packs better
    return {coarse(normal.x), coarse(normal.y), coarse(normal.z)};
}

// Corners are numbered 0 to 3: north-west, north-east, south-west, south-east.
void add_cell(const Land& land, int x, int z, TileSet& tiles, WorldMesh& mesh) {
    const std::array<const GroundPoint*, 4> points = {&land.at(x, z), &land.at(x + 1, z), &land.at(x, z + 1),
                                                      &land.at(x + 1, z + 1)};
    const TileLooks looks = {points[0]->look, points[1]->look, points[2]->look, points[3]->look};
    // All meshes of the open sea are the same.
    const float luck = is_water(looks[0]) ? chance(x % MESH_CELLS, z % MESH_CELLS, 3) : chance(x, z, 3);
    const TilePlace tile = place_tile(looks, luck, tiles);

    // The diagonal cuts off the corner that is unlike the others.
    using Halves = std::array<std::array<int, 3>, 2>;
    const bool falling = claim_of(points[0]) == claim_of(points[3]) && claim_of(points[1]) != claim_of(points[2]);
    for (const auto& corners : falling ? Halves{{{0, 1, 3}, {0, 3, 2}}} : Halves{{{0, 1, 2}, {1, 3, 2}}}) {
        WorldTriangle& triangle = mesh.triangles.emplace_back();
        triangle.ground = ground_of({points[corners[0]], points[corners[1]], points[corners[2]]});
        apply_marks(land, x, z, triangle.ground);
        triangle.texture = tile.texture;
        for (int i = 0; i < 3; i++) {
            triangle.vertices[i] = (z % MESH_CELLS + corners[i] / 2) * MESH_POINTS + x % MESH_CELLS + corners[i] % 2;
            triangle.texels[i] = tile.texels[corners[i]];
        }
    }
}

// Its triangles come before the ground's, so that a bridge wins where it meets the bank.
void add_prop(const Prop& prop, const Land& land, const Plot& plot, WorldMesh& mesh) {
    const int first = static_cast<int>(mesh.vertices.size());
    for (WorldVertex vertex : prop.shape.vertices) {
        vertex.x += std::lround((prop.place.x - plot.x) * CELL);
        vertex.z += std::lround((prop.place.z - plot.z) * CELL);
        mesh.vertices.push_back(vertex);
    }
    for (WorldTriangle triangle : prop.shape.triangles) {
        for (int& vertex : triangle.vertices) vertex += first;
        triangle.ground.region = land.at(int(prop.place.x), int(prop.place.z)).region;
        mesh.triangles.push_back(triangle);
    }
}

WorldMesh mesh_of(const Land& land, const Plot& plot, TileSet& tiles) {
    WorldMesh mesh;
    for (int z = 0; z < MESH_POINTS; z++) {
        for (int x = 0; x < MESH_POINTS; x++) {
            mesh.vertices.push_back({x * CELL, int(land.at(plot.x + x, plot.z + z).height), z * CELL,
                                     normal_at(land, plot.x + x, plot.z + z)});
        }
    }
    for (const Prop& prop : land.props) {
        const bool fits = mesh.vertices.size() + prop.shape.vertices.size() <= WORLD_MESH_VERTICES;
        if (fits && plot.has(int(prop.place.x), int(prop.place.z))) add_prop(prop, land, plot, mesh);
    }
    for (int z = 0; z < MESH_CELLS; z++) {
        for (int x = 0; x < MESH_CELLS; x++) add_cell(land, plot.x + x, plot.z + z, tiles, mesh);
    }
    return mesh;
}

}  // namespace

float Land::height_at(Spot spot) const {
    const int x = int(spot.x), z = int(spot.z);
    auto along = [&](int row) { return std::lerp(at(x, row).height, at(x + 1, row).height, spot.x - x); };
    return std::lerp(along(z), along(z + 1), spot.z - z);
}

Bytes land_block(const Land& land, int column, int row, TileSet& tiles) {
    std::vector<Bytes> meshes;
    for (int z = 0; z < BLOCK_CELLS; z += MESH_CELLS) {
        for (int x = 0; x < BLOCK_CELLS; x += MESH_CELLS) {
            const Plot plot = {column * BLOCK_CELLS + x, row * BLOCK_CELLS + z, MESH_CELLS, MESH_CELLS};
            meshes.push_back(encode_world_mesh(mesh_of(land, plot, tiles)));
        }
    }
    return encode_world_block(meshes);
}

}  // namespace sample::world
