// The stage goes dark, energy gathers at the attacker, and a ball flies through the targets in cones of light. It tears
// up the floor under it, while the view is washed in its colour.
#include "effects/common/hit_marks.h"
#include "effects/enemy/shared/lights.h"
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/kit/kit.h"
#include "effects/kit/moving_models.h"

// Plays one energy ball effect in four variants. The entry points at the end pass a constant
// EnergyBall to start, which runs a single timeline: it charges at the attacker, shoots at frame
// 20, sets off explosions on the targets from frame 37 and hits them at 40. One Aim carries the
// line of the shot through charging and shooting: its end is the targets' centroid, its start is
// found when charging begins. The enumerators index the file lists, so both must keep the same
// order.
enum { WAVE, WAVE_2, BALL, BALL_2, TAIL, CONE, SHOCK, ROCKS, GLOW = ROCKS + 4, DEBRIS, EXPLOSION };
enum { GLARE = EXPLOSION + 1, CORE, CORE_2, SPARKLE };

// The place in the list is the number an enumerator stands for: GLOW is ROCKS + 4 = 11, the
// twelfth entry, KOU.SPT. This is the one list of the four with entries 14 to 17, from GLARE to
// SPARKLE.
EffectFiles great_ball_files("SPECIAL/TYOKYU",
                             {glow_model("HADO.RSD").two_sided(), glow_model("HADO1.RSD").two_sided(),
                              glow_model("TAMA1.RSD").two_sided(), glow_model("TAMA2.RSD").two_sided(),
                              glow_model("MOTO.RSD", 50).two_sided(), glow_model("SOTO.RSD").two_sided(),
                              glow_model("SENKOU1.RSD").two_sided(), glow_model("IWA1.RSD"), glow_model("IWA2.RSD"),
                              glow_model("IWA3.RSD"), glow_model("IWA4.RSD"), sprites("ENERGY00.TIM", "KOU.SPT"),
                              sprites("ENERGY00.TIM", "HAHEN1.SPT"), sprites("ENERGY03.TIM", "BAKU1.SPT"),
                              glow_model("HIKARI.RSD").two_sided(), glow_model("UCHI1.RSD"), glow_model("UCHI2.RSD"),
                              sprites("ENERGY00.TIM", "KYU.SPT")});
// SOTO.RSD is listed twice, at 1 and at 5, so that WAVE_2 and CONE both find a model at their
// number. Dropping one would shift the entries after it.
EffectFiles orange_ball_files("SPECIAL/HADOHO",
                              {glow_model("HADO.RSD"), glow_model("SOTO.RSD"), glow_model("TAMA1.RSD"),
                               glow_model("TAMA2.RSD"), glow_model("MOTO.RSD"), glow_model("SOTO.RSD"),
                               glow_model("SENKOU1.RSD"), glow_model("ISI1.RSD"), glow_model("ISI2.RSD"),
                               glow_model("ISI3.RSD"), glow_model("ISI4.RSD"), sprites("ENERGY00.TIM", "KOU.SPT"),
                               sprites("ENERGY00.TIM", "HAHEN1.SPT"), sprites("ENERGY02.TIM", "BAKU1.SPT")});
EffectFiles red_ball_files("SPECIAL/SYAKU",
                           {glow_model("HADO.RSD"), glow_model("HADO1.RSD"), glow_model("TAMA1.RSD"),
                            glow_model("TAMA2.RSD"), glow_model("MOTO.RSD", 50), glow_model("SOTO.RSD"),
                            glow_model("SENKOU1.RSD"), glow_model("ISI1.RSD"), glow_model("ISI2.RSD"),
                            glow_model("ISI3.RSD"), glow_model("ISI4.RSD"), sprites("SHAKU00.TIM", "KOU.SPT"),
                            sprites("SHAKU00.TIM", "HAHEN1.SPT"), sprites("BAKU1.TIM", "BAKU1.SPT")});
EffectFiles cold_ball_files("SPECIAL/RE_DO",
                            {glow_model("hado.rsd"), glow_model("hado1.rsd"), glow_model("tama1.rsd"),
                             glow_model("tama2.rsd"), glow_model("moto.rsd"), glow_model("soto.rsd"),
                             glow_model("senkou1.rsd"), solid_model("isi1.rsd"), solid_model("isi2.rsd"),
                             solid_model("isi3.rsd"), solid_model("isi4.rsd"), sprites("energy00.tim", "kou.spt"),
                             sprites("energy00.tim", "hahen1.spt"), sprites("energy02.tim", "baku1.spt")});

