// The stage darkens and a great bolt throws up stones, dust and a ring. On one target a pillar of lightning grows round
// it; on several, five bolts fall among them and the whole view crackles.
#include "arena/screen.h"
#include "effects/kit/kit.h"
#include "effects/kit/rocks.h"
#include "effects/script_tasks.h"

enum { BOLT, STONE, STONE_FADING, SPARK, RING, PILLAR, SHEET_A = PILLAR, SHEET_B };
EffectFiles great_lightning_files("MAGIC/THUNDER3",
                                  {sprites("BOLT.TIM", "BOLT_3.SPT"), solid_model("STONE.RSD"), glow_model("STONE.RSD"),
                                   sprites("SPARK.TIM", "SPARK_4.SPT"), glow_model("THUND_3.RSD"),
                                   glow_model("PILLAR.RSD", 100).with_second_texture("PILLAR_B.TIM")});
EffectFiles lightning_storm_files("MAGIC/THUNDER4",
                                  {sprites("BOLT.TIM", "BOLT_3.SPT"), solid_model("STONE.RSD"), glow_model("STONE.RSD"),
                                   sprites("SPARK.TIM", "SPARK_4.SPT"), glow_model("THUND_3.RSD"),
                                   sprites("SHEET_A.TIM", "ELEC_Y1.SPT"), sprites("SHEET_B.TIM", "ELEC_Y2.SPT")});

namespace {

struct Strike {
    EffectFiles& files;
    int bolt_frames;  // in which it dims
    int stones;
    Xyz stone_spin;
    int least_stone_scale, stone_scales, stone_fade_frames;
    int ring_growth;
    int spark_reach, spark_scale;

    void bolt(Xyz ground, int push) const {
        eff_task_add(Puff{.look = files.sprite(BOLT),
                          .at = ground,
                          .life = bolt_frames + 1,
                          .playing = still(0),
                          .scale = 9472,
                          .brightness = dimming(1, bolt_frames),
                          .push = push});
    }

    void break_ground(Xyz ground) const {
        for (int n = 0; n < stones; n++) {
            eff_task_add(Rock{.look = files.model(STONE),
                              .fading = files.model(STONE_FADING),
                              .at = ground,
                              .velocity = {rand_about(100), -rand_from(200, 200), rand_about(100)},
                              .gravity = 30,
                              .angles = rand_angles(),
                              .spin = rand_in_box(stone_spin) * 16,
                              .scale = rand_from(least_stone_scale, stone_scales),
                              .fade_frames = stone_fade_frames,
                              .shadow_scale = 1024});
        }
        eff_task_add(Prop{.look = files.model(RING),
                          .at = ground,
                          .life = 16,
                          .scale = growing(0, ring_growth),
                          .brightness = dimming(8, 8),
                          .facing = Facing::Floor});
    }

    void spark(Xyz near) const {
        eff_task_add(Puff{.look = files.sprite(SPARK), .at = near + rand_in_box(spark_reach), .scale = spark_scale});
    }
};

const Strike ON_ONE = {.files = great_lightning_files,
                       .bolt_frames = 8,
                       .stones = 10,
                       .stone_spin = {20, 10, 5},
                       .least_stone_scale = 512,
                       .stone_scales = 7680,
                       .stone_fade_frames = 8,
                       .ring_growth = 1536,
                       .spark_reach = 1000,
                       .spark_scale = 8192};
const Strike ON_SEVERAL = {.files = lightning_storm_files,
                           .bolt_frames = 4,
                           .stones = 3,
                           .stone_spin = {5, 10, 20},
                           .least_stone_scale = 1024,
                           .stone_scales = 9216,
                           .stone_fade_frames = 4,
                           .ring_growth = 1152,
                           .spark_reach = 1200,
                           .spark_scale = 12288};

void raise_dust(Xyz ground, int frames) {
    eff_show(frames, [=](Frame) {
        for (int n = 0; n < 3; n++) eff_splash_spawn(ground + rand_in_box({800, 0, 800}), 12288, 12288);
    });
}

// It steps through the 2 x 4 cells of one texture, and then through those of the other.
void raise_pillar(Xyz heart) {
    eff_show(23, [=](Frame frame) {
        eff_draw_model({.model = ON_ONE.files.model(PILLAR),
                        .light = Brightness{dimming(15, 8)(frame)},
                        .scroll_u = frame % 2 * 128,
                        .scroll_v = frame / 2 % 4 * 64,
                        .second_texture = frame / 8 % 2 == 1},
                       {.at = heart, .scale = frame * 10240 / 23});
    });
}

void strike_one(int row) {
    const Xyz heart = eff_hit_point(row), ground = heart.on_floor();
    eff_stage_tint(0, 2048, 4, 34);
    eff_timeline(20, [=](Frame frame) {
        if (frame.at(4)) {
            ON_ONE.bolt(ground, -eff_size(row));
            raise_dust(ground, 16);
        }
        if (frame >= 5) ON_ONE.spark(heart);
        if (frame.at(6)) {
            ON_ONE.break_ground(ground);
            raise_pillar(heart);
        }
        if (frame.at(8)) eff_hit_post(row);
    });
}

// Four pictures, and the same four mirrored.
void crackle_over_the_view() {
    constexpr Ramp TINT = {{0, 0}, {4, FULL_TINT}, {19, FULL_TINT}, {23, 0}};
    eff_show(23, [=](Frame frame) {
        eff_draw_sprite({ON_SEVERAL.files.sprite(frame % 4 < 2 ? SHEET_A : SHEET_B), frame % 2, TINT(frame)},
                        {.at = {0, -296, 8 * btl_projection_distance},
                         .scale = {6144, 5120, PSX_ONE},
                         .mirror = frame % 8 < 4 ? 0 : MIRROR_X,
                         .in = in_camera()});
    });
}

}  // namespace

void eff_magic35_start(const Cast& cast) {
    eff_fan_out(cast.targets, 0, strike_one);
    eff_sound_play(70);
}

void eff_magic35_alt_start(const Cast& cast) {
    const Xyz centre = eff_targets_centre(cast.targets);
    eff_stage_tint(0, 2048, 4, 68);
    eff_timeline(41, [=](Frame frame) {
        if (frame.during(6, 22, 4)) {
            const Xyz ground = centre + rand_in_box({3000, 0, 1500});
            ON_SEVERAL.bolt(ground, -500);
            ON_SEVERAL.break_ground(ground);
            raise_dust(ground, 5);
        }
        if (frame.during(24, 27))
            for (int row : RowsOf{cast.targets}) ON_SEVERAL.spark(eff_hit_point(row));
        if (frame.at(36)) crackle_over_the_view();
        if (frame.at(40)) eff_hit_all(cast.targets);
    });
    eff_sound_play(86);
}
