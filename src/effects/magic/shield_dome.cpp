// A flickering dome turns over the target, sparks crackle in it, and smoke rolls out from under it and rises.
#include "effects/kit/kit.h"

// Raises a dome over each target for 22 frames, with a spark and smoke as separate tasks. The hit
// and the sound go out as soon as a target's turn comes, so they keep step with the delay between
// targets. All the targets feed one swarm of smoke.
enum { DOME, SPARK, SMOKE };
EffectFiles shield_dome_files("MAGIC/FRENZY",
                              {glow_model("DOME.RSD", 100).two_sided().with_second_texture("DOME_B.TIM"),
                               sprites("ELEC_1.TIM", "ELEC_1.SPT"), sprites("SMOKE_1.TIM", "SMOKE_1.SPT")});

namespace {

EffectFiles& files = shield_dome_files;

Puff smoke(Xyz ground) {
    // One angle serves both place and velocity, so a puff starts 250 out and moves straight away
    // from the middle.
    const int angle = rand_angle();
    return {.look = files.sprite(SMOKE),
            .at = ground + eff_on_ring(angle, 250),
            .velocity = eff_on_ring(angle, 70),
            .gravity = {0, -8, 0},
            .life = 14,
            .scale = 5376};
}

void cover(int row, const Swarm<Puff>& puffs) {
    const Xyz heart = eff_hit_point(row), ground = heart.on_floor();
    eff_show(22, [=](Frame frame) {
        // The flicker runs through four frames: the first texture scrolled by 0 and by 128, then
        // the second by 0 and by 128.
        eff_draw_model({.model = files.model(DOME),
                        .light = Brightness{dimming(12, 10)(frame)},
                        .scroll_u = frame % 2 * 128,
                        .second_texture = frame % 4 >= 2},
                       {.at = ground, .angles = {0, 80 * frame, 0}});
        for (int n = 0; frame < 8 && n < 3; n++) puffs.add(smoke(ground));
    });
    eff_task_add(Puff{.look = files.sprite(SPARK),
                      .at = heart,
                      .life = 17,
                      .playing = looping(4),
                      .scale = 9472,
                      .brightness = dimming(12, 5),
                      .push = -eff_size(row)});
    eff_hit_post(row);
    eff_sound_play(66, eff_position(row));
}

}  // namespace

void eff_magic14_start(const Cast& cast) {
    // Up to three targets are covered together; from four on they start 8 frames apart.
    eff_fan_out(cast.targets, eff_mask_count(cast.targets) > 3 ? 8 : 0,
                [puffs = Swarm<Puff>()](int row) { cover(row, puffs); });
}
