// The sand pit, and the dust of the burrowers.
#include "sample/effects/enemy/stock.h"

namespace sample {

using namespace sfx;

void sand_pit(EffectFolder& folder) {
    constexpr ColourRamp SAND = {{0x000000, 0x683010, 0xC87830, 0xFFB870}},
                         DIM_SAND = {{0x000000, 0x100800, 0x281000, 0x381C10}};
    const auto whirling = [](const Texel& t) {
        const float ripples = 0.5f + 0.5f * std::sin(5 * t.angle() + 17 * t.radius);
        const float grain = chance(cell_of(128 * t.x), cell_of(128 * t.y));
        return (0.3f + 0.5f * ripples * ripples + 0.25f * grain) * ramp(0.98f, 0.85f, t.radius) *
               (1.3f - 0.5f * t.radius);
    };
    folder.page("ANT1").paint({0, 0}, Art{{.texels = 256, .colours = SAND}, whirling});
    folder.page("ANT1").palette_row(1, DIM_SAND);
    folder.sound(261, quake(32, 5));
}

void burrowers(EffectFolder& folder) {
    folder.sprites("SMOKE_1", {"SMOKE_1"},
                   smoke({.texels = 64, .frames = 8, .colours = DUST, .anchor = Anchor::Low, .gain = 0.5f}));
}

}  // namespace sample
