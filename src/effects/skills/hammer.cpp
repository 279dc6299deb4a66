// A mallet grows beside the target's head and comes down on it, in a ring of sparks.
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

enum { MALLET };
EffectFiles hammer_files("BLUE/TAP", {solid_model("MALLET.RSD", 50)});

namespace {

Puff spark(Xyz head, int size) {
    // One angle for place and velocity, so a spark flies straight outwards from the head.
    const int angle = rand_angle();
    return {.look = strip(shared_sheet(3), {.v = 32, .palette = 0x7DC7}),
            .at = head + eff_on_ring(angle, rand_from(size / 4, size / 2)),
            .velocity = eff_on_ring(angle, rand_from(size / 12, 32)),
            .scale = eff_scale_for(size, 350)};
}

void tap(int row) {
    // It stands upright until frame 10, while it grows to its full size by frame 8, and has come
    // down by a quarter turn in frame 14, when the sparks start.
    constexpr Ramp TILT = {{10, 0}, {14, -1024}};
    const Xyz head = eff_top_point(row);
    const int size = eff_capped_size(row, 288, 1900), turn = eff_facing(row) + 1024;
    // The grip lies to the side of the head and above it, in proportion to the size: 1038 aside
    // and 750 up for a size of 900.
    const Xyz grip = head + eff_turned({size * 750 / 650, -size * 750 / 900, 0}, {0, turn, 0});
    const Ramp scale = {{0, 0}, {8, eff_scale_for(size, 750)}};
    eff_timeline(27, [=, sparks = Swarm<Puff>()](Frame frame) {
        eff_draw_model({hammer_files.model(MALLET)}, {grip, {0, turn, TILT(frame)}, scale(frame)});
        // The mallet may go by a size of up to 1900, the sparks by 1266 at most.
        for (int n = 0; frame.during(14, 17) && n < 9; n++) sparks.add(spark(head, std::min(size, 1266)));
        if (frame.at(16)) eff_hit_post(row);
    });
    eff_sound_play(164, head);
}

}  // namespace

void eff_eskill02_start(const Cast& cast) { eff_fan_out(cast.targets, 5, tap); }