namespace {

// The defaults hold what the variants share, and a constant names just its differences. Its
// designated initialisers have to follow the order of the fields. The frame callbacks keep a
// reference to the ball and run on after start has returned, so a ball must live as long as the
// program does, as the constants do.
struct EnergyBall {
    EffectFiles& files;
    Rgb wash;
    int rock_scale;
    int source = SPECIAL_MOUTH;
    // In frames of the timeline. charges_at has to come before 20, because the shot uses the
    // starting point that is stored then. runs also sets how long the shudder lasts.
    int charges_at = 0, runs = 70;
    int charge_sound = 372, shot_sound = 374, hit_sound = 250;  // 0: none
    int explosion_scale = 16384, explosion_speed = 80;
    int glow_push = 0;
    bool glows_as_long_as_its_table = false;
    // It needs entries 14 to 17, and Sparkle draws from great_ball_files directly, so it can be
    // set for GREAT alone.
    bool ornate = false;  // with a core, a glare, sparkles, and marks round its path
};

const EnergyBall GREAT = {.files = great_ball_files,
                          .wash = {0, 0, 255},
                          .rock_scale = 2048,
                          .source = SPECIAL_MOUTH_B,
                          .charge_sound = 395,
                          .explosion_scale = 24576,
                          .explosion_speed = 100,
                          .ornate = true};
const EnergyBall ORANGE = {.files = orange_ball_files,
                           .wash = {255, 128, 0},
                           .rock_scale = 5120,
                           .runs = 75,
                           .glows_as_long_as_its_table = true};
const EnergyBall RED = {.files = red_ball_files, .wash = {255, 0, 0}, .rock_scale = 12288};
// Charging starts at 4, which leaves 16 frames before the shot instead of 20. The hit_sound of 0
// makes start skip the sound at the hit.
const EnergyBall COLD = {.files = cold_ball_files,
                         .wash = {0, 0, 255},
                         .rock_scale = 12288,
                         .charges_at = 4,
                         .shot_sound = 356,
                         .hit_sound = 0,
                         .glow_push = -500};

// FLIGHT bounds just the marks round the path: the ball itself gets a velocity but no duration
// here. 20 frames from the shot at frame 20 lead to 40, where start hits the targets, so these
// numbers belong together.
constexpr int SPEED = 600, FLIGHT = 20, PATH_MARK = 68;

void glow(const EnergyBall& ball, const Aim& aim) {
    const SpriteLook look = ball.files.sprite(GLOW);
    eff_show(ball.glows_as_long_as_its_table ? look.frames() : 40, [=, &ball](Frame frame) {
        // Half a sine over the usual 40 frames, as 51 * 40 = 2040 is nearly half a turn of 4096.
        // The scale swells from 4096 to 4096 + 128 * 128 = 20480 and sinks back.
        const int scale = PSX_ONE + 128 * eff_sin(51 * frame, 128);
        eff_draw_sprite({look, frame % 2}, eff_point_matrix(aim.from, scale, ball.glow_push));
        if (!ball.ornate) return;
        for (const auto& [entry, spin] : {std::pair(CORE, 256), {CORE_2, -256}}) {
            eff_draw_model({ball.files.model(entry), Fade{128}},
                           {.angles = {0, 0, spin * frame}, .scale = scale, .in = eff_line_of_fire(aim)});
        }
    });
}

// It starts on a ring in front of the attacker, and closes in.
struct Sparkle {
    Space line;
    // Turning about z keeps z at 2000 and spreads x and y over a circle of radius 2000. The
    // default is evaluated anew for every sparkle, which gives each its own angle.
    Xyz at = eff_turned({2000, 0, 2000}, {0, 0, rand_angle()});

