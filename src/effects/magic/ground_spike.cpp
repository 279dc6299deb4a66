// A spike of rock grows out of the ground under each target, stands, and sinks back.
#include "effects/kit/apparitions.h"
#include "effects/kit/kit.h"

enum { SPIKE };
EffectFiles ground_spike_files("MAGIC/SPUR", {solid_model("SPUR.RSD")});

void eff_magic36_start(const Cast& cast) {
    eff_fan_out(cast.targets, 1, [](int row) { eff_raise_spike(ground_spike_files.model(SPIKE), row); });
    eff_sound_play(71, eff_sound_pan_targets(cast.targets));
}
