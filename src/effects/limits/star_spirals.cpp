// The stage turns yellow, five spirals of stars wind down on each target, and stars burst out of it.
#include "effects/kit/kit.h"

EffectFiles star_spirals_files("LIMIT/LB18", {sprites("LB18.TIM", "STARS.SPT")});

namespace {

// It leaves two stars behind in each frame, which shrink and dim where they are.
struct Spiral {
    Swarm<Puff> stars;
    Xyz centre;
    int angle;
    int sense = rand_sign(), size = rand_from(2048, 4096), roll = rand_angle();
    int radius = 5000, fall = 550;

    bool run(int frame) {
        // Two steps of the path in each frame. The star of the first is made an eighth smaller and
        // 16 darker, which is half of what a star loses in a frame, so the trail tapers evenly
        // instead of in pairs.
        for (int eighths : {7, 8}) {
            stars.add({.look = star_spirals_files.sprite(0),
                       .at = centre + eff_on_ring(sense * angle, radius),
                       .life = 4,
                       .playing = still(0),
                       .scale = growing(size * eighths / 8, -size / 4),
                       .brightness = growing(16 * eighths, -32),
                       .angles = {0, 0, roll}});
            // The radius shrinks from 5000 through 4062 and 3300 until it is no longer above 500,
            // and then stays at 411.
            if (radius > 500) radius = radius * 13 / 16;
            // Dividing by the radius keeps the stars about equally far apart along the curve: the
            // turn is 33 at radius 4062 and 332 at 411.
            angle += 136533 / radius;
            // The fall slows from 550 to a steady 30. Over the 40 steps of 20 frames it adds up to
            // 4658, close to the heights from 4500 up at which shower() starts a spiral.
            centre.y += fall;
            if (fall > 30) fall = fall * 7 / 8;
            roll += 256;
        }
        return frame < 19;
    }
};

Puff bursting_star(Xyz from) {
    // The life is this plus five, so the star stays bright for a random time and spends exactly
    // its last five frames dimming.
    const int bright_for = rand_from(5, 5);
    return {.look = star_spirals_files.sprite(0),
            .at = from,
            .velocity = eff_turned({0, -rand_from(300, 200), 0}, {rand_about(1024), rand_angle(), 0}),
            .drag = 512,
            .life = bright_for + 5,
            .playing = still(0),
            .scale = rand_from(2048, 4096),
            .brightness = dimming(bright_for, 5),
            .angles = {0, 0, rand_angle()},
            .spin = {0, 0, 256}};
}

// The spirals of all targets are given copies of the one swarm that eff_limit18_start makes, while
// each target has a burst swarm of its own.
void shower(int row, const Swarm<Puff>& trails) {
    eff_timeline(71, [=, point = eff_hit_point(row), burst = Swarm<Puff>()](Frame frame) {
        // Five spirals, five frames apart, start at fifths of a turn: 0, 819, 1638, 2457 and 3276.
        if (frame.during(25, 45, 5))
            eff_task_add(Spiral{trails, point.with_y(-rand_from(4500, 1000)), (frame - 25) / 5 * PSX_TURN / 5});
        // The last spiral starts in frame 45 and runs for 20, and its stars live for 4, so the
        // trails are out when the burst and the hit come in frame 70.
        for (int n = 0; frame.at(70) && n < 20; n++) burst.add(bursting_star(point));
        if (frame.at(70)) eff_hit_post(row);
    });
}

}  // namespace

void eff_limit18_start(const Cast& cast) {
    eff_stage_tint({128, 96, 0}, 2048, 10, 70);
    eff_fan_out(cast.targets, 0, [trails = Swarm<Puff>(150)](int row) { shower(row, trails); });
    eff_after(32, [=] { eff_sound_play(125, eff_sound_pan_targets(cast.targets)); });
}
