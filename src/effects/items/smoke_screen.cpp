// Smoke billows over the upper part of the view. Nobody is hit.
#include "arena/screen.h"
#include "effects/kit/kit.h"

enum { SMOKE };
EffectFiles smoke_screen_files("ITEM/SMOKE", {sprites("SMOKE.TIM", "SMOKE.SPT")});

void eff_smoke_start(const Cast&) {
    eff_timeline(30, [puffs = Swarm<Puff>()](Frame) {
        for (int n = 0; n < 7; n++) {
            const Xyz on_screen = {rand_about(160), rand_from(-120, 92), btl_projection_distance};
            puffs.add({.look = smoke_screen_files.sprite(SMOKE), .at = on_screen * 4, .in = in_camera()});
        }
    });
    eff_sound_play(609);
}
