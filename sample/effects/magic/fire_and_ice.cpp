// The flames, the block of ice and the breaking shell.
#include "sample/effects/folder.h"

namespace sample {

using namespace sfx;

void flames(EffectFolder& folder) {
    folder.sprites("FI_A01", {"FIRE00", "FIRE01"},
                   flame({.texels = 80, .height = 80, .frames = 14, .colours = FIRE, .anchor = Anchor::Low}));
    folder.sound(9, whoosh(58, 0.7) + crackle(72, 1.2));
}

void ice_block(EffectFolder& folder) {
    folder.sprites("SNOW_1", {"FREEZE02"}, flake({.texels = 48, .colours = FROST}));
    folder.sprites("SMOKE_1", {"FREEZE02"}, smoke({.texels = 32, .frames = 12, .colours = FROST, .gain = 0.42f}));
    folder.model("ICE_1", 400, crystal({.radius = 3700, .height = 10500, .colours = ICE}));

    Form base = stretched(rock({.radius = 6500, .colours = ICE, .sides = 9}), {1, 0.25f, 1});
    for (int n = 0; n < 9; n++) {
        const Form tooth = spike({.radius = 1100, .height = 4200 + 3000 * chance(n), .colours = ICE, .seed = n});
        base = base + turned(moved(turned(tooth, {0, 0, 32}), {3300, 0, 0}), {0, 40 * n, 0});
    }
    folder.model("ICEBASE", 400, base);
    folder.model("BREEZE_1", 400, column({.radius = 3200, .height = 2600, .inner = 4400, .colours = FROST}));
    folder.model("RING_2", 400, flat_ring({.radius = 3200, .inner = 2400, .colours = FROST}));
    folder.model("LIGHT_1", 400, glow_disc({.radius = 2600, .colours = FROST}));
    folder.sound(452, whoosh(72, 3.2) + later(2.9, shatter(88, 1)) + later(4.9, clang(88, 1.2)));
    folder.sound(453, wilt(88, 2.2) + later(2, sparkle(91, 1.4)));
}

void breaking_shell(EffectFolder& folder) {
    folder.model("POP", 25, glow_disc({.radius = 375, .colours = CYAN}) + rays({.radius = 560, .gain = 0.7f}));
    folder.sound(127, clang(90, 0.5) + later(0.15, shatter(88, 1.3)));
}

}  // namespace sample
