// The main world. Whoever wants another island edits the lists here, and the places in places.h.
#include "sample/content/world/places.h"
#include "sample/content/world/props.h"
#include "sample/shading.h"

namespace sample::world {
namespace {

using Line = std::vector<Spot>;

// All within `reach` of a line, which may be a single point.
struct Stretch {
    Line line;
    float reach;
};

const Line HOME_COAST = {{168, 124}, {174, 110},    {190, 101},    {208, 99},  {226, 101}, {242, 106}, {251, 118},
                         {247, 128}, {252, 138},    {248, 148},    {250, 162}, {243, 174}, {230, 179}, {219, 174},
                         {213, 165}, {208, 164.5f}, {191, 164.5f}, {185, 160}, {183, 152}, {176, 146}, {169, 138}};
const Line FAR_COAST = {{35, 143}, {39, 137}, {47, 135}, {53, 140}, {54, 150}, {51, 158}, {43, 161}, {36, 156}};
const Line ISLET_COAST = {{168, 176}, {173, 171}, {180, 173}, {181, 180}, {175, 185}, {169, 182}};

// Where the coast is as straight as it is drawn, and the land level.
const Stretch QUAY = {{{192, 164}, {205, 164}}, 3}, VILLAGE = {{{197, 152}, {201, 153}, {200, 159}}, 5};

const Stretch RIVERS[] = {
    {{{206, 113}, {207, 122}, {204, 131}, {205, 138}, {209, 147}, {209, 167}}, 0.75f},
    {{{205, 137}, {199, 140}, {189, 140}, {183, 145}, {177, 151}}, 0.75f},
    {{{32, 148}, {57, 148}}, 1.2f},
};
const Stretch FORD_STRETCH = {{{193, 140}, {195, 140}}, 0.5f};
const Stretch HARBOUR_WATER = {{{195, 165}, {195, 166}}, 2.2f};
const Stretch LANES[] = {
    {{{250, 150}, {268, 146}, {288, 148}}, 2}, {{{0, 148}, {18, 151}, {34, 148}}, 2}, {{{201, 167}, {205, 169}}, 3}};

const Stretch RIDGE_LINE = {{{168, 116}, {182, 112}, {196, 108}, {208, 112}, {222, 108}, {238, 111}}, 8};
const Stretch FAR_PEAK = {{{45, 139}}, 3.6f};
const Stretch CRATER_RING = {{CRATER_MIDDLE}, 2.1f};

struct Hill {
    Stretch stretch;
    float height;
};
const Hill HILLS_LIST[] = {{{{{189, 149}, {189, 156}}, 5}, 600},
                           {{{{226, 146}, {230, 152}}, 6}, 750},
                           {{{{238, 164}, {234, 172}}, 6}, 650},
                           {{{{213, 124}, {226, 120}}, 8}, 600},
                           {{{CRATER_MIDDLE}, 6}, 800},
                           {{{{44, 156}}, 4}, 500},
                           {{{{172, 180}}, 3}, 500}};

// A later one lies over an earlier one.
struct Cover {
    Stretch stretch;
    Surface look;
    Terrain type;
};
const Cover COVERS[] = {
    {{{{176, 128}, {186, 126}, {196, 126}, {188, 132}}, 7.5f}, Surface::Desert, DESERT},
    {{{{214, 118}, {228, 117}}, 4.5f}, Surface::Snow, SNOW},
    {{{{224, 163}, {229, 161}, {228, 168}}, 5}, Surface::Forest, FOREST},
    {{{{240, 121}, {242, 130}}, 5}, Surface::Jungle, JUNGLE},
    {{{{190, 145}}, 1.9f}, Surface::Forest, FOREST},
    {{{{202, 145}}, 1.9f}, Surface::Forest, FOREST},
    {{{{189, 159}}, 1.6f}, Surface::Forest, FOREST},
    {{{{212.5f, 155}}, 1.2f}, Surface::Forest, FOREST},
    {{{{226, 130}}, 2.2f}, Surface::Forest, FOREST},
    {{{{245, 141}}, 1.8f}, Surface::Forest, FOREST},
    {{{{40, 154}}, 2}, Surface::Jungle, JUNGLE},
    {{{{50, 153}}, 1.6f}, Surface::Jungle, JUNGLE},
};
constexpr Plot MARSH_POINTS = {215, 132, 5, 22};
const Stretch MARSH_FRINGE = {{{217, 133}, {218.5f, 138}, {216, 144}, {218, 151}}, 3.3f};
const Stretch LURE_MEADOW = {{{234, 135}}, 6};

// From point to point, first along x and then along z.
const Line ROADS[] = {
    {{199, 152}, {196, 158}, {207, 158}},
    {{211, 158}, {214, 160}, {216, 162}, {219, 162}},
    {{196, 158}, {195, 163}},
    {{196, 152}, {195, 145}, {194, 136}},
};

struct House {
    int x, z;
    bool gable_to_the_south;
};
constexpr House HOUSES[] = {{198, 149, true}, {199, 149, false}, {201, 149, true}, {202, 151, false}, {197, 150, false},
                            {202, 153, true}, {200, 154, false}, {198, 154, true}, {192, 161, true}};
constexpr Spot WOOD_GATE[] = {{219.4f, 160.6f}, {219.4f, 163.4f}, {220.4f, 161.2f}, {220.4f, 162.8f}};

constexpr std::pair<Spot, Region> REGIONS[] = {{{198, 152}, DOWNS},    {{190, 150}, DOWNS},      {{216, 146}, LARKMEAD},
                                               {{235, 142}, LARKMEAD}, {{188, 130}, WASTE},      {{198, 128}, WASTE},
                                               {{226, 165}, HUSHWOOD}, {{243, 123}, TANGLE},     {{216, 115}, RIDGE},
                                               {{190, 105}, RIDGE},    {{44, 148}, TETHER_ISLES}};

constexpr float SHELF = 3.6f;  // of shallows round every coast
constexpr float CANOPY = 210;

float distance(Spot point, Spot from, Spot to) {
    const float dx = to.x - from.x, dz = to.z - from.z, px = point.x - from.x, pz = point.z - from.z;
    const float along = std::clamp((px * dx + pz * dz) / (dx * dx + dz * dz + 1e-6f), 0.0f, 1.0f);
    return std::sqrt((px - along * dx) * (px - along * dx) + (pz - along * dz) * (pz - along * dz));
}

float distance(Spot point, const Line& line) {
    float least = distance(point, line[0], line[0]);
    for (size_t i = 1; i < line.size(); i++) least = std::min(least, distance(point, line[i - 1], line[i]));
    return least;
}

bool within(Spot point, const Stretch& stretch) { return distance(point, stretch.line) <= stretch.reach; }

// 1 on its line, and softly down to 0 at its reach.
float nearness(Spot point, const Stretch& stretch) { return ramp(stretch.reach, 0, distance(point, stretch.line)); }

// Above 0 inside the outline.
float depth_in(Spot point, const Line& outline) {
    float least = 1000;
    bool inside = false;
    for (size_t i = 0; i < outline.size(); i++) {
        const Spot from = outline[i], to = outline[(i + 1) % outline.size()];
        least = std::min(least, distance(point, from, to));
        if ((from.z > point.z) != (to.z > point.z))
            inside ^= point.x < from.x + (point.z - from.z) / (to.z - from.z) * (to.x - from.x);
    }
    return inside ? least : -least;
}

float inland(Spot spot, bool with_islet) {
    float depth = depth_in(spot, spot.x < 100 ? FAR_COAST : HOME_COAST);
    if (with_islet) depth = std::max(depth, depth_in(spot, ISLET_COAST));
    const float raggedness = ramp(QUAY.reach, 3 * QUAY.reach, distance(spot, QUAY.line)) * (spot.x < 100 ? 2 : 4);
    return depth + raggedness * (noise(spot.x / 5, spot.z / 5) - 0.5f);
}

float from_rivers(Spot spot) {
    float least = 1000;
    for (const Stretch& river : RIVERS) least = std::min(least, distance(spot, river.line) - river.reach);
    return least;
}

GroundPoint sea_at(Spot spot, float offshore) {
    if (within(spot, HARBOUR_WATER)) return {0, Surface::Sea, HARBOUR, DOWNS};
    const bool shallow = offshore < SHELF || std::ranges::any_of(LANES, std::bind_front(within, spot));
    return shallow ? GroundPoint{0, Surface::Shallows, SHALLOWS, OPEN_SEA}
                   : GroundPoint{0, Surface::Sea, SEA, OPEN_SEA};
}

float rolling_height(Spot spot) {
    float height = 420 * std::pow(rough_noise(spot.x / 6, spot.z / 6), 2.0f);
    for (const Hill& hill : HILLS_LIST) height += hill.height * nearness(spot, hill.stretch);
    return 140 + height * ramp(VILLAGE.reach - 2, VILLAGE.reach + 3, distance(spot, VILLAGE.line));
}

GroundPoint land_at(Spot spot, float from_water) {
    const Spot ragged = {spot.x + 2.4f * (noise(spot.x / 2.5f, spot.z / 2.5f + 9) - 0.5f),
                         spot.z + 2.4f * (noise(spot.x / 2.5f + 7, spot.z / 2.5f) - 0.5f)};
    const Region region =
        std::ranges::min(REGIONS, {}, [&](auto& row) { return distance(spot, row.first, row.first); }).second;
    GroundPoint point = {30 + rolling_height(spot) * ramp(0.5f, 5, from_water), Surface::Grass, MEADOW, region,
                         within(spot, LURE_MEADOW)};
    if (point.height > 520) point = {point.height, Surface::Heath, point.height > 800 ? HILLS : HEATH, region};
    for (const Cover& cover : COVERS) {
        if (within(ragged, cover.stretch)) point = {point.height, cover.look, cover.type, region};
    }
    if (point.type == FOREST || point.type == JUNGLE) point.height += CANOPY;

    const Spot in_marsh = {std::clamp(spot.x, 215.0f, 219.0f), std::clamp(spot.z, 132.0f, 153.0f)};
    point.height = std::lerp(60.0f, point.height, ramp(0.5f, 5, distance(spot, in_marsh, in_marsh)));
    if (MARSH_POINTS.has(int(spot.x), int(spot.z)) || within(ragged, MARSH_FRINGE))
        point = {point.height, Surface::Marsh, MARSH, region};
    if (within(spot, CRATER_RING))
        point = {point.height - 700 * nearness(spot, {CRATER_RING.line, 3}), Surface::Ash, CRATER, region};

    const float rock = std::max(nearness(ragged, RIDGE_LINE), 0.6f * nearness(spot, FAR_PEAK));
    point.height += 2900 * rock *
                    (0.4f + 0.5f * noise(spot.x / 3, spot.z / 3) + 0.25f * chance(int(spot.x), int(spot.z))) *
                    ramp(0, 4, from_water);
    point.height = std::min(point.height, 3450.0f);
    if (rock > 0.2f) point = {point.height, point.height > 2350 ? Surface::Snow : Surface::Rock, MOUNTAIN, region};
    return point;
}

GroundPoint point_at(Spot spot, bool with_islet) {
    const float from_sea = inland(spot, with_islet);
    if (from_sea <= 0) return sea_at(spot, -from_sea);
    const float from_river = from_rivers(spot);
    if (from_river > 0) return land_at(spot, std::min(from_sea, from_river));
    return within(spot, FORD_STRETCH) ? GroundPoint{0, Surface::Ford, FORD, OPEN_SEA}
                                      : GroundPoint{0, Surface::Shallows, RIVER, OPEN_SEA};
}

// All land that touches water is a bank or a beach, where a boat can be left, unless it is a cliff.
void add_shores(Land& land) {
    for (int z = 0; z < land.depth; z++) {
        for (int x = 0; x < land.width; x++) {
            GroundPoint& point = land.at(x, z);
            for (int beside = 0; beside < 9 && !is_water(point.type) && point.type != MOUNTAIN; beside++) {
                const Terrain water = land.at(x + beside % 3 - 1, z + beside / 3 - 1).type;
                if (!is_water(water)) continue;
                point = {std::min(point.height, 50.0f), Surface::Sand, water == RIVER || water == FORD ? BANK : BEACH,
                         point.region};
            }
        }
    }
}

void add_road(Land& land, const Line& road) {
    int x = int(road[0].x), z = int(road[0].z);
    for (Spot goal : road) {
        for (;; x != goal.x ? x += goal.x > x ? 1 : -1 : z += goal.z > z ? 1 : -1) {
            if (GroundPoint& point = land.at(x, z); point.look > Surface::Sand) point.look = Surface::Road;
            if (x == goal.x && z == goal.z) break;
        }
    }
}

void add_buildings(Land& land) {
    add_bridge(land, {208, 157.5f}, 2, false, BRIDGE);
    add_bridge(land, {44.6f, 146}, 4, true, SWINGING_BRIDGE);
    for (const Door& door : {VILLAGE_DOOR, WOOD_DOOR, RUNWAY}) land.marks.push_back({door.plot, {}, door.trigger});
    for (const Door& sign : SIGNPOSTS) add_signpost(land, sign.plot, sign.trigger);
    for (auto [x, z, gable_to_the_south] : HOUSES) add_house(land, x, z, gable_to_the_south);
    for (Spot spot : WOOD_GATE) add_fir(land, spot, 1.5f);

    const Plot square = VILLAGE_DOOR.plot, runway = RUNWAY.plot;
    for (int i = 0; i < 9; i++) land.at(square.x + i % 3, square.z + i / 3).look = Surface::Paving;
    for (int i = 0; i < 4; i++)
        add_buoy(land, {float(runway.x + i % 2 * runway.width), float(runway.z + i / 2 * runway.depth)});
}

// In no order, so that those that find room in a mesh are spread over it.
void add_firs(Land& land) {
    std::vector<std::pair<float, Spot>> firs;
    for (int z = 0; z < land.depth; z++) {
        for (int x = 0; x < land.width; x++) {
            if (land.at(x, z).type == FOREST || land.at(x, z).type == JUNGLE)
                firs.push_back({chance(x, z, 4), {x + 0.4f * chance(x, z, 5), z + 0.4f * chance(x, z, 6)}});
        }
    }
    std::ranges::sort(firs, {}, [](auto& fir) { return fir.first; });
    for (auto [luck, spot] : firs) add_fir(land, spot, 0.9f + 0.4f * chance(int(spot.x), int(spot.z), 7));
}

}  // namespace

Land island(bool with_islet) {
    Land land = {9 * BLOCK_CELLS, 7 * BLOCK_CELLS};
    std::ranges::fill(land.points, GroundPoint{.region = OPEN_SEA});
    for (int z = 88; z < 192; z++) {
        for (int x = 0; x < land.width; x++) {
            if (x < 64 || x >= 152) land.at(x, z) = point_at({float(x), float(z)}, with_islet);
        }
    }
    add_shores(land);
    for (const Line& road : ROADS) add_road(land, road);
    add_buildings(land);
    add_firs(land);
    return land;
}

}  // namespace sample::world
