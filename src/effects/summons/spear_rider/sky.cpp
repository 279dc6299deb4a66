// The spear tears a hole in the clouds, and daylight falls through it on the target.
#include "effects/kit/morph.h"
#include "effects/kit/pen.h"
#include "effects/kit/spawning.h"
#include "effects/summons/shared/plain_sky.h"
#include "effects/summons/spear_rider/scenes.h"

namespace spear_rider {
namespace {

// Counted from the start of open_sky at the director's frame 280, so the clouds tear at 300 and
// the sky gives way to shine_down at 315.
constexpr int TEARS_AT = 20, SKY_FRAMES = 35;
constexpr Ramp SHAFT_LIGHT = {{0, 0}, {5, 255}, {10, 0}};
constexpr int SHAFT_FRAMES = 10;

int torn(int age) { return eff_camscript_ease_counted(Ramp{{TEARS_AT, 0}, {SKY_FRAMES, 4096}}(age), 4); }

// The nearer to the middle, the further a cloud is pushed aside, and dragged up after the spear.
Xyz torn_open(Xyz own) {
    // In the middle the push is 620 and the lift 620 * 620 / 3100 = 124. At a distance of 1000
    // they are 465 and 69, and from 4000 on both are 0, so the rim of the clouds stays in place.
    constexpr int HOLE = 620, REACH = 4000;
    const int push = HOLE * std::max(REACH - eff_length(own.on_floor()), 0) / REACH;
    return own + eff_with_length(own.on_floor(), push).with_y(-push * push / (5 * HOLE));
}

void add_ray(const Show& show, int start, int angle) {
    // A ray from frame 30 gets just 5 frames, so that none outlasts the sky.
    eff_show(std::min(SHAFT_FRAMES, SKY_FRAMES - start), [=](Frame frame) {
        // Adding start turns the ray's own age into the sky's, and so the ray tilts in step with
        // the tear.
        const Pen pen({.at = {0, SKY_HEIGHT - 2000, 0},
                       .angles = {0, angle, eff_mix(1024, 768, torn(start + frame))},
                       .in = show.in});
        const Rgb light = SHAFT_LIGHT(frame);
        pen.quad({{2000, 0, -100}, 0}, {{2000, 0, 100}, 0}, {{4000, 0, -300}, light}, {{4000, 0, 300}, light});
    });
}

}  // namespace

void open_sky(const Show& show) {
    eff_show(SKY_FRAMES, [=, angles = FarAngles()](Frame frame) mutable {
        const Fade fade = {Ramp{{TEARS_AT, 3072}, {TEARS_AT + 5, 0}}(frame)};
        const int turn = 8 * std::max(frame + 1 - TEARS_AT, 0), drift = Ramp{{0, -95}, {TEARS_AT - 1, 0}}(frame);
        // The clouds are reshaped before they are drawn in the same frame. What torn gives is the
        // whole share so far, not a step.
        if (frame >= TEARS_AT) {
            for (int entry : {CLOUDS, LIT_CLOUDS})
                eff_morph(files.model(entry), [&](Xyz own) { return eff_mix(own, torn_open(own), torn(frame)); });
            add_ray(show, frame, angles.next());
        }
        eff_draw_model({files.model(CLOUDS), fade}, {.at = {0, SKY_HEIGHT, 0}, .angles = {0, turn, 0}, .in = show.in});
        eff_draw_model({files.model(LIT_CLOUDS), fade},
                       {.at = {drift, SKY_HEIGHT + 150, 0}, .angles = {0, -turn, 0}, .in = show.in});
        eff_draw_plain_sky({64, 192, 255});
    });
}

void shine_down(const Show& show) {
    constexpr int FRAMES = 25;
    eff_show(FRAMES, [=, angles = FarAngles()](Frame start) mutable {
        const Placement shaft = {.at = TARGET.with_y(-9000),
                                 .angles = {0, angles.next(), rand_from(640, 128)},
                                 .scale = 16384,
                                 .in = show.in};
        // Place and width are settled once for a shaft, and only its light changes. One from frame
        // 20 is cut to 5 frames, to end with the scene.
        eff_show(std::min(SHAFT_FRAMES, FRAMES - start), [=, width = rand_from(100, 200)](Frame frame) {
            Pen(shaft).triangle({{}, SHAFT_LIGHT(frame)}, {{3000, 0, -width}, 0}, {{3000, 0, width}, 0});
        });
    });
}

}  // namespace spear_rider
