#include "effects/kit/shards.h"

Shards::Shards(EffectMesh whole, const ShardLook& its_look, const Placement& place,
               const std::function<void(Shard&)>& rule)
    : mesh(std::move(whole)), look(its_look), placement(place) {
    for (const MeshFace& face : mesh.faces) {
        const Xyz centre = mesh.centre_of(face);
        shards.push_back(
            {.number = int(shards.size()), .centre = centre, .normal = mesh.normal_of(face), .at = centre});
        rule(shards.back());
    }
}

bool Shards::run(int frame) {
    const auto piece_of = [&](const Shard& shard) {
        return MeshPiece{shard.at - shard.centre, shard.angles, look.order,
                         eff_mix(0, look.scale(shard.age), shard.scale), look.fade(shard.age)};
    };
    const auto is_blended = [&](const Shard& shard) { return look.fading && look.fade(shard.age) > 0; };
    if (look.fading) {
        EffectMeshDraw blended = look.draw;
        blended.texture = look.fading;
        eff_draw_mesh_per_poly(mesh, blended, placement, [&](int face, MeshPiece& piece) {
            piece = piece_of(shards[face]);
            return shards[face].age < look.life && is_blended(shards[face]);
        });
    }

    bool any_left = false;
    eff_draw_mesh_per_poly(mesh, look.draw, placement, [&](int face, MeshPiece& piece) {
        Shard& shard = shards[face];
        if (shard.age >= look.life) return false;
        piece = piece_of(shard);
        const bool waits = frame < shard.delay, drawn = is_blended(shard);
        if (!waits) {
            if (eff_fly(shard.at, shard.velocity, shard.gravity, shard.drag, shard.bounce))
                shard.spin = shard.spin.scaled(shard.bounce.grip);
            shard.angles += shard.spin;
            shard.age++;
        }
        any_left |= shard.age < look.life;
        return !drawn && (!waits || look.seen_in_delay);
    });
    return any_left;
}
