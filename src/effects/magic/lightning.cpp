// A bolt from the sky strikes the floor at the target, rings spread from it, and sparks crackle round the body.
#include "effects/kit/kit.h"

enum { BOLT, SPARK, RING, OTHER_SPARK, ARC };
EffectFiles small_lightning_files("MAGIC/THUNDER", {sprites("THUNDE00.TIM", "BOLT_1.SPT"),
                                                    sprites("THUNDE01.TIM", "SPARK_1.SPT"), glow_model("THUND_3.RSD")});
EffectFiles lightning_files("MAGIC/THUNDER2",
                            {sprites("THUNDE00.TIM", "BOLT_2.SPT"), sprites("THUNDE02.TIM", "SPARK_3.SPT"),
                             glow_model("THUND_4.RSD"), sprites("THUNDE01.TIM", "SPARK_2.SPT"),
                             sprites("THUNDE01.TIM", "ELEC_1.SPT")});

namespace {

constexpr int SPRITE_SCALE = 2 * PSX_ONE;

Puff spark(SpriteLook look, Xyz near, int push) {
    return {.look = look,
            .at = near + rand_in_box(500),
            .life = 8,
            .scale = SPRITE_SCALE,
            .push = push,
            .mirror = rand_below(4)};
}

Prop ring(EffectFiles& files, Xyz at, int life, Ramp scale) {
    return {.look = files.model(RING),
            .at = at,
            .life = life,
            .scale = scale,
            .brightness = dimming(life - 8, 8),
            .facing = Facing::Floor};
}

void strike_lightly(int row) {
    EffectFiles& files = small_lightning_files;
    const Xyz heart = eff_hit_point(row), ground = heart.on_floor();
    const int push = -eff_size(row);
    eff_sound_play(11, heart);
    eff_task_add(Puff{.look = files.sprite(BOLT),
                      .at = ground,
                      .life = 9,
                      .playing = {.hold = 2},
                      .scale = SPRITE_SCALE,
                      .push = push});
    eff_task_add(ring(files, ground, 16, growing(PSX_ONE, 512)));
    eff_timeline(16, [=, &files](Frame frame) {
        if (frame.at(0)) eff_hit_post(row);
        if (frame >= 2) eff_task_add(spark(files.sprite(SPARK), heart, push));
    });
}

// These come nearer along the axis of the view, and so seem to spread out from the middle of the screen.
Puff strong_spark(Xyz near, int push) {
    Puff puff = spark(lightning_files.sprite(rand_below(2) ? SPARK : OTHER_SPARK), near, 0);
    puff.at += eff_world_point(in_camera(), {0, 0, push}) - eff_world_point(in_camera());
    return puff;
}

void strike(int row) {
    EffectFiles& files = lightning_files;
    const Xyz heart = eff_hit_point(row), ground = heart.on_floor();
    const int push = -eff_size(row);
    const Puff bolt = {.look = files.sprite(BOLT),
                       .at = ground,
                       .life = 4,
                       .playing = still(0),
                       .scale = SPRITE_SCALE,
                       .brightness = growing(255, -64),
                       .push = push};
    const Puff arc = {
        .look = files.sprite(ARC), .at = heart, .life = 16, .playing = {.hold = 2}, .scale = 3 * PSX_ONE, .push = push};
    eff_timeline(21, [=, &files](Frame frame) {
        if (frame.at(1)) {
            eff_task_add(bolt);
            eff_hit_post(row);
        }
        if (frame.during(0, 20, 2))
            eff_task_add(ring(files, ground + rand_in_box({1000, 0, 1000}), 8, damped(PSX_ONE, 2048, 3072)));
        if (frame.at(8)) eff_task_add(arc);
        if (frame <= 15) eff_task_add(strong_spark(heart, push));
    });
}

}  // namespace

void eff_magic33_start(const Cast& cast) { eff_fan_out(cast.targets, 2, strike_lightly); }

void eff_magic34_start(const Cast& cast) {
    eff_fan_out(cast.targets, 2, strike);
    eff_sound_play(12, eff_sound_pan_targets(cast.targets));
}
