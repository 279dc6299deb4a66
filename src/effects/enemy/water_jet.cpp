// A stream of water shoots to each target, splashes round it in a circle, and rises at its feet as a whirling column.
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"

enum { COLUMN, LAUNCH, DROPLET, SPRAY, SPLASH, RING_SPLASH, FLECK, BEAD };
EffectFiles water_jet_files("SPECIAL/MIZUFUKI",
                            {glow_model("COLUMN.RSD"), sprites("DOKU03.TIM", "HASSYA.SPT"),
                             sprites("DOKU00.TIM", "DOKU1.SPT"), sprites("DOKU01.TIM", "DOKU2.SPT"),
                             sprites("DOKU02.TIM", "BAKU1.SPT"), sheet_sprites(3, "JO_C05.SPT"),
                             sprites("DOKU00.TIM", "SNOW2.SPT"), sprites("DOKU00.TIM", "TAMA.SPT")});

namespace {

EffectFiles& files = water_jet_files;

constexpr int SPEED = 1000, LONGEST_FLIGHT = 20, BATCH = 8, SPLASH_SCALE = 12288;

// Droplets fill the length of a step, and are the smaller the later they come. They end at the target's depth.
void squirt(const Swarm<Puff>& water, const Aim& aim, int row, int batch) {
    const Xyz velocity = aim.velocity(SPEED);
    const int steps = velocity.z ? (aim.to.z - aim.from.z) / velocity.z : 1;
    const bool arrives = steps < LONGEST_FLIGHT;
    for (int n = 0; n < BATCH; n++) {
        water.add({.look = files.sprite(DROPLET),
                   .at = aim.from + velocity.scaled(BATCH - 1 - n, BATCH),
                   .velocity = velocity,
                   .life = arrives ? steps + 1 : LONGEST_FLIGHT,
                   .playing = still(0),
                   .scale = PSX_ONE + 200 * (40 - n - BATCH * batch)});
    }
    if (!arrives) return;
    eff_after(steps, [=] {
        water.add({.look = files.sprite(SPLASH), .at = eff_hit_point(row) + rand_in_box(400), .scale = SPLASH_SCALE});
    });
}

struct Swirl {
    Xyz foot;
    int entry = rand_below(2) ? BEAD : FLECK, angle = rand_angle();

    bool run(int frame) const {
        eff_draw_sprite({files.sprite(entry)},
                        eff_point_matrix(foot + eff_on_ring(angle + 256 * frame, 100 * frame, -200 * frame)));
        return frame + 1 < 16;
    }
};

Puff bead(Xyz foot) {
    return {.look = files.sprite(BEAD),
            .at = foot,
            .velocity = rand_on_ring(120, -rand_from(100, 100)),
            .gravity = {0, 10, 0},
            .life = 20,
            .playing = still(0),
            .scale = 2048,
            .brightness = dimming(12, 8)};
}

void raise_column(const Swarm<Puff>& water, Xyz foot) {
    eff_task_add(Prop{.look = files.model(COLUMN),
                      .at = foot.with_y(400),
                      .life = 45,
                      .scale = 20480,
                      .brightness = {{0, 0}, {16, FULL_TINT}, {30, FULL_TINT}, {46, 0}},
                      .spin = {0, 64, 0}});
    eff_show(37, [=, swirls = Swarm<Swirl>()](Frame frame) {
        for (int side : {0, HALF_TURN}) {
            water.add({.look = files.sprite(SPRAY),
                       .at = foot,
                       .velocity = eff_on_ring(192 * frame + side, 70, -180),
                       .scale = 8192});
            water.add(bead(foot));
        }
        swirls.add({foot});
    });
}

void drench(int attacker, int row) {
    const Aim aim = {eff_special_point(attacker, SPECIAL_MOUTH), eff_hit_point(row)};
    eff_sound_play(235, btl_actor_pan(attacker));
    eff_timeline(70, [=, water = Swarm<Puff>()](Frame frame) {
        if (frame.at(0)) water.add({.look = files.sprite(LAUNCH), .at = aim.from, .scale = 8192});
        if (frame < 5) squirt(water, aim, row, frame);
        if (frame.during(10, 17)) {
            const Xyz on_circle = eff_turned({0, -600, 0}, {0, 0, 512 * (frame - 10)});
            water.add({.look = files.sprite(RING_SPLASH), .at = eff_hit_point(row) + on_circle, .scale = SPLASH_SCALE});
        }
        if (frame.at(15)) {
            raise_column(water, eff_hit_point(row).on_floor());
            eff_sound_play(446, btl_actor_pan(row));
        }
        if (frame.at(55)) eff_hit_post(row);
        if (frame.at(69)) eff_stage_fade(0, 10);
    });
}

}  // namespace

// It is a target's timeline that brings the stage back.
void eff_enemy74_start(const Cast& cast) {
    eff_fan_out(cast.targets, 4, [=](int row) { drench(cast.attacker, row); });
    if (cast.first_target() != NO_ACTOR) eff_stage_fade(3072, 10, {});
}
