// The stage turns dark red, and the attacker strikes ten times, each time from another side.
#include "effects/kit/kit.h"
#include "effects/limits/shared/ribbon_strikes.h"

enum { BURST };
EffectFiles ten_strikes_files("LIMIT2/LB52", {sprites("CHI.TIM", "CHI_1.SPT")}, {{345, 322}});

void eff_limit52_start(const Cast& cast) {
    eff_stage_tint({64, 0, 0}, 4096, 10, 129);
    eff_ribbon_strikes(cast.attacker, 10, [](const Blow& blow) {
        eff_task_add(Puff{.look = ten_strikes_files.sprite(BURST),
                          .at = eff_hit_point(blow.victim),
                          .scale = 8192,
                          .push = -eff_size(blow.victim)});
        eff_sound_play_list(0, eff_sound_pan_at(eff_position(blow.attacker)));
    });
}
