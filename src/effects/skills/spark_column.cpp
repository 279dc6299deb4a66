// Sparks rise from the floor round the target, two rings tumble out of it, and an emblem swells in front of it.
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

enum { EMBLEM, RING };
EffectFiles spark_column_files("BLUE/STAND", {glow_model("EMBLEM.RSD", 75), glow_model("LIGHT_1.RSD", 100)});

namespace {

Puff spark(Xyz ground, int size) {
    const int scale = rand_from(2048, 4096) * size / 350;
    return {.look = strip(shared_sheet(1), {.v = 64, .palette = 0x7B07}),
            .at = ground + Xyz(rand_about(size), -rand_below(size), rand_about(size)),
            .velocity = {0, -rand_from(50, 90), 0},
            .scale = scale,
            .push = -scale / 16};
}

Prop ring(Xyz heart, int size, int frame) {
    const Xyz spin = {rand_from(100, 48), rand_from(20, 48), -rand_from(70, 32)};
    return {.look = spark_column_files.model(RING),
            .at = heart,
            .life = 11,
            .scale = growing(0, eff_scale_for(size, 2250)),
            .fade = fading_out(2, 8),
            .angles = {0, spin.x * frame, 0},
            .spin = spin,
            .order = Order::Xyz};
}

void strengthen(int row) {
    const Xyz heart = eff_hit_point(row);
    const int size = eff_capped_size(row, 224, 1900);
    const Prop emblem = {.look = spark_column_files.model(EMBLEM),
                         .at = eff_in_front(row, size),
                         .life = 17,
                         .scale = growing(0, eff_scale_for(size, 7000)),
                         .brightness = dimming(8, 8),
                         .angles = {0, eff_facing(row), 0}};
    eff_timeline(56, [=, sparks = Swarm<Puff>()](Frame frame) {
        for (int n = 0; frame.during(1, 43, 2) && n < 3; n++) sparks.add(spark(heart.on_floor(), size));
        if (frame.at(6, 12)) eff_task_add(ring(heart, size, frame));
        if (frame.at(26)) eff_task_add(emblem);
        if (frame.at(48)) eff_hit_post(row);
    });
}

}  // namespace

void eff_eskill04_start(const Cast& cast) {
    eff_fan_out(cast.targets, 3, strengthen);
    eff_sound_play(368, eff_sound_pan_targets(cast.targets));
}
