// A blow sends a ring of debris over the ground from under the target, and a flare follows it.
#include "effects/common/hit_marks.h"
#include "effects/kit/kit.h"

// The values index the list given to the constructor below, so both must keep the same order.
enum { DEBRIS, FLARE };
EffectFiles debris_ring_files("LIMIT3/LB28",
                              {sprites("LB28A00.TIM", "LB30.SPT"), sprites("LB28A01.TIM", "Q30_HIT.SPT")});

namespace {

EffectFiles& files = debris_ring_files;

// Steps of 256 in a turn of 4096 give 16 evenly spaced pieces. Only their upward speed, below 200,
// is random.
void scatter(Xyz ground) {
    const Swarm<Puff> debris;
    for (int angle = 0; angle < PSX_TURN; angle += 256)
        debris.add({.look = files.sprite(DEBRIS),
                    .at = ground,
                    .velocity = eff_on_ring(angle, 200, -rand_below(200)),
                    .scale = 8192});
}

void strike(int attacker, int row) {
    // `at` is taken once at the start, so debris and flare share one place even if the target
    // moves. The hit is posted with the flare at frame 68, ten frames after the debris.
    eff_timeline(100, [=, at = eff_hit_point(row)](Frame frame) {
        if (frame.at(32)) eff_sound_play(48, btl_actor_pan(attacker));
        if (frame.at(58)) {
            scatter(at.on_floor());
            eff_hitmark_at_actor(row, 33, 4096);
            eff_sound_play(346, btl_actor_pan(attacker));
        }
        if (frame.at(68)) {
            eff_task_add(Puff{.look = files.sprite(FLARE), .at = at, .scale = 8192, .push = -eff_size(row)});
            eff_hit_post(row);
            eff_sound_play(321, btl_actor_pan(attacker));
        }
    });
}

}  // namespace

void eff_limit28_start(const Cast& cast) { eff_fan_out(cast.targets, 4, std::bind_front(strike, cast.attacker)); }
