// The stage glows red, air whirls up round the attacker, and a fireball bursts near the victim of each hit.
#include "arena/action.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/kit/over_floor.h"
#include "effects/kit/rocks.h"
#include "effects/limits/shared/air_band.h"
#include "effects/limits/shared/strike_run.h"

enum { SMOKE, SHELL_A, SHELL_B, GLOW, FLASH, CORE, FLAMES, AIR };
EffectFiles fireballs_files("LIMIT2/LB04", {sprites("BOMB_A.TIM", "BOMB_A.SPT"), glow_model("EXP_1.RSD", 100),
                                            glow_model("EXP_2.RSD", 100), glow_model("EXP_3.RSD", 100),
                                            glow_model("FLASH_1.RSD", 100), solid_model("VRM_1.RSD", 100),
                                            glow_model("VRM_2.RSD", 100).two_sided(), packet_picture("AIR_1.TIM")});

namespace {

EffectFiles& files = fireballs_files;
// FLIGHT is tied to bombard(), which sets off the explosion five frames after the throw, on the
// last frame of the flight. Change the two together.
constexpr int MOST_FIREBALLS = 8, FLIGHT = 6;

// The cone is sized to the attacker. An eff_size of 462 gives 750 * 4096 / 750 = 4096: the width
// starts there and gains 455 a frame, and the height reaches 8192 on frame 9.
AirBand air_cone(int attacker) {
    const int size = (eff_size(attacker) + 288) * PSX_ONE / 750;
    return {.mesh = eff_air_band_mesh({{790, -261}, {500, 0}}, 24),
            .texture = files.texture(AIR),
            .at = eff_hit_point(attacker).on_floor(),
            .life = 21,
            .turn = damped(0, -288, 4032),
            .width = growing(size, size / 9),
            .height = {{0, 0}, {9, 2 * size}},
            .brightness = dimming(12, 8)};
}

// Eight puffs one below the other, each smaller than the last, from 8192 down to 4608. The place
// is a copy, so it can be moved down step by step, and the gaps are random too.
void drop_cinders(Xyz from) {
    constexpr TextureCell FIERY_PUFF = {.v = 160, .palette = 0x7800 + 11 * 64};
    for (int n = 0; n < 8; n++) {
        const int scale = 8192 - 512 * n;
        eff_task_add(Puff{.look = strip(shared_sheet(1), FIERY_PUFF),
                          .at = from + rand_in_box({200, 0, 200}),
                          .velocity = {0, rand_from(80 + n, 30), 0},
                          .drag = 256,
                          .scale = scale,
                          .push = -scale / 8});
        from.y += rand_from(150 + 4 * n, 60);
    }
}

void close_flash_on(int attacker) {
    // Fade runs against brightness: 4096 is unseen and 0 is full. So the flash appears over 6
    // frames, holds until 17 and is gone by 27.
    constexpr Ramp FADE = {{0, 4096}, {6, 0}, {17, 0}, {27, 4096}};
    const int size = (eff_size(attacker) + 576) * PSX_ONE / 1000;
    // It begins at eight times its final size and closes in on the attacker within 8 frames.
    const Ramp scale = {{0, 8 * size}, {8, size}};
    eff_show(28, [=, at = eff_hit_point(attacker)](Frame frame) {
        eff_draw_model({files.model(FLASH), Fade{FADE(frame)}},
                       eff_over_floor(eff_point_matrix(at, scale(frame), -576), 800));
    });
}

// It starts at the rim of the flames, and falls in behind them.
void shed_ember(const Space& fireball) {
    const int angle = rand_angle(), behind = rand_below(1000);
    // Both ends are turned into world points now. Kept in the fireball's own space, the ember
    // would be carried along and not left behind.
    const Aim inwards = {eff_world_point(fireball, {eff_sin(angle, 1000), eff_cos(angle, 1000), behind}),
                         eff_world_point(fireball, {0, 0, behind})};
    // It reaches the middle line in three frames and rests there for the last two. The green is
    // drawn anew on each frame, so the dot flickers between red and yellow.
    eff_show(5, [=](Frame frame) {
        Pen(Placement{}).dot({inwards.at(std::min<int>(frame, 3), 3), {255, rand_below(256), 0}});
    });
}

void throw_fireball(Aim aim, int size) {
    eff_show(FLIGHT, [=](Frame frame) {
        const Placement place = {.at = aim.at(frame, FLIGHT), .angles = aim.angles(), .scale = size};
        if (frame % 2 == 0) eff_draw_model({files.model(FLAMES)}, place);  // they flicker
        // The core tumbles inside the fireball's place, and so takes its position and size from
        // there while the flames keep pointing along the flight.
        eff_draw_model({files.model(CORE)}, {.angles = Xyz(128, 256, 384) * frame, .in = inside(place)});
        eff_draw_shadow(place.at, size * PSX_ONE / 2560);
        shed_ember(inside(place));
    });
}

void explode(Xyz point, int size) {
    // A size of 1280 gives a radius of 350 * 3 / 2 = 525, and a glow of 525 * 4096 / 700 / 3 =
    // 1024.
    const int radius = size * 700 / 2560 * 3 / 2, glow = radius * PSX_ONE / 700 / 3;
    for (auto [shell, sense] : {std::pair(SHELL_A, 1), {SHELL_B, -1}}) {
        const Ramp turn = damped(rand_angle(), sense * rand_from(300, 240), PSX_ONE * 4 / 5);
        // Each step is three quarters of the one before, so the shells burst out and then slow
        // down. For a radius of 525 the first step is 3584 / 2 = 1792.
        const Ramp scale = damped(0, radius * PSX_ONE / 600 / 2, 3072);
        eff_show(17, [=](Frame frame) {
            eff_draw_model({files.model(shell), Brightness{dimming(8, 8)(frame)}},
                           {.at = point, .angles = {0, turn(frame), 0}, .scale = scale(frame)});
        });
    }
    eff_task_add(Prop{
        .look = files.model(GLOW), .at = point, .life = 13, .scale = growing(glow, glow), .fade = fading_out(4, 8)});
}

// The offset in height is zero or negative, so smoke rises from the point and does not start
// beneath it.
Puff smoke_puff(Xyz point, int spread) {
    const int scale = rand_from(8192, 2048);
    return {.look = files.sprite(SMOKE),
            .at = point + Xyz(rand_about(spread), -rand_below(spread), rand_about(spread)),
            .life = 8,
            .scale = scale,
            .tint = 96,
            .push = -scale / 8};
}

// One fireball with its explosion and smoke. This is show only: the damage comes from
// eff_listed_hits(), on its own schedule. The landing point is scattered over the floor by the
// size of the victim, between the limits 288 and 1900.
void bombard(int attacker, int number) {
    const int row = btl_hit_results[number].row, scatter = eff_capped_size(row, 288, 1900);
    const Aim aim = {eff_hit_point(attacker), eff_hit_point(row).on_floor() + rand_in_box({scatter, 0, scatter})};
    // Later fireballs tend to start later: number 0 waits 1 to 9 frames, number 7 waits 4 to 12.
    const int delay = rand_from(number / 2 + 1, 9), size = rand_from(1280, 768);
    eff_timeline(delay + 3 * number + 21, [=, smoke = Swarm<Puff>()](Frame frame) {
        if (frame.at(delay)) throw_fireball(aim, size);
        if (frame.at(delay + 5)) {
            explode(aim.to, size);
            eff_sound_play(250, aim.to);
        }
        // Two puffs a frame for six frames, beginning two frames after the explosion.
        for (int n = 0; frame.during(delay + 7, delay + 12) && n < 2; n++) smoke.add(smoke_puff(aim.to, size / 2));
    });
}

}  // namespace

void eff_limit04_start(const Cast& cast) {
    const int attacker = cast.attacker;
    eff_stage_tint({.colour = {84, 28, 4}, .level = {{0, 0}, {16, 2304}, {67, 2304}, {75, 0}}});
    eff_listed_hits(frames_apart(51, 3, 9));
    eff_timeline(41, [=](Frame frame) {
        if (frame.at(1)) {
            eff_task_add(air_cone(attacker));
            eff_sound_play(539, eff_hit_point(attacker));
        }
        if (frame.at(25)) {
            drop_cinders(eff_hit_point(attacker));
            eff_sound_play_on(2, 48, eff_sound_pan_at(eff_hit_point(attacker)));
        }
        if (frame.at(28)) {
            close_flash_on(attacker);
            eff_sound_play(392, eff_hit_point(attacker));
        }
        // The frame test is part of the loop condition, so the loop body runs on frame 40 alone.
        // With no hit results nothing is thrown.
        for (int n = 0; frame.at(40) && n < std::min<int>(btl_hit_results.size(), MOST_FIREBALLS); n++)
            bombard(attacker, n);
    });
}
