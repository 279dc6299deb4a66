/*
 * Draws the lights, rings, streaks and dust of a quick series of blows, round the attacker, round
 * the victim and over the whole screen. Small builders fill in a Prop, which the functions of the
 * header place and hand to eff_task_add or a Swarm. What has to be drawn or sent out anew in each
 * frame runs inside eff_show. Apart from the loaded files the functions share no state, so their
 * caller sets the order and timing. Negative y is up.
 */
#include "effects/limits/dash_strikes/lights.h"

#include "arena/overlays.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/kit/over_floor.h"
#include "effects/limits/shared/air_band.h"

namespace dash_strikes {
namespace {

constexpr int FLASH_RADIUS = 1200;  // of the attacker's

EffectFiles& files = dash_strikes_files;
constexpr int WIDEST = 32512;

// Half a sine: from nothing to `peak` and back.
constexpr Ramp pulse(int frames, int peak) {
    // With 8 frames the peak falls on frame 4. The rise slows and the fall quickens, so the value
    // lingers near the peak.
    return {{0, 0}, {frames / 2, peak, Curve::Slowing}, {frames, 0, Curve::Quickening}};
}

// Only `scale` pulses, over the same 8 frames as `life`. The random roll makes lines from one
// place fan out.
Prop radial_line(Entry look, Xyz at, int width) {
    return {.look = files.model(look),
            .at = at,
            .life = 8,
            .scale = pulse(8, WIDEST),
            .scale_y = width,
            .scale_z = 8192,
            .angles = {0, 0, rand_angle()},
            .facing = Facing::Eye};
}

// It closes in on its size by a share of what is left in each frame.
Prop ring(Entry look, Xyz at, Xyz angles, int scale, int life, int divisor) {
    // The first step is scale / divisor and each later one keeps 1 - 1/divisor of the last, which
    // adds up to `scale`. A divisor of 4 gives 1/4, 7/16, 37/64 of it, and about 94% after 10
    // steps.
    return {.look = files.model(look),
            .at = at,
            .life = life,
            .scale = damped(0, scale / divisor, PSX_ONE - PSX_ONE / divisor),
            .fade = fading_out(0, life),
            .angles = angles,
            .order = Order::Xyz};
}

// Flat, as `scale_y` is 0. Aim runs from the velocity to the origin, which lays the model along
// its line of flight.
Prop streak(Xyz at, Xyz velocity, int length) {
    return {.look = files.model(STREAK),
            .at = at,
            .velocity = velocity,
            .life = 10,
            .scale = 8192,
            .scale_y = 0,
            .scale_z = pulse(10, length),
            .angles = Aim{velocity, {}}.angles()};
}

// In camera space, from the far light past the eye.
Prop rushing_line(int length) {
    // In 12 frames it covers 14400, so from z 14000 it ends 400 behind the eye. DIP is the slope
    // of 80 in 1200, about 43 of the 4096 in a turn, and must follow any change of VELOCITY.
    constexpr Xyz VELOCITY = {0, 80, -1200};
    const int angle = rand_angle(), radius = rand_from(500, 500);
    // It lies along its flight, which dips a little, and is turned about that.
    constexpr int DIP = 43;
    return {.look = files.model(RUSHING_LINE),
            .at = {eff_cos(angle, radius), eff_sin(angle, radius) - 1000, 14000},
            .velocity = VELOCITY,
            .life = 12,
            .scale = 256,
            .scale_y = length,
            .scale_z = 1024,
            .angles = {DIP - 1024, angle + 1024, 0},
            .order = Order::Xyz,
            .in = in_camera()};
}

}  // namespace

void kick_up_dust(Xyz at, int puffs, int speed, int rise) {
    const Swarm<Puff> cloud;
    for (int n = 0; n < puffs; n++)
        cloud.add({.look = files.sprite(DUST),
                   .at = at,
                   .velocity = rand_on_ring(speed, rise),
                   .drag = 1024,
                   .scale = rand_from(4096, 6144)});
}

// The two bands share one shape but differ in width and spin, so they slide past each other. Their
// 52 bright and 8 dimming frames fill the life of 60.
void raise_aura(Xyz feet) {
    for (auto [spin, width] : {std::pair(128, 24576), {196, 28672}})
        eff_task_add(AirBand{.mesh = eff_air_band_mesh({{100, -400}, {100, 0}}, 32, 0x7948),
                             .texture = files.texture(AURA),
                             .at = feet,
                             .life = 60,
                             .turn = growing(0, spin),
                             .width = width,
                             .height = {{0, 0}, {20, 21000, Curve::Slowing}},
                             .brightness = dimming(52, 8)});
    eff_show(48, [=](Frame) { kick_up_dust(feet, 4, 600, -100); });
}

void gather_flash_above(int attacker) {
    // `scale` lives on in the lambda between frames and changes only after the draw. From 24576 it
    // loses a quarter ten times, down to 1383, holds, and shrinks by an eighth a frame from frame
    // 32.
    eff_show(40, [=, scale = 24576](Frame frame) mutable {
        const Xyz at = eff_special_point(attacker, SPECIAL_WEAPON_A) - Xyz(0, 700, 0);
        eff_draw_model({files.model(ATTACKER_FLASH)}, eff_over_floor(eff_point_matrix(at, scale, 200), FLASH_RADIUS));
        if (frame < 10) scale = scale * 3 / 4;
        if (frame.during(10, 27)) eff_task_add(radial_line(FIRST_LINE, at, 8192));
        if (frame >= 32) scale = scale * 7 / 8;
    });
}

void gather_flash_behind(int attacker) {
    eff_show(40, [=](Frame frame) {
        // Here the size depends on the frame alone. The last swelling, from frame 32 to 40, runs
        // together with the fade.
        constexpr Ramp SCALE = {{0, 128}, {10, 1228, Curve::Slowing}, {32, 1228}, {40, 8428, Curve::Slowing}};
        const Xyz at =
            eff_special_point(attacker, SPECIAL_WEAPON_A) + Xyz(0, 700, eff_facing(attacker) == 0 ? 500 : -500);
        eff_draw_model({files.model(ATTACKER_FLASH), Fade{fading_out(32, 8)(frame)}},
                       eff_over_floor(eff_point_matrix(at, SCALE(frame), 200), FLASH_RADIUS));
        if (frame > 27) return;
        Prop line = radial_line(SECOND_LINE, at, rand_from(8192, 4096));
        // The fade reaches 0 at frame 4, just when the line's pulse is widest.
        line.fade = {{0, 4096}, {4, 0, Curve::Slowing}, {8, 4096, Curve::Quickening}};
        line.spin.z = 96;
        eff_task_add(line);
    });
}

// The ring spreads without growing taller. The parameter hides the helper `ring` in this function.
void spread_shock(Entry ring, Xyz on_floor, int scale) {
    eff_task_add(Prop{.look = files.model(ring),
                      .at = on_floor,
                      .life = 16,
                      .scale = {{0, 0}, {16, scale, Curve::Slowing}},
                      .scale_y = 16384,
                      .brightness = ring == AIR_BURST ? pulse(16, FULL_TINT) : dimming(0, 16),
                      .spin = {0, 128, 0}});
}

void burst_air(Xyz feet) {
    spread_shock(AIR_BURST, feet, WIDEST);
    eff_show(16, [=](Frame) { kick_up_dust(feet, 1, 600, -100); });
}

void open_ring(Xyz at, Xyz angles, int scale, int streaks) {
    eff_task_add(ring(HIT_RING, at, angles, scale, 10, 4));
    const Swarm<Prop> lines;
    for (int n = 0; n < streaks; n++) {
        // Six streaks start at 0, 682, 1365 and so on. Turning them by the ring's angles, in the
        // same order of axes, tilts them with it. With no streaks the division is never reached.
        const Xyz outwards = eff_on_ring(n * PSX_TURN / streaks, rand_from(200, 200));
        lines.add(streak(at, eff_turned(outwards, angles, Order::Xyz), rand_from(8192, 24576)));
    }
}

void open_last_rings(Xyz at, int scale) {
    // Steps of 512 are an eighth of a turn each.
    for (int n = 0; n < 4; n++) eff_task_add(ring(LARGE_RING, at, {0, 0, 512 * n}, scale, 15, 6));
    const Swarm<Prop> lines;
    for (int n = 0; n < 30; n++) lines.add(streak(at, rand_on_ball(rand_from(400, 200)), rand_from(24576, 8192)));
}

void flash_at(Xyz at) {
    eff_task_add(Prop{.look = files.model(TARGET_FLASH),
                      .at = at,
                      .life = 8,
                      .scale = {{0, 12288}, {2, 28672}},
                      .fade = fading_out(2, 6),
                      .facing = Facing::Eye});
}

// `count` is both the number of frames and of glints. The place is read anew each time, so they
// follow a moving actor.
void glint_on(int row, int count, int scale) {
    eff_show(count, [=](Frame) {
        eff_task_add(Puff{.look = files.sprite(GLINT),
                          .at = eff_hit_point(row) + rand_in_box(eff_size(row)),
                          .scale = scale,
                          .tint = 64});
    });
}

void shine_from_afar() {
    constexpr int FRAMES = 85;
    for (auto [spin, scale] : {std::pair(-32, 16384), {32, 12288}})
        eff_task_add(Puff{.look = files.sprite(FAR_LIGHT),
                          .at = {0, -1000, 16000},
                          .life = FRAMES,
                          .playing = still(0),
                          .scale = scale,
                          .brightness = {{0, 0}, {16, FULL_TINT}},
                          .spin = {0, 0, spin},
                          .in = in_camera()});
    eff_show(FRAMES, [lines = Swarm<Prop>(200)](Frame frame) {
        // The cosine sinks from 8, so frame 0 adds no line and frame 73, at about a quarter turn,
        // adds 8. Later lines are also longer, from 2048 up to 12128.
        for (int n = eff_cos(14 * frame, 8); n < 8; n++) lines.add(rushing_line(120 * frame + 2048));
    });
}

void white_out() {
    eff_show(20, [](Frame frame) {
        // The sine would peak at 384, so the cut at 255 holds full white from frame 6 to 16. Frame
        // 19 reaches an angle of 1836, short of the half turn at 2048, so the level never turns
        // negative.
        const int level = std::min(eff_sin(102 * std::max(frame - 1, 0), 384), 255);
        eff_screen_flash(level, level, level);
    });
}

}  // namespace dash_strikes
