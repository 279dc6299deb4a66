// Glitter falls round the target from above.
#include "effects/common/glitter.h"
#include "effects/kit/kit.h"

namespace {

constexpr int FALL = 100;

Puff drop(Xyz above) {
    const int height = 2100 - rand_below(100);
    return {.look = glitter_strip(32, 0x7847),
            .at = above.on_floor() + rand_on_ring(rand_below(1000), -height),
            .velocity = {0, FALL, 0},
            .life = height / FALL + 1,
            .playing = {.first = rand_below(8)},
            .brightness = {{0, 0}, {5, FULL_TINT}}};
}

}  // namespace

void eff_item14_start(const Cast& cast) {
    const Swarm<Puff> drops;
    eff_fan_out(cast.targets, 0, [=](int row) {
        eff_timeline(31, [=, heart = eff_hit_point(row)](Frame frame) {
            if (frame.at(30)) return eff_hit_post(row);
            for (int n = 0; n < 3; n++) drops.add(drop(heart));
        });
    });
    eff_sound_play(286, eff_sound_pan_targets(cast.targets));
}
