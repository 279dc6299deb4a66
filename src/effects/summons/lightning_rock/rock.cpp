// The rock that heaves out of the ground, and the stones and dust that it throws up.
#include "effects/kit/morph.h"
#include "effects/kit/shapes.h"
#include "effects/summons/lightning_rock/scenes.h"

namespace lightning_rock {
namespace {

constexpr int FOOT_RADIUS = 2500, GROWING_FRAMES = 55;

// Its tip's height before and after each jerk. Between the first two jerks lies a phase that has no frames, and so no
// shape either.
constexpr int HEIGHTS[] = {BURIED_TIP.y, -1458, -3975, SUMMIT};
constexpr Ramp PROGRESS = {{0, 0}, {15, 4096}, {20, 4096}, {35, 8192}, {40, 8192}, {GROWING_FRAMES, 12288}};

// At its full height: ledges and cliffs, with its tip first.
EffectMesh crag() {
    const EffectMesh smooth = mesh_lathe({{0, SUMMIT},
                                          {420, -4540},
                                          {520, -3900},
                                          {850, -3650},
                                          {900, -2800},
                                          {1300, -2450},
                                          {1400, -1500},
                                          {1850, -1150},
                                          {2000, -400},
                                          {FOOT_RADIUS, 0}},
                                         15);
    const EffectMesh rough = reshaped(triangulated(smooth), [n = 0](Xyz at) mutable {
        if (n++ == 0) return BURIED_TIP.with_y(SUMMIT);
        return at.scaled(3300 + n * n % 11 * 120).with_y(at.y + n * 7 % 5 * std::min(-at.y / 16, 70));
    });
    return textured(sunlit(rough, {50, 50, 80}, 255), {0, 0, 255, 127});
}

// Below its full height it is sunk in the ground, and flattened where it would be under it.
MeshPose crag_pose(const EffectMesh& whole, int height) {
    MeshPose pose;
    for (Xyz own : whole.vertices) {
        const int sunk = own.y - SUMMIT + height, squat = own.y * height / SUMMIT;
        pose.push_back(own.scaled(SUMMIT + 3 * height, 4 * SUMMIT).with_y(std::min((sunk + squat) / 2, 0)));
    }
    return pose;
}

Prop stone_from(const Show& show, Xyz vertex) {
    return {.look = files.model(STONE),
            .fading = files.model(STONE_FADING),
            .at = vertex,
            .velocity = vertex.scaled(rand_below(256)).with_y(-rand_from(200, 100)),
            .life = 12,
            .scale = rand_from(4096, 4096),
            .fade = fading_out(8, 4),
            .angles = rand_angles(),
            .spin = rand_in_box(8) * 16,
            .in = show.in};
}

Puff dust_at_the_foot(const Show& show) {
    return {.look = files.sprite(DUST),
            .at = rand_on_ring(FOOT_RADIUS),
            .scale = rand_from(4096, 12288),
            .push = -1000,
            .in = show.in};
}

}  // namespace

void raise_rock(const Show& show, const SharedSource& source) {
    EffectMesh rock = crag();
    std::vector<MeshPose> poses;
    for (int height : HEIGHTS) poses.push_back(crag_pose(rock, height));
    eff_morph(rock, poses, 0);

    eff_show(175, [=, stones = Swarm<Prop>(), dust = Swarm<Puff>()](Frame age) mutable {
        eff_draw_mesh(rock, {.texture = files.texture(ROCK_TEXTURE), .front_only = true}, {.in = show.in});
        if (age >= GROWING_FRAMES) return;
        eff_morph(rock, poses, PROGRESS(age + 1));
        source->tip = rock.vertices.front();
        for (int n = 0; n < 3; n++) {
            stones.add(stone_from(show, rock.vertices[rand_below(int(rock.vertices.size()))]));
            dust.add(dust_at_the_foot(show));
        }
    });
}

}  // namespace lightning_rock
