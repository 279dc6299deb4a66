#include "world/terrain/ground.h"

#include <algorithm>
#include <cmath>

#include "world/camera.h"
#include "world/entities/boarding.h"
#include "world/entities/pool.h"
#include "world/mode.h"

namespace {

constexpr IdSet ANY_GROUND = {~uint64_t{0}};
constexpr IdSet BRIDGES = ids(TERRAIN_BRIDGE, TERRAIN_SWINGING_BRIDGE);
constexpr IdSet FROM_A_BRIDGE = BRIDGES | ids(TERRAIN_BRIDGE_END);
constexpr IdSet WALKER_GROUND = BIRD_GROUND | ids(30);
constexpr IdSet BUGGY_GROUND = ids(0, 1, 4, 8, 9, 10, 11, 13, 14, 16, 17, 19, 20, 24, 25, 28, 29);
constexpr IdSet DEEP_WATER = ids(TERRAIN_SEA, TERRAIN_HARBOUR, TERRAIN_OUTER_SEA);
constexpr IdSet SHORE = ids(TERRAIN_BANK, TERRAIN_BEACH);

constexpr IdSet HEIGHTS = ids(TERRAIN_MOUNTAIN, TERRAIN_CLIFF, 22);
constexpr IdSet TAME_BIRD_GROUND[] = {
    BIRD_GROUND,
    BIRD_GROUND | ids(TERRAIN_MOUNTAIN),
    BIRD_GROUND | SHALLOW_WATER,
    BIRD_GROUND | SHALLOW_WATER | HEIGHTS,
    BIRD_GROUND | SHALLOW_WATER | HEIGHTS | ids(TERRAIN_SEA, TERRAIN_DUNES, TERRAIN_OUTER_SEA),
};

int walk_level = 0;

bool is_on_a_bridge(int model) {
    return wm_entities.player && wm_entities.player->model == model && BRIDGES.has(wm_entities.player->ground.type);
}

bool plane_flies() { return wm_entities.player && wm_entities.player->airborne; }

IdSet ground_to_move_on(int model) {
    const bool landing = wm_camera.takeoff < 0;
    if (WALKERS.has(model)) return is_on_a_bridge(model) ? FROM_A_BRIDGE : WALKER_GROUND;
    switch (model) {
    case MODEL_AIRSHIP: return landing ? ids(TERRAIN_MEADOW) : ANY_GROUND;
    case MODEL_WILD_BIRD: return is_on_a_bridge(model) ? FROM_A_BRIDGE : BIRD_GROUND;
    case MODEL_TAME_BIRD: return is_on_a_bridge(model) ? FROM_A_BRIDGE : TAME_BIRD_GROUND[walk_level];
    case MODEL_PLANE: return plane_flies() && !landing ? ANY_GROUND : SHALLOW_WATER;
    case MODEL_BUGGY: return BUGGY_GROUND;
    case MODEL_WARSHIP: return DEEP_WATER;
    case MODEL_SUBMARINE: return DEEP_WATER | ids(15);
    case MODEL_CHASER: return ids(TERRAIN_MARSH);
    default: return ANY_GROUND;
    }
}

// While a vehicle is being left it tries the ground for its rider.
bool can_alight_on(const TerrainWord& ground, int model) {
    if (model == MODEL_PLANE) return (plane_flies() ? SHALLOW_WATER : SHORE).has(ground.type);
    if (ground.trigger == TRIGGER_BARRIER) return false;
    if (!BIRDS.has(model)) return FIRM_GROUND.has(ground.type);
    return (is_on_a_bridge(model) ? FROM_A_BRIDGE : BIRD_GROUND).has(ground.type);
}

std::optional<WmGround> ground_on(const WmMesh& mesh, int number, const WmVector& local) {
    if (number >= std::ssize(mesh.triangles)) return {};
    const std::optional<int> height = wm_triangle_height(mesh, mesh.triangles[number], local);
    if (!height) return {};
    return WmGround{{mesh.place, number}, mesh.triangles[number].ground, *height};
}

std::optional<WmGround> cached_ground(const WmMesh& mesh, const WmVector& local, int model,
                                      const WmGroundCache& cache) {
    std::optional<WmGround> last;
    for (const std::optional<TriangleRef>& entry : cache) {
        std::optional<WmGround> ground =
            entry && entry->mesh == mesh.place ? ground_on(mesh, entry->number, local) : std::nullopt;
        if (!ground) continue;
        ground->walkable = wm_walkable(ground->word, model);
        if (ground->walkable) return ground;
        last = ground;
    }
    return last;
}

}  // namespace

std::optional<WmGround> wm_ground_lookup(const WmMesh& mesh, const WmVector& position, int model,
                                         WmGroundCache* cache) {
    const WmVector local = wm_local_position(position);
    std::optional<WmGround> best = cache ? cached_ground(mesh, local, model, *cache) : std::nullopt;
    if (best) return best;

    const bool lowest = model == MODEL_AIRSHIP || model == MODEL_PLANE || wm_on(MapKind::Deep);
    auto score = [&](const WmGround& ground) { return lowest ? ground.height : std::abs(ground.height - position.y); };
    for (int number = 0; number < std::ssize(mesh.triangles); number++) {
        const std::optional<WmGround> ground = ground_on(mesh, number, local);
        if (ground && (!best || score(*ground) < score(*best))) best = ground;
    }
    if (!best) return {};
    best->walkable = wm_walkable(best->word, model);
    if (cache) {
        std::shift_right(cache->begin(), cache->end(), 1);
        cache->front() = best->triangle;
    }
    return best;
}

bool wm_walkable(const TerrainWord& ground, int model) {
    constexpr IdSet TRY_THE_GROUND =
        ids(MODEL_AIRSHIP, MODEL_WILD_BIRD, MODEL_PLANE, MODEL_BUGGY, MODEL_SUBMARINE, MODEL_TAME_BIRD);
    if (wm_boarding.state == BoardState::TryingGround && TRY_THE_GROUND.has(model)) return can_alight_on(ground, model);
    return ground_to_move_on(model).has(ground.type);
}

void wm_walk_level_set(int level) {
    if (level >= 0 && level < std::ssize(TAME_BIRD_GROUND)) walk_level = level;
}

std::optional<int> wm_triangle_height(const WmMesh& mesh, const MeshTriangle& triangle, const WmVector& local) {
    const WmVector &a = mesh.vertices[triangle.vertices[0]].shown, &b = mesh.vertices[triangle.vertices[1]].shown,
                   &c = mesh.vertices[triangle.vertices[2]].shown;
    // Twice the area between an edge and the point. Each is the weight of the corner across from that edge.
    auto inside = [&](const WmVector& from, const WmVector& to) {
        return int64_t{to.x - from.x} * (local.z - from.z) - int64_t{to.z - from.z} * (local.x - from.x);
    };
    const int64_t weight_a = inside(b, c), weight_b = inside(c, a), weight_c = inside(a, b);
    const int64_t area = weight_a + weight_b + weight_c;
    // One on its edge has none, and would lie under every point in line with it.
    if (weight_a < 0 || weight_b < 0 || weight_c < 0 || area == 0) return {};

    constexpr int64_t UPRIGHT = 128;  // so little area that it has no slope to speak of
    if (area <= UPRIGHT) return (a.y + b.y + c.y) / 3;
    return static_cast<int>(std::lround(double(weight_a * a.y + weight_b * b.y + weight_c * c.y) / double(area)));
}
