// Wick's limits.

#include "sample/effects/folder.h"
#include "sample/effects/limits/common_forms.h"
#include "sample/numbers.h"

namespace sample {

using namespace sfx;

void double_burst(EffectFolder& folder) {
    const ArtStyle style = {.texels = 64, .frames = 8, .colours = AMBER};
    folder.sprites("LB49", {"LB49"}, both(spark(style), ring(style), 0.7f));
}

void water_spheres(EffectFolder& folder) {
    folder.model("SUIKYU", 25,
                 moved(ball({.radius = 720, .colours = CYAN, .gain = 2}) + glow_ball({.radius = 720, .colours = AZURE}),
                       {0, -320, 0}));
    folder.model("JIMEN", 25, moved(flat_ring({.radius = 1050, .inner = 250, .colours = AZURE}), {0, -3, 0}));
    folder.sprites("SHISUI", {"SHISUI"}, bubble({.texels = 64, .colours = CYAN, .gain = 1.4f}));
    folder.sound(108, splash(52, 1));
}

void heaving_ground(EffectFolder& folder) {
    folder.model("BAKUHA", 100, dome({.radius = 900, .height = 1000, .colours = FIRE, .gain = 1.5f}));
    folder.model("RING", 100, flat_ring({.radius = 1500, .colours = AMBER}));
    folder.sprites("B_EXPLD", {"LB5100"}, blast({.texels = 48, .frames = 8, .colours = FIRE, .gain = 0.75f}));
    folder.sprites("SMOKE_1", {"LB5100"}, smoke({.texels = 48, .frames = 8, .colours = DUST, .gain = 0.55f}));
    folder.sprites("IWA", {"LB5100"}, chip({.texels = 64, .frames = 3, .colours = DUST, .steady = true, .count = 8}));
}

void ten_strikes(EffectFolder& folder) {
    folder.sprites("CHI_1", {"CHI"}, spark({.texels = 80, .frames = 8, .colours = GOLD}));
}

// The shape is a candle's flame, with a twist.
void rising_shape(EffectFolder& folder) {
    const Form flame = surface(12, 10, MINT, [](float u, float v) {
        const float radius = 520 * v * std::sqrt(v) * std::sqrt(1.001f - v * v), angle = 2 * PI * u + 4 * v;
        const float stripe = int(std::lround(12 * u)) % 3 ? 0.2f : 0.7f, sway = 70 * (1 - v) * std::sin(7 * v);
        return SurfacePoint{{radius * std::cos(angle) + sway, -700 * (1 - v), radius * std::sin(angle)}, stripe};
    });
    folder.model("LB53", 25, flame + moved(glow_ball({.radius = 170, .colours = GOLD, .gain = 0.6f}), {0, -170, 0}));
    folder.model("LB532", 25,
                 flat_ring({.radius = 900, .inner = 300, .colours = VIOLET, .gain = 0.8f}) +
                     column({.radius = 620, .height = 450, .inner = 800, .colours = VIOLET, .gain = 0.8f}));
}

void fifteen_strikes(EffectFolder& folder) {
    folder.model("hit", 50, flat_ring({.radius = 260, .inner = 210, .colours = FROST}));
    folder.model("hikari", 50, column({.radius = 270, .height = 500, .inner = 330, .colours = CYAN, .gain = 0.8f}));
    folder.sprites("chi_2", {"chi_2"}, star({.texels = 16, .frames = 3, .colours = ROSE, .steady = true}));
    folder.sprites("chi_1", {"chi_1"}, spark({.texels = 56, .frames = 8, .colours = BLOOD, .gain = 1.2f}));
    folder.sprites("chi_3", {"chi_3"}, blast({.texels = 48, .frames = 8, .colours = BLOOD}));
    folder.sprites("chi_4", {"chi_4"}, arcs({.texels = 56, .frames = 8, .colours = ROSE, .count = 7}));
}

void blast_column(EffectFolder& folder) {
    folder.model("SONIC", 400, facing_eye(flat_ring({.radius = 1100, .inner = 800, .colours = GOLD})));
    folder.model("EXPLO_1", 400, blast_dome(FIRE));
}

}  // namespace sample