    bool run(int frame) {
        eff_draw_sprite({great_ball_files.sprite(SPARKLE), frame % 2},
                        {.at = at, .scale = 8192, .facing = Facing::Eye, .in = line});
        // The distance from the axis shrinks by a quarter a frame while z falls evenly. At the
        // tenth and last drawing z is 2000 - 9 * 200 = 200 and the radius is about 150.
        at -= Xyz(at.x / 4, at.y / 4, 200);
        return frame + 1 < 10;
    }
};

void charge(const EnergyBall& ball, const Aim& aim) {
    eff_task_add(Prop{.look = ball.files.model(SHOCK),
                      .life = 20,
                      .scale = growing(0, 1500),
                      .fade = growing(0, 256),
                      .angles = TIPPED_FORWARD,
                      .in = eff_line_of_fire(aim)});
    glow(ball, aim);
    if (!ball.ornate) return;
    eff_growing_flash(ball.files.model(GLARE), aim.from, {.life = 20, .scale = 4096, .scale_step = 800});
    eff_show(16, [=, sparkles = Swarm<Sparkle>()](Frame) {
        for (int n = 0; n < 4; n++) sparkles.add({eff_line_of_fire(aim)});
    });
}

Prop wave(ModelLook model, const Aim& aim) {
    // It narrows while it stretches along its own y. The fade holds its first key, 2048 or half,
    // up to frame 13 and then climbs towards 3840, where 4096 would be unseen.
    return {.look = model,
            .life = 20,
            .scale = growing(16384, -300),
            .scale_y = growing(0, 900),
            .fade = {{13, 2048}, {20, 3840}},
            .angles = TIPPED_FORWARD,
            .in = eff_line_of_fire(aim)};
}

// It is left unseen for three frames, until the ball is out of it.
Prop cone(const EnergyBall& ball, Xyz at, Xyz direction) {
    // The neighbouring keys 2 and 3 make it appear at once instead of fading in. From there it
    // loses (4000 - 600) / 17 = 200 a frame. The ball is some 1800 further on when it shows.
    return {.look = ball.files.model(CONE),
            .life = 20,
            .scale = growing(16384, -400),
            .fade = {{2, 4096}, {3, 600}, {20, 4000}},
            .angles = TIPPED_FORWARD,
            .in = eff_line_of_fire(at, direction)};
}

Prop rising_rock(const EnergyBall& ball, Xyz at) {
    return {.look = ball.files.model(ROCKS + rand_below(4)),
            .at = at,
            .velocity = {0, -200, 0},
            .life = 20,
            .scale = ball.rock_scale,
            .brightness = growing(FULL_TINT, -6),
            .spin = {0, 0, 256}};
}

void shoot(const EnergyBall& ball, const Aim& aim) {
    EffectFiles& files = ball.files;
    const Xyz velocity = aim.velocity(SPEED);
    for (int entry : {WAVE, WAVE_2}) eff_task_add(wave(files.model(entry), aim));
    // The task moves the ball and calls back with positions: trail leaves a cone there, dust a
    // rock. The cone gets the velocity by value, as its direction, since shoot has long returned
    // by then.
    eff_model_trail_task({.models = {files.model(BALL), files.model(BALL_2), files.model(TAIL)},
                          .glare = files.sprite(GLOW),
                          .debris = files.sprite(DEBRIS),
                          .at = aim.from,
                          .velocity = velocity,
                          .orientation = eff_matrix_from_direction(aim.to - aim.from),
                          .trail = [=, &ball](Xyz at) { eff_task_add(cone(ball, at, velocity)); },
                          .dust = [&ball](Xyz at) { eff_task_add(rising_rock(ball, at)); }});
    // It climbs by 15 a frame to 240 at 16, holds until 35 and falls by 15 a frame again. Begun at
    // frame 20 of the timeline, it is full at about 36, just before the explosions.
    eff_flash(50, ball.wash, {{0, 0}, {16, 240}, {35, 240}, {51, 0}});
    if (!ball.ornate) return;
    eff_show(FLIGHT, [=](Frame frame) {
        // In the space of the line of fire z runs along the path, so this is a random point on a
        // circle of radius 1200 that moves on with the ball: z is 600 in the first frame and 12000
        // in the last.
        const Xyz beside = eff_turned({1200, 0, SPEED * (frame + 1)}, {0, 0, rand_angle()});
        eff_hitmark_at_point(eff_world_point(eff_line_of_fire(aim), beside), PATH_MARK, 0);
    });
}

void explode_at(const EnergyBall& ball, int row) {
    eff_task_add_second(Puff{.look = ball.files.sprite(EXPLOSION),
                             .at = eff_hit_point(row),
                             .velocity = rand_on_ball(ball.explosion_speed),
                             .scale = ball.explosion_scale});
}

void start(const EnergyBall& ball, const Cast& cast) {
    Aim aim = {.to = eff_targets_part_centroid(cast.targets)};
    eff_stage_tint({}, 4096, 16, 54);
    // The closure has to be mutable: it stores aim.from in one frame and reads it in a later one.
    // The captured copy of aim carries it across.
    eff_timeline(ball.runs, [=, &ball](Frame frame) mutable {
        if (frame.at(ball.charges_at)) {
            aim.from = eff_special_point(cast.attacker, ball.source);
            charge(ball, aim);
            eff_sound_play(ball.charge_sound, btl_actor_pan(cast.attacker));
        }
        if (frame.at(20)) {
            shoot(ball, aim);
            eff_sound_play(ball.shot_sound, btl_actor_pan(cast.attacker));
        }
        // It lasts to the end of the timeline: 70 - 21 = 49 frames, or 54 for ORANGE.
        if (frame.at(21)) eff_focus_shudder(16, ball.runs - frame);
        if (frame.during(37, 43))
            for (int row : RowsOf{cast.targets}) explode_at(ball, row);
        if (frame.at(40)) {
            eff_hit_all(cast.targets);
            if (ball.hit_sound) eff_sound_play(ball.hit_sound);
        }
    });
}

}  // namespace

void eff_enemy141_start(const Cast& cast) { start(GREAT, cast); }
void eff_enemy69_start(const Cast& cast) { start(ORANGE, cast); }
void eff_enemy109_start(const Cast& cast) { start(RED, cast); }
void eff_enemy110_start(const Cast& cast) { start(COLD, cast); }
