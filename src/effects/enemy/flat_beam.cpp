// A ball of energy shrinks into the attacker, and a flat beam strikes the first target, where sparks and bubbles rise.
#include "effects/enemy/shared/particles.h"
#include "effects/kit/aim.h"
#include "effects/kit/axial.h"
#include "effects/kit/kit.h"
#include "effects/kit/over_floor.h"

// Fires a flat beam from the attacker at the first target, in two colourings. An entry point
// passes a FlatBeam, which picks the models and the tint of the sparks, to start; its timeline
// runs gather, shoot, sparks, bubbles and the hit in turn. The target's hit point is read once and
// used throughout, while the attacker's is read again as the ball and beam are drawn.
constexpr int BEAM_SOUND = 577, SPARK_SOUND = 466;
enum { BUBBLE, SPARK, BEAM, OTHER_BEAM, BALL, OTHER_BALL };
EffectFiles flat_beam_files("weapon/beam1",
                            {sprites("AWA_1.TIM", "AWA_1.SPT"), sprites("HIT_1.TIM", "HIT_1.SPT"),
                             glow_model("BEAM1.rsd"), glow_model("BEAM2.rsd"), glow_model("ENERGY1.rsd", 50),
                             glow_model("ENERGY2.rsd", 50)},
                            {{BEAM_SOUND}, {SPARK_SOUND}});

namespace {

EffectFiles& files = flat_beam_files;

struct FlatBeam {
    int beam, ball;  // entries
    Rgb spark_tint;
};
constexpr FlatBeam PALE = {BEAM, BALL, FULL_TINT}, YELLOW = {OTHER_BEAM, OTHER_BALL, {128, 112, 32}};

constexpr int BEAM_LENGTH = 1525, THICKNESS = 1638;

void gather(int entry, int attacker) {
    eff_show(17, [=](Frame frame) {
        constexpr Ramp FADE = {{0, 4096}, {6, 0}, {10, 0}, {16, 4096}};
        // The ball shrinks quickly at first, then more slowly, and keeps its size from frame 6,
        // when it is also fully seen. Frame is a class, so std::min has to be told to compare
        // ints.
        const int scale = damped(24576, -4915, PSX_ONE * 8 / 9)(std::min<int>(frame, 6));
        eff_draw_model({files.model(entry), Fade{FADE(frame)}},
                       eff_over_floor(eff_point_matrix(eff_hit_point(attacker), scale, -scale / 8), 520));
    });
}

// The model lies flat along -x. It follows the attacker, but not the target.
void shoot(int entry, int attacker, Xyz heart) {
    eff_show(11, [=](Frame frame) {
        const Aim aim = {eff_hit_point(attacker), heart};
        // The beam shoots out in thirds: nothing at frame 0, a third at 1, two thirds at 2, its
        // full length from 3 on. scale_for stretches a model of BEAM_LENGTH over the distance.
        const int length = aim.scale_for(BEAM_LENGTH) * std::min<int>(frame, 3) / 3;
        eff_draw_model({files.model(entry), Fade{fading_out(4, 6)(frame)}},
                       {.angles = {1024, 0, -1024},
                        .scale = {length, THICKNESS, THICKNESS},
                        .order = Order::Zyx,
                        .in = eff_axial_space(aim.from, aim.to - aim.from)});
    });
}

Bubble bubble(Xyz heart, int reach) {
    // Place and drift share the angle, so a bubble moves away from the target as it rises. The
    // factor 1638 / PSX_ONE is 0.4, so a size of 2048 becomes 819.
    const int angle = rand_angle();
    return {files.sprite(BUBBLE), heart + eff_on_ring(angle, rand_from(reach / 2, 100), rand_from(30, 180)),
            eff_on_ring(angle, rand_from(50, 180), -rand_from(20, 60)), rand_from(2048, 2560) * 1638 / PSX_ONE};
}

void start(const FlatBeam& look, const Cast& cast) {
    const int row = cast.first_target();
    // Without a target there is no point to aim at, and nothing is played.
    if (row == NO_ACTOR) return;
    const Xyz heart = eff_hit_point(row);
    eff_timeline(41, [=, reach = eff_size(row) + 256, bubbles = Swarm<Bubble>()](Frame frame) {
        if (frame.at(1)) gather(look.ball, cast.attacker);
        if (frame.at(6)) shoot(look.beam, cast.attacker, heart);
        if (frame.at(7)) eff_sound_play_on(1, BEAM_SOUND, eff_sound_pan_at(eff_hit_point(cast.attacker)));
        if (frame.at(16)) {
            for (int n = 0; n < 3; n++)
                eff_task_add(eff_late_spark(files.sprite(SPARK), heart + rand_in_box(400), 9280, look.spark_tint));
            for (int channel : {2, 3}) eff_sound_play_on(channel, SPARK_SOUND, eff_sound_pan_at(heart));
        }
        // The window is part of the loop's condition, so it is ten bubbles in each frame of it and
        // none outside.
        for (int n = 0; n < 10 && frame.during(18, 21); n++) bubbles.add(bubble(heart, reach));
        if (frame.at(26)) eff_hit_post(row);
    });
}

}  // namespace

void eff_enemy153_start(const Cast& cast) { start(PALE, cast); }
void eff_enemy156_start(const Cast& cast) { start(YELLOW, cast); }
