// The patch of ground that bulges like a spring, and bursts into triangles and smoke.
#include "effects/kit/morph.h"
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"
#include "effects/summons/tipping_slab/scenes.h"

namespace tipping_slab {
namespace {

constexpr int RADIUS = 1900, BULGE = 650, CLEARANCE = 12;
constexpr int SWINGING_FRAMES = 10, BURSTS_AT = 15, SMOKING_FRAMES = 41, GLOWS_FROM = 20;

// The share of its bulge that the patch has. It swings past the whole, and stays at one and a half.
constexpr Ramp SWING = growing(0, 1280, -148);

EffectMesh bulged(const EffectMesh& flat) {
    return reshaped(flat, [n = 0](Xyz at) mutable {
        const int outwards = std::min(eff_length(at.on_floor()), RADIUS) * HALF_TURN / RADIUS;
        const int height = (BULGE + n++ * 7 % 5 * 40) / 2;
        return at.with_y(at.y - height - eff_cos(outwards, height));
    });
}

Shards fragments_of(const EffectMesh& patch, const Show& show) {
    return Shards(patch, {.life = 41, .fade = {{19, 0}, {20, 2079}, {41, 4158}}, .order = Order::Yxz}, {.in = show.in},
                  [](Shard& shard) {
                      shard.delay = shard.number % 4;
                      shard.velocity = shard.normal.scaled(200);
                      shard.gravity = {0, 50, 0};
                      shard.spin = {rand_below(256), rand_below(256), rand_below(256)};
                  });
}

// What has come down slides on along z only.
void rest_on_the_ground(Shard& shard) {
    if (shard.at.y <= 0) return;
    shard.at.y = shard.velocity.x = shard.velocity.y = 0;
    shard.gravity = {};
}

void scatter(const Show& show, const SharedSoil& soil, const EffectMesh& patch) {
    eff_show(60, [=, fragments = fragments_of(patch, show), smoke = Swarm<Puff>()](Frame age) mutable {
        fragments.look.draw.texture = (age < GLOWS_FROM ? soil->solid : soil->fading).texture();
        std::ranges::for_each(fragments.shards, rest_on_the_ground);
        fragments.run(age);
        eff_draw_model({files.model(HOLE)}, {.in = show.in});
        for (int n = 0; n < 5 && age < SMOKING_FRAMES; n++)
            smoke.add(smoke_at(show, rand_on_ring(rand_from(500, 1500)), rand_from(12288, 20480)));
    });
}

}  // namespace

void burst_the_ground(const Show& show, const SharedSoil& soil) {
    const EffectMesh disc =
        reshaped(triangulated(mesh_disc(RADIUS, 20, 5)), [](Xyz at) { return at.with_y(-CLEARANCE); });
    const EffectMesh flat = soil->solid.mapped(disc, {.in = show.in});
    eff_show(BURSTS_AT + 1, [=, patch = flat, bulge = bulged(flat).vertices](Frame age) mutable {
        eff_morph(patch, flat.vertices, bulge, SWING(std::min<int>(age, SWINGING_FRAMES)));
        if (age.at(BURSTS_AT)) return scatter(show, soil, slope_shaded(patch));
        eff_draw_mesh(slope_shaded(patch), {.texture = soil->solid.texture(), .front_only = true}, {.in = show.in});
    });
}

}  // namespace tipping_slab
