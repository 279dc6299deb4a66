// Missiles fly to each target at the head of a trail of smoke, and a dome rises where they strike: one after puffs and
// two flares, or two that dip before they light up.
#include "effects/enemy/shared/dome.h"
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

enum { MISSILE, RING, DOME, LIGHT, EXHAUST, TRAIL, FRAGMENTS, RIM, FIRE, LAUNCH_PUFF, FLARE_PUFF };

EffectFiles missile_files("SPECIAL/NAPARM",
                          {glow_model("MISA.RSD"), glow_model("WA.RSD"), glow_model("SINDOM1.RSD"),
                           glow_model("HIKARI.RSD"), sprites("NAPALM02.TIM", "HUNSYA.SPT"),
                           sprites("NAPALM01.TIM", "ENMAKU.SPT"), sprites("NAPALM02.TIM", "HAHEN1.SPT"),
                           sprites("NAPALM02.TIM", "KEMU3.SPT"), glow_model("BAKU11.RSD"),
                           sprites("NAPALM03.TIM", "KEMU11.SPT"), sprites("NAPALM02.TIM", "KEMU2.SPT")});
EffectFiles twin_missiles_files("SPECIAL/RENMISA",
                                {glow_model("MISAIRU.RSD"), glow_model("WA.RSD"), glow_model("SINDOM1.RSD", 50),
                                 glow_model("HIKARI.RSD"), sprites("RENZOK00.TIM", "HUNSYA.SPT"),
                                 sprites("RENZOK00.TIM", "KEMU1.SPT"), sprites("RENZOK00.TIM", "HAHEN1.SPT"),
                                 sheet_sprites(1, "JO_A.SPT")});

namespace {

constexpr int LAUNCH_SOUND = 130, IMPACT_SOUND = 374, IMPACT_FRAME = 20;

void draw_missile(EffectFiles& files, Xyz at, int heading, int scale, ModelLight light) {
    eff_draw_model({files.model(MISSILE), light}, {.angles = {-1024, -1024, 0},
                                                   .scale = scale,
                                                   .order = Order::Xyz,
                                                   .in = inside({.at = at, .angles = {0, heading, 0}})});
}

// It is twice as long in every other frame.
void draw_trail(EffectFiles& files, Xyz from, int heading, int frame) {
    const Xyz step = -eff_on_ring(heading, frame % 2 ? 160 : 80);
    for (int n = 0; n < 12; n++) eff_draw_sprite({files.sprite(TRAIL), n / 2}, eff_point_matrix(from + step * n, 8192));
}

void strike(EffectFiles& files, DomeKind kind, Xyz at, int row) {
    const SpriteLook fragments = files.sprite(FRAGMENTS);
    eff_dome_blast({kind, files.model(DOME), files.model(LIGHT), files.model(RING), files.sprite(RIM), fragments,
                    fragments, kind == DomeKind::Burning ? files.model(FIRE) : ModelLook{}},
                   at);
    eff_sound_play(IMPACT_SOUND, btl_actor_pan(row));
}

// All that is seen of it is its smoke.
void throw_flare(const Swarm<Puff>& smoke, Xyz at, int heading) {
    eff_show(10, [=, velocity = eff_on_ring(heading, 150, -rand_from(50, 50))](Frame) mutable {
        eff_fly(at, velocity, {0, 10, 0});
        smoke.add({.look = missile_files.sprite(FLARE_PUFF), .at = at, .scale = 8192});
    });
}

void launch_straight(const Aim& aim) {
    constexpr int FLIGHT = 10;
    eff_show(FLIGHT, [=](Frame frame) {
        const Xyz at = aim.from + aim.step(FLIGHT) * frame;
        draw_missile(missile_files, at, eff_heading(aim), PSX_ONE, {});
        eff_draw_sprite({missile_files.sprite(EXHAUST), frame % 3}, eff_point_matrix(at, 8192));
        draw_trail(missile_files, at, eff_heading(aim), frame);
    });
}

void fire_one(const Aim& aim, int attacker, int row) {
    eff_sound_play(LAUNCH_SOUND, btl_actor_pan(attacker));
    eff_timeline(55, [=, smoke = Swarm<Puff>()](Frame frame) {
        for (int n = 0; n < 4 && frame < 10; n++) {
            smoke.add({.look = missile_files.sprite(LAUNCH_PUFF),
                       .at = aim.from,
                       .velocity = rand_on_ring(80, -rand_below(80)),
                       .scale = 6144});
        }
        if (frame.at(5))
            for (int aside : {-300, 300}) throw_flare(smoke, aim.from, eff_heading(aim) + aside);
        if (frame.at(10)) launch_straight(aim);
        if (frame.at(IMPACT_FRAME)) strike(missile_files, DomeKind::Burning, aim.to, row);
        if (frame.at(40)) eff_hit_post(row);
    });
}

void launch_dipping(const Aim& aim, Xyz at) {
    constexpr int DIP_FRAMES = 6;
    eff_show(20, [=, heading = eff_heading(aim), velocity = aim.step(15)](Frame frame) mutable {
        const SpriteLook exhaust = twin_missiles_files.sprite(EXHAUST);
        const Xyz tail = at - eff_on_ring(heading, 100);
        draw_missile(twin_missiles_files, at, heading, 2048, Fade{128});
        eff_draw_sprite({exhaust, frame % exhaust.frames()}, eff_point_matrix(tail, 8192));
        if (frame >= DIP_FRAMES) draw_trail(twin_missiles_files, tail, heading, frame);
        const Pen pen({.at = tail});
        for (int n = 0; n < 10; n++) pen.dot({rand_in_box(200), {128, 64, 32}});
        at += frame < DIP_FRAMES ? (velocity >> 2) + Xyz(0, 50 - 5 * frame, 0) : velocity - Xyz(0, 10, 0);
    });
}

void fire_two(const Aim& aim, int attacker, int row) {
    eff_timeline(60, [=](Frame frame) {
        if (frame.at(0, 5)) {
            launch_dipping(aim, aim.from - Xyz(0, 30 * frame, 0));
            eff_sound_play(LAUNCH_SOUND, btl_actor_pan(attacker));
        }
        if (frame.at(IMPACT_FRAME)) strike(twin_missiles_files, DomeKind::Twin, aim.to, row);
        if (frame.at(50)) eff_hit_post(row);
    });
}

void start(void (*fire)(const Aim& aim, int attacker, int row), const Cast& cast) {
    eff_fan_out(cast.targets, 4, [=](int row) {
        fire({eff_special_point(cast.attacker, SPECIAL_MUZZLE), eff_hit_point(row)}, cast.attacker, row);
    });
}

}  // namespace

void eff_enemy107_start(const Cast& cast) { start(fire_one, cast); }
void eff_enemy105_start(const Cast& cast) { start(fire_two, cast); }
