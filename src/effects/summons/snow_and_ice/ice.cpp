// The four blocks of ice, their shards, and the cold smoke at their feet.
#include "effects/kit/plume.h"
#include "effects/kit/shards.h"
#include "effects/summons/snow_and_ice/scenes.h"
#include "model/rsd.h"

namespace snow_and_ice {
namespace {

constexpr Xyz BLOCK_PLACES[BLOCKS] = {{0, 0, 3000}, {2500, 0, 2500}, {-3000, 0, 2000}, {4800, 0, 1200}};
constexpr int BLOCK_SCALE = 4608, WHOLE_FRAMES = 25, SHARD_FRAMES = 30;
constexpr int FASTEST_SHARD = 360;

// The triangles of the block's own model, so that the shards start out as just what has stood there.
EffectMesh shard_mesh(const ModelLook& block) {
    constexpr MeshCorner TEXELS[] = {{.u = 32}, {.v = 63}, {.u = 63, .v = 63}};
    EffectMesh mesh;
    const RsdModel* loaded = eff_model_of(block);
    if (!loaded || !loaded->drawable) return mesh;
    const PolygonModel& model = *loaded->drawable->model;
    for (const Vec3& position : model.positions) mesh.vertices.push_back(eff_xyz(position));
    for (const PolygonGroup& group : model.groups) {
        for (const Polygon& polygon : std::span(model.polygons).subspan(group.first_polygon, group.polygon_count)) {
            MeshFace& face = mesh.faces.emplace_back(MeshFace{.textured = true});
            for (int n = 0; n < 3; n++) {
                const size_t vertex = group.first_vertex + polygon.vertices[n];
                const uint32_t colour = vertex < model.vertex_colours.size() ? model.vertex_colours[vertex] : ~0u;
                const Rgb own = Rgb(colour >> 16 & 255, colour >> 8 & 255, colour & 255);
                face.corners[n] = {int(vertex), own.scaled(FULL_TINT, 255), TEXELS[n].u, TEXELS[n].v};
            }
        }
    }
    return mesh;
}

// The larger a shard, the faster it flies; up to a limit, or a large one would never be seen.
int speed_of(const EffectMesh& mesh, const MeshFace& face) {
    const auto place = [&](int corner) { return mesh.vertices[face.corners[corner].vertex].floats(); };
    const Vec3 normal = eff_cross(place(1) - place(0), place(2) - place(1));
    return int(std::min(std::sqrt(eff_dot(normal, normal)) * 96 / PSX_ONE, float(FASTEST_SHARD)));
}

// All shards of a block turn alike.
Shards shards_of(const ModelLook& block, const Space& in) {
    const EffectMesh mesh = shard_mesh(block);
    const Xyz spin = rand_in_box(128);
    return Shards(mesh,
                  {.life = SHARD_FRAMES,
                   .fade = fading_out(0, SHARD_FRAMES),
                   .order = Order::Yxz,
                   .draw = {.texture = files.texture(SHARD_TEXTURE)}},
                  {.scale = BLOCK_SCALE, .in = in}, [&](Shard& shard) {
                      shard.velocity = shard.normal.scaled(speed_of(mesh, mesh.faces[shard.number]));
                      shard.drag = 512;
                      shard.spin = spin;
                  });
}

}  // namespace

// Each has its z leading away from the queen.
void grow_ice_blocks(const Show& show) {
    for (int entry = FIRST_BLOCK; Xyz place : BLOCK_PLACES) {
        const ModelLook block = files.model(entry++);
        const Space in = inside({.at = place, .angles = {0, psx_atan2(place.x, place.z), 0}, .in = show.in});
        eff_task_add(Prop{.look = block, .life = WHOLE_FRAMES, .scale = {{0, 0}, {5, BLOCK_SCALE}}, .in = in});
        eff_after(WHOLE_FRAMES, [=] { eff_task_add(shards_of(block, in)); });
    }
}

void raise_smoke(const Show& show) {
    const Swarm<Plume> smoke;
    eff_show(15, [=](Frame) {
        for (Xyz block : BLOCK_PLACES) {
            const Xyz at = block + rand_in_box(800).on_floor();
            const Xyz away_from_the_queen = eff_leaning(512, show.facing + psx_atan2(at.x, at.z));
            smoke.add({files.sprite(SMOKE), show.world(at), away_from_the_queen, rand_from(16384, 8192)});
        }
    });
}

}  // namespace snow_and_ice
