// Dust billows all round the targets, and the attacker is seen here and there in it, striking eight times.
#include "effects/kit/kit.h"
#include "effects/limits/shared/strike_run.h"

enum { DUST };
EffectFiles dust_brawl_files("LIMIT3/LB33", {sprites("KEMURI.TIM", "KEMURI.SPT")});

namespace {

Puff plume(Xyz at, int speed) {
    return {.look = dust_brawl_files.sprite(DUST),
            .at = at,
            .velocity = rand_on_ring(speed, -rand_below(100)),
            .scale = 16384};
}

}  // namespace

void eff_limit33_start(const Cast& cast) {
    std::vector<Strike> strikes;
    // Both members of a Strike get the same frame. The dust below, from 31 to 70, spans the whole
    // run, so a change here needs one there.
    for (int frame : {31, 35, 41, 46, 52, 57, 63, 68}) strikes.push_back({frame, frame});
    eff_strike_run(cast.attacker, strikes, eff_appear_round_victim,
                   [](const Blow& blow) { eff_sound_play(346, btl_actor_pan(blow.victim)); });

    const Xyz centre = eff_targets_centre(cast.targets);
    eff_timeline(80, [=, dust = Swarm<Puff>()](Frame frame) {
        for (int n = 0; n < 2 && frame.during(31, 70); n++) {
            // The attacker's position is read in each frame, so this dust follows him from place
            // to place, while the other plumes scatter up to 4000 round a fixed centre.
            dust.add(plume(eff_position(cast.attacker), 200));
            dust.add(plume(centre + rand_on_ring(rand_below(4000)), 100));
        }
    });
}
