// What breaks into its triangles, nearest to some point first: the stage's sky, and three planets.
#include <numeric>

#include "arena/files/names.h"
#include "arena/stage_motion.h"
#include "effects/enemy/swelling_sun/scenes.h"
#include "effects/kit/mesh_files.h"
#include "effects/kit/polyhedra.h"
#include "effects/kit/shards.h"

namespace swelling_sun {
namespace {

constexpr Xyz TUMBLE = {256, 128, 0};

// For each face, how many are nearer to the point. Of two that are as near, the first comes first.
std::vector<int> ranks_from(Xyz point, const EffectMesh& mesh) {
    std::vector<int> order(mesh.faces.size()), ranks(order.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {}, [&](int face) {
        const Xyz apart = mesh.centre_of(mesh.faces[face]) - point;
        return int64_t{apart.x} * apart.x + int64_t{apart.y} * apart.y + int64_t{apart.z} * apart.z;
    });
    for (int rank = 0; rank < std::ssize(order); rank++) ranks[order[rank]] = rank;
    return ranks;
}

// The picture runs from +x to -x on both sides, and from pole to pole.
EffectMesh with_skin(EffectMesh ball) {
    constexpr int LAST_TEXEL = 127;
    const auto texel = [](int across, int along) { return std::abs(psx_atan2(across, along)) * LAST_TEXEL / 2048; };
    for (MeshFace& face : ball.faces) {
        face.textured = true;
        for (MeshCorner& corner : face.used()) {
            const Xyz at = ball.vertices[corner.vertex];
            corner = {corner.vertex, FULL_TINT, texel(std::abs(at.z), at.x), texel(eff_length(at.on_floor()), -at.y)};
        }
    }
    return ball;
}

struct Planet {
    int model, skin;  // entries
    Placement place;
    Xyz struck_from;
    int breaks_at, faces_a_frame, frames;
};

// It is a model until it breaks.
void shatter(const Planet& planet, const EffectMesh& ball) {
    const std::vector<int> ranks = ranks_from(planet.struck_from, ball);
    Shards shards(ball, {.life = planet.frames, .draw = {.texture = files.texture(planet.skin)}}, planet.place,
                  [&](Shard& shard) {
                      shard.delay = ranks[shard.number] / planet.faces_a_frame;
                      shard.velocity = ball.vertices[ball.faces[shard.number].corners[0].vertex] / 2;
                      shard.drag = PSX_ONE / 10;
                      shard.spin = TUMBLE;
                  });
    eff_show(planet.frames, [planet, shards = std::move(shards)](Frame frame) mutable {
        if (frame < planet.breaks_at)
            eff_draw_model({files.model(planet.model)}, planet.place);
        else
            shards.run(frame - planet.breaks_at);
    });
}

void shatter_inner_planet(int model, int skin, int distance, int turn, int struck_from_z) {
    static const EffectMesh BALL = with_skin(divided(mesh_icosahedron(300), 2));
    const Placement place = {.at = {0, 0, distance}, .angles = {0, turn, 0}, .scale = 1024};
    shatter({model, skin, place, eff_turned({0, 0, struck_from_z}, place.angles), 30, 20, 90}, BALL);
}

}  // namespace

void shatter_icy_planet() {
    static const EffectMesh BALL = with_skin(divided(mesh_octahedron(260), 3));
    shatter({ICY_PLANET, ICY_SKIN, {.scale = 8192}, {0, 0, 10000}, 50, 512, 83}, BALL);
}

void shatter_scorched_planet() { shatter_inner_planet(SCORCHED_PLANET, SCORCHED_SKIN, 900, 3072, 32000); }
void shatter_veiled_planet() { shatter_inner_planet(VEILED_PLANET, VEILED_SKIN, 1650, 2048, -32000); }

// The order is that of part 6, and what is drawn is part 8. Two triangles leave in each frame, ever faster.
void shatter_sky() {
    constexpr const char* CONTAINER = "STAGE57.DAT";
    constexpr int FRAMES = 60, LAST_TO_LEAVE = 39;
    const EffectMesh pattern = eff_stage_part_load(CONTAINER, 6).mesh;
    if (pattern.faces.empty()) return;
    const StagePartMesh sky = eff_stage_part_load(CONTAINER, 8);
    if (sky.mesh.faces.size() != pattern.faces.size()) return b3d_log_unusable(CONTAINER);

    const std::vector<int> ranks = ranks_from({0, 0, -32000}, pattern);
    const ShardLook look = {.life = 19,
                            .scale = growing(PSX_ONE, -200),
                            .draw = {.texture = files.texture(sky.semi_transparent ? BLENDED_SKY : SKY)}};
    Shards shards(sky.mesh, look, {}, [&](Shard& shard) {
        const int turn = ranks[shard.number] / 2;
        shard.delay = turn <= LAST_TO_LEAVE ? turn : FRAMES;
        shard.velocity = {0, 0, -30 * (turn + 1)};
        shard.spin = TUMBLE;
    });
    // The stage is hidden, and so no longer turns its wheel itself.
    eff_show(FRAMES, [shards = std::move(shards)](Frame frame) mutable {
        BattleObject& wheel = btl_stage_objects[SKY_WHEEL];
        wheel.angles.x += 4;
        wheel.position.y = -2500;
        shards.placement.in = in_view(btl_object_matrix(wheel));
        shards.run(frame);
    });
}

}  // namespace swelling_sun
