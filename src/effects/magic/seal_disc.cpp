// A seal spins up out of nothing in front of the target, stands, and slides into it as it turns to light.
#include "effects/kit/apparitions.h"
#include "effects/kit/kit.h"

enum { SEAL, SEAL_FADING };
EffectFiles seal_disc_files("MAGIC/HUSH", {solid_model("SEAL.RSD"), glow_model("SEAL.RSD")});

void eff_magic13_start(const Cast& cast) {
    eff_fan_out(cast.targets, 1,
                [](int row) { eff_press_seal(seal_disc_files.model(SEAL), seal_disc_files.model(SEAL_FADING), row); });
    eff_sound_play(84, eff_sound_pan_targets(cast.targets));
}
