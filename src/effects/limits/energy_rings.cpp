// The stage turns dark yellow. Two rings flicker round each target, and dust spreads from its feet.
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"
#include "effects/limits/shared/ring_dust.h"

// The values index the list below, so both must keep the same order.
enum { DUST, OUTER_RING, INNER_RING };
EffectFiles energy_rings_files("limit2/lb39", {sprites("SMOKE_1.TIM", "SMOKE_1.SPT"),
                                               glow_model("POWER_1.RSD", 50).with_second_texture("POWER_1B.TIM"),
                                               glow_model("POWER_2.RSD").with_second_texture("POWER_2B.TIM")});

namespace {

EffectFiles& files = energy_rings_files;

// A ring flickers through the two halves of its two textures.
void draw_ring(int entry, Xyz at, int scale, int frame) {
    constexpr Ramp LEVEL = {{0, 0}, {8, 128}, {22, 128}, {30, 0}};
    // Over four steps a ring shows the first texture at u 0 and 128, then the second at 0 and 128.
    // The inner ring runs two steps ahead, so the two never show the same texture number at once.
    const int step = entry == INNER_RING ? frame + 2 : frame;
    eff_draw_model({.model = files.model(entry),
                    .light = Brightness{LEVEL(frame)},
                    .scroll_u = step % 2 * 128,
                    .second_texture = step % 4 >= 2},
                   {.at = at, .scale = eff_capped_scale(scale)});
}

Puff dust(Xyz ground, int size) {
    Puff puff = ring_dust(files.sprite(DUST), ground, rand_from(size / 3 * 2, 100), rand_from(90, 90),
                          rand_from(3584, 2816) * 3520 / PSX_ONE);
    puff.velocity.y = -rand_from(20, 10);
    // Taken from the upward speed just set, so it must come after it: a speed of -24 gives -3 a
    // frame.
    puff.gravity.y = puff.velocity.y / 8;  // makes up for the drag, so that it rises evenly
    return puff;
}

void encircle(int row) {
    const Xyz ground = eff_hit_point(row).on_floor();
    const int size = eff_size(row) + 300;
    eff_show(32, [=, cloud = Swarm<Puff>(100)](Frame frame) {
        // Nothing is drawn in frame 0, and the rings count from frame 1. Frames 1 to 31 thus
        // become 0 to 30, exactly the span of LEVEL in `draw_ring`.
        if (frame.at(0)) return;
        // A target of size 450 becomes 750 with the margin, and its outer ring gets a scale of
        // 8192. Large targets are held back by the cap in `draw_ring`.
        draw_ring(OUTER_RING, ground, size * 8192 / 750, frame - 1);
        draw_ring(INNER_RING, ground, size * 8192 / 350, frame - 1);
        for (int n = 0; n < 5 && frame.during(2, 20); n++) cloud.add(dust(ground, size));
    });
}

}  // namespace

void eff_limit39_start(const Cast& cast) {
    // The tint reaches 0 at frame 40, the last of the timeline below.
    eff_stage_tint({{72, 64, 0}, {{0, 0}, {8, 2048}, {32, 2048}, {40, 0}}});
    eff_fan_out(cast.targets, 0, encircle);
    eff_timeline(41, [=](Frame frame) {
        if (frame.at(0)) eff_sound_play(386, eff_sound_pan_targets(cast.targets));
        if (frame.at(35)) eff_hit_all(cast.targets);
        if (frame.at(40)) eff_sound_play(0);
    });
}
