// Two bursts on each target, of which the second is the hit.
#include "effects/kit/kit.h"

enum { BURST };
EffectFiles double_burst_files("LIMIT2/LB49", {sprites("LB49.TIM", "LB49.SPT")});

void eff_limit49_start(const Cast& cast) {
    eff_fan_out(cast.targets, 4, [attacker = cast.attacker](int row) {
        // `at` is taken once, so both bursts appear at the same place even if the target moves in
        // between.
        eff_timeline(70, [=, at = eff_hit_point(row)](Frame frame) {
            if (frame.at(22, 55)) {
                eff_task_add(
                    Puff{.look = double_burst_files.sprite(BURST), .at = at, .scale = 12288, .push = -eff_size(row)});
                eff_sound_play(341, btl_actor_pan(attacker));
            }
            if (frame.at(30)) eff_sound_play(48, btl_actor_pan(attacker));
            // Shares its frame with the second burst above; if one is moved, the other has to
            // follow.
            if (frame.at(55)) eff_hit_post(row);
        });
    });
}
