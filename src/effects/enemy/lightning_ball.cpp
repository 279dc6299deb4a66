// Light gathers inside shrinking rings, and a ball of lightning shoots to each target at the head of a stretching beam.
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/kit/kit.h"

constexpr int ARC_COUNT = 4, BEAM_COUNT = 7;
enum { RING, ARCS, BEAMS = ARCS + ARC_COUNT, BALL = BEAMS + BEAM_COUNT, GLOW = BALL + 3, BURST };
EffectFiles lightning_ball_files("SPECIAL/HO_DEN",
                                 {glow_model("ELEC1.RSD"), glow_model("HOUDEN1.RSD"), glow_model("HOUDEN2.RSD"),
                                  glow_model("HOUDEN3.RSD"), glow_model("HOUDEN4.RSD"), glow_model("E3.RSD"),
                                  glow_model("E4.RSD"), glow_model("E5.RSD"), glow_model("E6.RSD"),
                                  glow_model("E7.RSD"), glow_model("E8.RSD"), glow_model("E9.RSD"),
                                  glow_model("TAMA1.RSD"), glow_model("TAMA2.RSD"), glow_model("MOTO.RSD", 50),
                                  sprites("HO_DEN02.TIM", "HIKARI1.SPT"), sprites("HO_DEN03.TIM", "BAKU1.SPT")});

namespace {

EffectFiles& files = lightning_ball_files;

constexpr int FLIGHT = 10, SHOT_FRAMES = 16, BEAM_LENGTH = 2667;
constexpr Ramp SHOT_LEVEL = {{9, 8}, {SHOT_FRAMES, 1}};

Puff glow(Xyz at) {
    return {.look = files.sprite(GLOW),
            .at = at,
            .life = 36,
            .playing = looping(2),
            .scale = growing(8192, 200),
            .brightness = dimming(28, 8)};
}

Prop shrinking_ring(Xyz at, int scale, int spin) {
    return {.look = files.model(RING),
            .at = at,
            .life = 20,
            .scale = {{0, scale}, {20, 0}},
            .brightness = growing(0, 6),
            .spin = {64, spin, 0}};
}

Prop arc(const Aim& aim) {
    return {.look = files.model(ARCS + rand_below(ARC_COUNT)),
            .life = 4,
            .scale = 12288,
            .brightness = dimming(0, 4),
            .angles = TIPPED_FORWARD.with_y(rand_angle()),
            .order = Order::Xyz,
            .in = eff_line_of_fire(aim)};
}

void shoot(const Aim& aim) {
    eff_show(SHOT_FRAMES, [=](Frame frame) {
        eff_draw_model({files.model(BEAMS + frame % BEAM_COUNT), Brightness{16 * SHOT_LEVEL(frame)}},
                       {.angles = TIPPED_FORWARD,
                        .scale = {8192, aim.scale_for(BEAM_LENGTH) * frame / FLIGHT, 8192},
                        .in = eff_line_of_fire(aim)});
    });
    const GlaringBall ball = {{files.model(BALL), files.model(BALL + 1), files.model(BALL + 2)}, files.sprite(GLOW)};
    eff_task_add(BallOnLine{ball, aim, FLIGHT, SHOT_FRAMES, SHOT_LEVEL});
}

void discharge(int attacker, int row) {
    const Aim aim = {eff_special_point(attacker, SPECIAL_MUZZLE), eff_hit_point(row)};
    eff_stage_fade(4096, 20, {});
    eff_sound_play(456, btl_actor_pan(attacker));
    eff_timeline(45, [=, bursts = Swarm<Puff>()](Frame frame) {
        if (frame.at(0)) eff_task_add(glow(aim.from));
        if (frame.during(0, 8, 4)) {
            eff_task_add(shrinking_ring(aim.from, 8192, 128));
            eff_task_add(shrinking_ring(aim.from, 6144, -128));
        }
        if (frame.during(20, 27)) eff_task_add(arc(aim));
        if (frame.at(20)) shoot(aim);
        for (int n = 0; n < 2 && frame.during(28, 42); n++)
            bursts.add({.look = files.sprite(BURST), .at = aim.to + rand_in_box(600), .scale = 8192});
        if (frame.at(35)) {
            eff_hit_post(row);
            eff_sound_play(250, btl_actor_pan(row));
        }
        if (frame.at(44)) eff_stage_fade(0, 10);
    });
}

}  // namespace

void eff_enemy43_start(const Cast& cast) {
    eff_fan_out(cast.targets, 4, [=](int row) { discharge(cast.attacker, row); });
}
