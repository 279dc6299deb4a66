// The view turns red while sights close on one target after the other. Then six rays come down among thinner ones.
#include "effects/kit/axial.h"
#include "effects/kit/kit.h"
#include "effects/limits/lock_on/sights.h"

enum { CORNER, RAY, OUTER_BLAST, RING, LOCK_MARK, ROCK, INNER_BLAST, CORE, SHOCK_WAVE };
EffectFiles lock_on_files("LIMIT/LB11", {solid_model("SITE.RSD", 100).two_sided(), glow_model("LBXI.RSD", 100),
                                         glow_model("IMPULSE1.RSD", 100), glow_model("IMPULSE2.RSD", 100),
                                         sprites("LB1100.TIM", "LOCK_ON.SPT"), sprites("LB1100.TIM", "ROCKS.SPT"),
                                         glow_model("LB11.RSD", 100), glow_model("CSBOMBER.RSD", 100),
                                         glow_model("NEKKOU.RSD", 100)});

namespace {

EffectFiles& files = lock_on_files;

struct RayKind {
    int width, frames, push, wave_scale;
};
constexpr RayKind THIN_RAY = {512, 10, 300, 2048}, THICK_RAY = {2048, 15, 1000, 8192};

void send_ray(const RayKind& kind, Xyz at, int tilt) {
    eff_show(kind.frames, [=](Frame frame) {
        const int width = Ramp{{kind.frames - 5, kind.width}, {kind.frames, 0}}(frame);
        eff_draw_model({files.model(RAY)},
                       {.scale = {width, 2048, width},
                        .in = eff_axial_space(at, eff_turned({0, PSX_ONE, 0}, {tilt, 0, 0}), kind.push)});
    });
}

Prop shock_wave(const RayKind& kind, Xyz at) {
    return {.look = files.model(SHOCK_WAVE),
            .at = at,
            .life = 10,
            .scale = {{0, kind.wave_scale / 8}, {10, kind.wave_scale}},
            .brightness = dimming(0, 10)};
}

Puff rock(Xyz at) {
    return {.look = files.sprite(ROCK),
            .at = at,
            .velocity = eff_turned({rand_from(500, 300), 0, 0}, {0, rand_angle(), -rand_from(512, 512)}),
            .gravity = {0, 60, 0},
            .drag = 256,
            .life = 15,
            .playing = still(0),
            .brightness = dimming(10, 5),
            .spin = {rand_below(64), rand_below(64), 0},
            .facing = Facing::Free};
}

void explode(Xyz at) {
    for (auto [part, scale] : {std::pair(CORE, 4096), {INNER_BLAST, 4096}, {OUTER_BLAST, 8192}})
        eff_task_add(Prop{.look = files.model(part),
                          .at = at,
                          .life = 20,
                          .scale = {{0, 0}, {20, scale}},
                          .fade = fading_out(5, 15)});
    eff_task_add(shock_wave(THICK_RAY, at));
    const Swarm<Puff> rocks;
    for (int n = 0; n < 15; n++) rocks.add(rock(at));
    // The last two rings start late in their lives, so that all go out together.
    eff_show(13, [=](Frame frame) {
        const int age = std::max(frame - 10, 0);
        eff_task_add(Prop{.look = files.model(RING),
                          .at = at.with_y(-100 * frame),
                          .life = 3 - age,
                          .scale = 1024 + frame * 3072 / 13,
                          .fade = growing(age * PSX_ONE / 3, PSX_ONE / 3)});
    });
}

Xyz somewhere_near(Xyz centre) { return centre + rand_in_box({3000, 0, 3000}); }

// There is a ray for each of the enemies' rows, taken or not. A member of the party gets that of the same place.
void rain_rays(RowMask targets, Xyz centre, int tilt) {
    eff_fan_out(ENEMY_SIDE, 5, [=](int row) {
        const Cast struck = {RowMask(targets & (row_bit(row) | (row_bit(row - FIRST_ENEMY_ROW) & PARTY_SIDE)))};
        const Xyz at = struck.targets ? eff_hit_point(struck.first_target()).on_floor() : somewhere_near(centre);
        send_ray(THICK_RAY, at, tilt);
        eff_after(1, [=] {
            explode(at);
            eff_hit_all(struck.targets);
        });
    });
    eff_show(33, [=](Frame frame) {
        if (frame % 3 != 0) return;
        const Xyz at = somewhere_near(centre);
        send_ray(THIN_RAY, at, tilt);
        eff_task_add(shock_wave(THIN_RAY, at));
    });
}

}  // namespace

void eff_limit11_start(const Cast& cast) {
    const Xyz centre = eff_targets_centre(cast.targets);
    const int tilt = eff_facing(cast.attacker) >= 1024 ? 256 : -256;
    eff_timeline(91, [=](Frame frame) {
        if (frame.at(18)) {
            eff_close_sights({files.model(CORNER), files.sprite(LOCK_MARK)}, cast.targets);
            eff_sound_play(582);
        }
        if (frame.at(90)) rain_rays(cast.targets, centre, tilt);
    });
}
