// On a stage that has turned dark yellow two globes, one within the other, grow over the targets and turn against each
// other.
#include "effects/kit/kit.h"

enum { GLOBE };
EffectFiles twin_globes_files("BLUE/GLOBES", {glow_model("GLOBE.RSD")});

void eff_eskill14_start(const Cast& cast) {
    constexpr Xyz SPIN = {40, -8, 40};
    for (const auto& [scale, spin] : {std::pair(9432, -SPIN), std::pair(3924, SPIN)}) {
        eff_task_add(Prop{.look = twin_globes_files.model(GLOBE),
                          .at = Xyz(eff_targets_centre(cast.targets)).with_y(-896),
                          .life = 61,
                          .scale = {{0, 0}, {18, scale}},
                          .brightness = dimming(44, 13),
                          .spin = spin,
                          .order = Order::Xyz});
    }
    eff_stage_tint({{48, 48, 0}, {{0, 0}, {8, 3072}, {52, 3072}, {60, 0}}});
    eff_after(49, [=] { eff_hit_all(cast.targets); });
    eff_sound_play(160, eff_sound_pan_targets(cast.targets));
}
