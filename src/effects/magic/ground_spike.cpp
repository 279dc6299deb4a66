// A spike of rock grows out of the ground under each target, stands, and sinks back.
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

enum { SPIKE };
EffectFiles ground_spike_files("MAGIC/SPUR", {solid_model("SPUR.RSD")});

void eff_magic36_start(const Cast& cast) {
    eff_fan_out(cast.targets, 1, [](int row) {
        const int scale = eff_scale_for(eff_capped_size(row, 224, 1900), 600);
        eff_task_add(Prop{.look = ground_spike_files.model(SPIKE),
                          .at = eff_hit_point(row).on_floor(),
                          .life = 23,
                          .scale = {{0, 0}, {8, scale}, {14, scale}, {22, 0}}});
        eff_after(14, [=] { eff_hit_post(row); });
    });
    eff_sound_play(71, eff_sound_pan_targets(cast.targets));
}
