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
    bool any_left = false;
    eff_draw_mesh_per_poly(mesh, look.draw, placement, [&](int face, MeshPiece& piece) {
        Shard& shard = shards[face];
        if (shard.age >= look.life) return false;
        piece = {shard.at - shard.centre, shard.angles, look.order, look.scale(shard.age), look.fade(shard.age)};
        const bool waits = frame < shard.delay;
        if (!waits) {
            if (eff_fly(shard.at, shard.velocity, shard.gravity, shard.drag, shard.bounce))
                shard.spin = shard.spin.scaled(shard.bounce.grip);
            shard.angles += shard.spin;
            shard.age++;
        }
        any_left |= shard.age < look.life;
        return !waits || look.seen_in_delay;
    });
    return any_left;
}
