// Three bolts strike every target. It crackles, and a column of light grows over it inside a globe of rings.
#include "effects/kit/kit.h"

enum { COLUMN, RING, BOLTS, CRACKLE_A, CRACKLE_B };
EffectFiles triple_lightning_files("LIMIT/LB17",
                                   {glow_model("IKARI1.RSD", 200), glow_model("IKARI2.RSD", 200),
                                    sprites("PLAZMA.TIM", "THUNDER.SPT"), sprites("PLAZMA.TIM", "DENGEKI1.SPT"),
                                    sprites("PLAZMA.TIM", "DENGEKI2.SPT")},
                                   {{314}, {372}});

namespace {

EffectFiles& files = triple_lightning_files;

Puff bolt(int row, Xyz ground, int picture, int tilt) {
    return {.look = files.sprite(BOLTS),
            .at = ground,
            .life = 10,
            .playing = still(picture),
            .scale = 12288,
            .brightness = dimming(5, 5),
            .angles = {0, 0, tilt},
            .push = -eff_size(row)};
}

Puff crackle(Xyz ground) {
    return {.look = files.sprite(rand_from(CRACKLE_A, 2)),
            .at = ground + rand_on_ring(400, -rand_below(1000)),
            .velocity = {0, -rand_from(50, 50), 0},
            .scale = 6144};
}

// From the globe's foot, at step 0, to its top at 30.
Prop ring(Xyz ground, int step) {
    const int angle = step * PSX_TURN / 60;
    return {.look = files.model(RING),
            .at = ground.with_y(eff_cos(angle, 500) - 500),
            .life = 8,
            .scale = eff_sin(angle, 768),
            .fade = fading_out(0, 8)};
}

Prop column(Xyz ground) {
    return {.look = files.model(COLUMN),
            .at = ground,
            .life = 15,
            .scale = {{0, 0}, {15, 4096}},
            .fade = fading_out(5, 10)};
}

void strike(int row) {
    const Xyz ground = eff_hit_point(row).on_floor();
    eff_timeline(90, [=, sparks = Swarm<Puff>(), rings = Swarm<Prop>()](Frame frame) {
        if (frame.at(55)) sparks.add(bolt(row, ground, 0, -256));
        if (frame.at(57)) sparks.add(bolt(row, ground, 0, 256));
        if (frame.at(59)) sparks.add(bolt(row, ground, 1, 0));
        if (frame.at(55, 57, 59)) eff_flash_fade_start(1);
        if (frame.at(56, 58, 60)) eff_flash_fade_back(1);
        for (int n = 0; frame.during(65, 69) && n < 3; n++) sparks.add(crackle(ground));
        if (frame.at(75)) eff_task_add(column(ground));
        for (int n = 0; frame >= 75 && n < 2; n++) rings.add(ring(ground, 2 * (frame - 75) + n));
        if (frame.at(85)) eff_hit_post(row);
    });
}

}  // namespace

void eff_limit17_start(const Cast& cast) {
    eff_fan_out(cast.targets, 0, strike);
    eff_timeline(76, [=](Frame frame) {
        if (frame.at(55)) eff_sound_play(314, eff_sound_pan_targets(cast.targets));
        if (frame.at(75)) eff_sound_play(372, eff_sound_pan_targets(cast.targets));
    });
}
