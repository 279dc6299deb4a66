// Pell's limits, but for the serpent.
#include "sample/effects/folder.h"
#include "sample/effects/lights.h"
#include "sample/effects/limits/common_forms.h"
#include "sample/effects/sheets.h"

namespace sample {

using namespace sfx;

// It hides what is behind it, and so cannot fade: it breaks into rags instead.
Art sooty_blast() {
    constexpr ColourRamp FLAME_AND_SOOT = {{0x682410, 0xD84808, 0xF89820, 0xFFF0A0}};
    const Art fire = blast({.texels = 56, .frames = 8, .colours = FLAME_AND_SOOT});
    return {fire.style, [=](Texel t) {
                const float rags = ramp(0.5f, 1.1f, t.age) * 2.2f * noise(4 * t.x + 9, 4 * t.y + 9);
                t.age = std::min(t.age, 0.45f);
                return 1.35f * fire.level(t) - 0.2f - rags;
            }};
}

void debris_ring(EffectFolder& folder) {
    folder.sprites("LB30", {"LB28A00"}, blast({.texels = 24, .frames = 8, .colours = AMBER, .gain = 0.8f}));
    folder.sprites("Q30_HIT", {"LB28A01"}, spark({.texels = 80, .frames = 8, .colours = GOLD}));
    folder.sound(346, thud(45, 0.35) + knock(60, 0.15));
}

void shattering_dome(EffectFolder& folder) {
    folder.model("FORCE", 25,
                 moved(column({.radius = 130, .height = 1100, .inner = 300, .colours = CYAN}), {0, 200, 0}));
    folder.model("KOU", 200, stretched(ray_of_light(160, 5200, CYAN, 0.75f), {1, 1, 0.25f}));
    folder.model("HIKARI", 25, glow_ball({.radius = 300, .colours = AZURE, .gain = 0.7f}));
    folder.model("WA", 25, flat_ring({.radius = 800, .colours = CYAN}));
    folder.model("WA1", 25, flat_ring({.radius = 560, .inner = 470, .colours = MINT, .gain = 0.8f}));
    folder.model("DOMU1", 25, dome({.radius = 376, .height = 678, .colours = CYAN, .gain = 0.8f}));
    folder.model("DOMU3", 25, dome({.radius = 345, .height = 640, .colours = AZURE, .gain = 0.6f, .seed = 3}));
    folder.sprites("LB30", {"LB30A00"}, star({.texels = 24, .frames = 8, .colours = AMBER}));
    folder.sprites("Q30_HIT", {"LB30A01"}, spark({.texels = 80, .frames = 8, .colours = CYAN}));
}

void lit_explosive(EffectFolder& folder) {
    const auto rod = [](float radius, float top, float foot, const ColourRamp& colours) {
        return faceted(lathe({{0, top}, {radius, top}, {radius, foot}, {0, foot}}, {.sides = 8}), colours, 1.3f);
    };
    folder.model("KAYAKU", 25, rod(120, -100, 520, BLOOD) + rod(128, 140, 270, BRASS) + rod(16, -240, -100, STONE));
    folder.model("LB31", 25,
                 dome({.radius = 1900, .colours = FIRE, .gain = 1.3f}) + glow_ball({.radius = 1600, .colours = FIRE}) +
                     moved(flat_ring({.radius = 2800, .colours = AMBER}), {0, -30, 0}));
    folder.sprites("B_PIECE", {"B_PIECE"}, chip({.texels = 64, .frames = 3, .colours = FIRE, .steady = true}));
}

void six_swoops(EffectFolder& folder) {
    folder.model("EXPLO_1", 400, blast_dome(MAGENTA));
    folder.sprites("JO_A", sheet_strip(PUFF_STRIP, VIOLET_ROW));
}

void dust_brawl(EffectFolder& folder) {
    folder.sprites("KEMURI", {"KEMURI"},
                   smoke({.texels = 48, .frames = 8, .colours = DUST, .anchor = Anchor::Low, .gain = 0.42f}));
}

void missile_rain(EffectFolder& folder) {
    const Form body = faceted(lathe({{42, -110}, {42, 120}, {0, 120}}, {.sides = 6}), STEEL, 1.3f);
    const Form nose = faceted(lathe({{0, -220}, {58, -110}, {0, -110}}, {.sides = 6}), BLOOD, 1.3f);
    const Form fins = faceted(lathe({{0, 20}, {100, 150}, {0, 120}}, {.sides = 3}), BLOOD);
    folder.model("MISSO", 25, reshaped(body + nose + fins, [](Triple at) { return Triple(at.y, -at.x, at.z); }));
    folder.model("LEAZER", 50,
                 beam({.radius = 400, .height = 3000, .colours = CYAN}) +
                     column({.radius = 380, .height = 2500, .colours = AZURE, .gain = 0.7f}));
    folder.sprites("FIR_1", {"WIND00"},
                   smoke({.texels = 40, .frames = 8, .colours = AMBER, .steady = true, .gain = 1.5f}));
    folder.sprites(
        "FIR_2", {"WIND00"},
        smoke({.texels = 32, .height = 72, .frames = 8, .colours = MIST, .anchor = Anchor::Foot, .gain = 0.6f}));
    folder.sprites("EXPLO_1", {"WIND02"}, sooty_blast());
    folder.sound(124, zap(60, 0.9) + boom(33, 1.8));
}

}  // namespace sample
