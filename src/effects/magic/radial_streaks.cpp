// Lights shoot out along the ground from under a target, in a ring, and curve upwards as they slow down and fade.
#include "effects/kit/kit.h"

enum { STREAK };
EffectFiles steadying_streaks_files("MAGIC/STEADY", {sprites("STREAK.TIM", "STREAK.SPT")});
EffectFiles mending_streaks_files("MAGIC/REZIST", {sprites("STREAK.TIM", "STREAK.SPT")});
EffectFiles healing_breeze_files("BLUE/BREEZE", {sprites("STREAK.TIM", "STREAK.SPT")});

namespace {

struct Streaks {
    EffectFiles& files;
    int sound;
    int texels;
    int least_scale, scales;
    int least_speed, speeds;
    int drag, lift;  // in 4096ths: of its speed, and of what it lacks of flying straight up
};
const Streaks STEADYING = {.files = steadying_streaks_files,
                           .sound = 139,
                           .texels = 96,
                           .least_scale = 2048,
                           .scales = 2048,
                           .least_speed = 100,
                           .speeds = 400,
                           .drag = 512,
                           .lift = 1024};
const Streaks MENDING = {.files = mending_streaks_files,
                         .sound = 128,
                         .texels = 256,
                         .least_scale = 256,
                         .scales = 768,
                         .least_speed = 100,
                         .speeds = 400,
                         .drag = 768,
                         .lift = 768};
const Streaks BREEZE = {.files = healing_breeze_files,
                        .sound = 129,
                        .texels = 128,
                        .least_scale = 1024,
                        .scales = 3072,
                        .least_speed = 200,
                        .speeds = 600,
                        .drag = 512,
                        .lift = 512};

struct Streak {
    const Streaks* kind;
    Xyz at, angles;
    int scale = rand_from(kind->least_scale, kind->scales), roll = rand_about(50);
    int speed = 16 * rand_from(kind->least_speed, kind->speeds);  // in 16ths

    bool run(int age) {
        const int side = kind->texels;
        eff_draw_sprite_quad(
            {kind->files.texture(STREAK), {-side / 2, -side / 2, 0, 0, side - 1, side - 1}, dimming(13, 4)(age)},
            eff_point_matrix(at, scale));
        at += eff_turned({speed, 0, 0}, angles) >> 4;
        speed = eff_mix(speed, 0, kind->drag);
        angles = {angles.x + roll, angles.y, eff_mix(angles.z, -1024, kind->lift)};
        return age < 16;
    }
};

void spout(const Streaks& kind, const Cast& cast, int under, RowMask hit) {
    const Xyz ground = eff_hit_point(under).on_floor();
    const int count = eff_mask_count(cast.targets) == 1 ? 6 : 3;
    eff_timeline(11, [=, &kind, streaks = Swarm<Streak>()](Frame frame) {
        if (frame.at(10)) return eff_hit_all(hit);
        for (int n = 0, first = rand_angle(); n < count; n++)
            streaks.add({&kind, ground, {0, first + n * PSX_TURN / count, 0}});
    });
}

void spout_under_each(const Streaks& kind, const Cast& cast) {
    const bool in_turn = eff_mask_count(cast.targets) > 3;
    eff_fan_out(cast.targets, in_turn ? 10 : 0, [=, &kind](int row) {
        spout(kind, cast, row, row_bit(row));
        if (in_turn) eff_sound_play(kind.sound, eff_hit_point(row).on_floor());
    });
    if (!in_turn) eff_sound_play(kind.sound, eff_sound_pan_targets(cast.targets));
}

int middle_target(const Cast& cast) {
    int before = (eff_mask_count(cast.targets) - 1) / 2;
    for (int row : RowsOf{cast.targets})
        if (before-- == 0) return row;
    return cast.attacker;
}

}  // namespace

void eff_magic05_start(const Cast& cast) { spout_under_each(STEADYING, cast); }
void eff_magic06_start(const Cast& cast) { spout_under_each(MENDING, cast); }

void eff_eskill03_start(const Cast& cast) {
    spout(BREEZE, cast, row_in(cast.targets, cast.attacker) ? cast.attacker : middle_target(cast), cast.targets);
    eff_sound_play(BREEZE.sound, eff_sound_pan_targets(cast.targets));
}
