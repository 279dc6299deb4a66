// For each target a ball and a wave shoot from the attacker's weapon, and a dome of light rises where they arrive.
#include "effects/enemy/shared/dome.h"
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/kit/kit.h"

enum { WAVE, WAVE_2, BALL, BALL_2, TAIL, RING, DOME, LIGHT, FLARE, SPARK, DEBRIS, SOLID_DEBRIS, EXPLOSION };

EffectFiles dome_volley_files("SPECIAL/HADO",
                              {glow_model("HADO.RSD"), glow_model("HADO1.RSD"), glow_model("TAMA1.RSD"),
                               glow_model("TAMA2.RSD"), glow_model("MOTO.RSD"), glow_model("WA.RSD"),
                               glow_model("SINDOM1.RSD"), glow_model("HIKARI.RSD"), sprites("ENERGY00.TIM", "KOU.SPT"),
                               sheet_sprites(3, "JO_A.SPT"), sprites("ENERGY00.TIM", "HAHEN1.SPT"),
                               solid_sprites("ENERGY00.TIM", "HAHEN1.SPT"), sprites("ENERGY02.TIM", "BAKU1.SPT")});
EffectFiles lasting_volley_files("SPECIAL/ENERGY",
                                 {glow_model("HADO.RSD"), glow_model("HADO1.RSD"), glow_model("TAMA1.RSD"),
                                  glow_model("TAMA2.RSD"), glow_model("MOTO.RSD", 50), glow_model("WA.RSD"),
                                  glow_model("SINDOM1.RSD", 50), glow_model("HIKARI.RSD"),
                                  sprites("ENERGY00.TIM", "KOU.SPT"), sheet_sprites(1, "JO_A.SPT"),
                                  sprites("ENERGY00.TIM", "HAHEN1.SPT")});

namespace {

struct Volley {
    EffectFiles& files;
    DomeKind dome;
    Ramp wave_fade, ball_level;
    int fresh_debris, explosion;  // entries
    int dome_sound;
};

const Volley FADING = {
    dome_volley_files, DomeKind::Twin, {{7, 2048}, {9, 3072}}, {{3, 8}, {10, 1}}, SOLID_DEBRIS, EXPLOSION, 374};
const Volley LASTING = {lasting_volley_files, DomeKind::Lasting, 2048, 8, DEBRIS, DEBRIS, 356};

constexpr int FLIGHT = 6, SHOT_FRAMES = 10, WAVE_LENGTH = 2667;

void shoot(const Volley& volley, const Aim& aim) {
    EffectFiles& files = volley.files;
    eff_task_add(Puff{.look = files.sprite(FLARE),
                      .at = aim.from,
                      .life = SHOT_FRAMES,
                      .playing = looping(2),
                      .scale = growing(12288, -600),
                      .brightness = dimming(6, 4)});
    for (int entry : {WAVE, WAVE_2}) {
        eff_task_add(Prop{.look = files.model(entry),
                          .life = SHOT_FRAMES,
                          .scale = growing(8192, -512),
                          .scale_y = growing(0, aim.scale_for(WAVE_LENGTH) / FLIGHT),
                          .fade = volley.wave_fade,
                          .angles = TIPPED_FORWARD,
                          .in = eff_line_of_fire(aim)});
    }
    const GlaringBall ball = {{files.model(BALL), files.model(BALL_2), files.model(TAIL)}, files.sprite(FLARE)};
    eff_task_add(BallOnLine{ball, aim, FLIGHT, SHOT_FRAMES, volley.ball_level});
}

DomeBlast dome_of(const Volley& volley) {
    EffectFiles& files = volley.files;
    return {volley.dome,         files.model(DOME),   files.model(LIGHT),
            files.model(RING),   files.sprite(SPARK), files.sprite(volley.fresh_debris),
            files.sprite(DEBRIS)};
}

void fire_at(const Volley& volley, int attacker, int row) {
    const Aim aim = {eff_special_point(attacker, SPECIAL_WEAPON_A), eff_hit_point(row)};
    eff_stage_tint({}, 3072, 10, 44);
    eff_sound_play(250, btl_actor_pan(attacker));
    shoot(volley, aim);
    eff_timeline(36, [=, &volley, explosions = Swarm<Puff>()](Frame frame) {
        for (int n = 0; n < 2 && frame.during(7, 13); n++)
            explosions.add(
                {.look = volley.files.sprite(volley.explosion), .at = aim.to + rand_in_box(600), .scale = 8192});
        if (frame.at(10)) {
            eff_dome_blast(dome_of(volley), aim.to);
            eff_sound_play(volley.dome_sound, btl_actor_pan(row));
        }
        if (frame.at(35)) eff_hit_post(row);
    });
}

void start(const Volley& volley, const Cast& cast) {
    eff_fan_out(cast.targets, 4, [=, &volley](int row) { fire_at(volley, cast.attacker, row); });
}

}  // namespace

void eff_enemy42_start(const Cast& cast) { start(FADING, cast); }
void eff_enemy101_start(const Cast& cast) { start(LASTING, cast); }
