// An iron weight drops on the first target, and dust rolls out from under it.
#include "effects/kit/kit.h"
#include "effects/kit/shapes.h"

enum { MARK, DUST };
EffectFiles falling_weight_files("BLUE/WEIGHT", {packet_picture("MARK.TIM"), sprites("DUST.TIM", "DUST.SPT")});

namespace {

constexpr int LANDS = 6;

// A block that narrows upwards, with a ring for a handle and a bright mark on each side.
EffectMesh mesh_weight() {
    // The profile gives radius and height, with y negative upwards, and four steps round the axis
    // make the block square.
    const EffectMesh block = mesh_lathe({{0, -1200}, {560, -1200}, {660, -1100}, {900, -100}, {840, 0}}, 4);
    const EffectMesh ring = mesh_lathe({{260, -60}, {320, 0}, {260, 60}, {200, 0}, {260, -60}}, 10);
    // A quarter turn stands the ring up. Its lowest point then lies at -1380 + 320 = -1060, inside
    // the block, whose top is at -1200, so no gap shows.
    const EffectMesh handle = reshaped(turned(ring, {1024, 0, 0}), [](Xyz at) { return at - Xyz(0, 1380, 0); });
    // The band lies some 20 units outside the block's slope, which has radius 679 at -1020 and 881
    // at -180, so that the face does not cover the mark.
    const EffectMesh side = textured(mesh_band({700, -1020}, {904, -180}, 1, 1024), {0, 0, 63, 63}, 0x7800);
    // The light is worked out before the marks are joined on, which leaves them as bright as they
    // are.
    EffectMesh weight = sunlit(joined(block, handle), {16, 18, 26}, {120, 128, 148});
    for (int n = 0; n < 4; n++) weight = joined(weight, turned(side, {0, 1024 * n, 0}));
    return weight;
}
const EffectMesh WEIGHT = mesh_weight();

Puff dust(Xyz ground) {
    // One angle serves for place and velocity, so each puff rolls straight away from the middle.
    const int angle = rand_angle();
    return {.look = falling_weight_files.sprite(DUST),
            .at = ground + eff_on_ring(angle, rand_from(600, 400)),
            .velocity = eff_on_ring(angle, rand_from(100, 32)),
            .life = 12,
            .scale = 7021};
}

}  // namespace

void eff_eskill16_start(const Cast& cast) {
    // It falls evenly, by 583 a frame, and is at -1751 in frame 3.
    constexpr Ramp HEIGHT = {{0, -3500}, {LANDS, -2}};
    const int row = cast.first_target();
    if (row == NO_ACTOR) return;
    eff_timeline(25, [=, ground = eff_hit_point(row).on_floor(), cloud = Swarm<Puff>()](Frame frame) {
        eff_draw_mesh(WEIGHT, {Blend::Opaque, falling_weight_files.texture(MARK)},
                      {ground.with_y(HEIGHT(frame)), {0, 2750, 0}, 3510});
        if (frame.at(LANDS)) eff_sound_play(166, ground);
        // Frames 6 to 9 add 20 puffs each, 80 in all.
        for (int n = 0; frame.during(LANDS, 9) && n < 20; n++) cloud.add(dust(ground));
        if (frame.at(18)) eff_hit_post(row);
    });
    eff_sound_play(133, eff_sound_pan_targets(cast.targets));
}
