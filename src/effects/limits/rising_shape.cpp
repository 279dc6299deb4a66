// Lines rush over the ground to the middle of the targets. A glow swells there on a dark blue stage, and a shape grows
// in it and lifts off.
#include "effects/kit/kit.h"
#include "effects/limits/shared/rushing_lines.h"

enum { SHAPE, GLOW };
EffectFiles rising_shape_files("LIMIT2/LB53", {glow_model("LB53.RSD").two_sided(), glow_model("LB532.RSD").two_sided()},
                               {{304, 325}});

namespace {

EffectFiles& files = rising_shape_files;

Prop glow(Xyz at) {
    return {.look = files.model(GLOW),
            .at = at,
            .life = 60,
            .scale = growing(2048, 200),
            .fade = {{0, 4096}, {8, 0}, {44, 0}, {60, 4096}},
            .spin = {0, 32, 0}};
}

// Grows for 30 frames from half size to nearly five times, 600 a frame, and then lifts off, up
// being -y. It turns once in 32 frames.
void raise_shape(Xyz at) {
    constexpr Ramp SIZE = {{0, 2048}, {30, 20048}}, HEIGHT = {{30, 0}, {50, 6000}};
    constexpr Ramp FADE = {{0, 4096}, {8, 0}, {43, 0}, {51, 4096}};
    eff_show(50, [=](Frame frame) {
        eff_draw_model({files.model(SHAPE), Fade{FADE(frame)}},
                       {.at = at.with_y(-HEIGHT(frame)), .angles = {0, 128 * frame, 0}, .scale = SIZE(frame)});
    });
}

}  // namespace

void eff_limit53_start(const Cast& cast) {
    const Xyz centre = Xyz(eff_targets_centre(cast.targets)).with_y(-10);
    eff_timeline(100, [=, lines = Swarm<RushingLine>()](Frame frame) {
        if (frame.at(20)) eff_sound_play_list(0, eff_sound_pan_at(centre));
        // Fewer come as time goes on: 6 on frame 20, 1 on frame 70, and none from 71 on, where the
        // division gives 0 or less.
        for (int n = 0; frame >= 20 && n < (80 - frame) / 10; n++) lines.add({centre, {0, rand_angle(), 0}, 8000, 128});
        if (frame.at(30)) {
            eff_task_add(glow(centre));
            eff_stage_fade(4096, 10, {0, 0, 64});
        }
        // Ten frames behind the glow, whose fade-in of 8 frames is done by then. The shape lifts
        // off on frame 70, 10 before the hit.
        if (frame.at(40)) raise_shape(centre);
        if (frame.at(80)) eff_hit_all(cast.targets);
        if (frame.at(99)) eff_stage_fade(0, 10);
    });
}
