// The two enemies on their way through the floor. Meanwhile they are drawn here, from the meshes of their container,
// with all that lies under the floor pressed flat onto it.
#include "arena/camera/view.h"
#include "effects/enemy/burrowers/burrowers.h"
#include "effects/kit/mesh_files.h"

namespace burrowers {
namespace {

constexpr int ROWS[] = {5, 6};
constexpr int FLOOR_LEVEL = -12;  // clear of the ground

using BoneMeshes = std::vector<EffectMesh>;

void draw_grounded(const BoneMeshes& meshes, int row) {
    const BattleActor& actor = btl_actor(row);
    if (!actor.flags.on_field) return;
    for (int bone = 0; bone < std::min<int>(actor.bone_count, meshes.size()); bone++) {
        const PsxMatrix place = eff_matrix_relative(btl_camera_matrix, btl_actor_bone_matrix(row, bone + 1));
        EffectMesh mesh = meshes[bone];
        for (Xyz& vertex : mesh.vertices) {
            vertex = eff_transform(place, vertex);
            vertex.y = std::min(vertex.y, FLOOR_LEVEL);
        }
        eff_draw_mesh(mesh, {Blend::Opaque}, {});
    }
}

// `begin` is its frame 0. It moves in the frames up to `last_move`, raising dust, and is drawn for one more.
void pass_through_floor(const Dust& dust, int last_move, auto begin, auto move) {
    eff_timeline(last_move + 2, [=, meshes = eff_bone_meshes_load("ENEMY012.DAT")](Frame frame) {
        for (int row : ROWS) {
            if (frame.at(0)) begin(btl_actor(row));
            if (frame.during(1, last_move)) {
                move(btl_actor(row), frame);
                add_dust(dust, eff_position(row).on_floor() + rand_on_ring(rand_from(300, 500)));
            }
            if (frame > 0) draw_grounded(meshes, row);
        }
    });
}

}  // namespace

void sink(const Dust& dust) {
    pass_through_floor(
        dust, 29, [](BattleActor& actor) { actor.flags.hidden = true; },
        [](BattleActor& actor, int) { actor.position.y += 166; });
}

void rise(const Dust& dust) {
    constexpr int OUT = 14;
    pass_through_floor(
        dust, OUT, [](BattleActor& actor) { actor.position.y = 5000; },
        [](BattleActor& actor, int frame) {
            actor.position.y = int16_t(frame == OUT ? 0 : actor.position.y - 333);
            if (frame == OUT) actor.flags.hidden = false;
        });
}

}  // namespace burrowers
