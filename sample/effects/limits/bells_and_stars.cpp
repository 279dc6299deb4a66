// Odile's limits.

#include "sample/effects/folder.h"
#include "sample/effects/lights.h"
#include "sample/effects/sheets.h"
#include "sample/effects/signs.h"
#include "sample/numbers.h"

namespace sample {

using namespace sfx;

namespace {

// A winged bell before the rising sun.
Colour banner_colour(float x, float y) {
    const float out = std::hypot(x, y), side = std::abs(x), down = (y + 0.5f) / 0.85f;
    const float bell_width = 0.27f * std::sqrt(std::clamp(4 * down, 0.0f, 1.0f)) + 0.2f * down * down * down * down;
    const auto brass = [](float across) { return BRASS.at(0.35f + 0.6f * falloff(across + 0.35f, 0.7f)); };
    if (down > 0 && down < 1 && side < bell_width)
        return std::abs(down - 0.8f) < 0.03f || side > bell_width - 0.02f ? BRASS.at(0.15f) : brass(x / bell_width);
    if (std::hypot(x, y - 0.42f) < 0.1f || std::abs(std::hypot(x, y + 0.57f) - 0.08f) < 0.028f) return brass(10 * x);

    const float from_shoulder = std::hypot(side - 0.2f, y + 0.05f), lift = std::atan2(-y - 0.05f, side - 0.2f);
    const float feather = within_cell(lift * 4.5f);
    if (lift > -0.44f && lift < 0.89f && from_shoulder < 0.6f + 0.25f * lift + 0.09f * std::sin(PI * feather))
        return ICE.at(feather < 0.15f ? 0.4f : 0.75f + 0.35f * from_shoulder);

    if (out > 0.84f + 0.15f * std::abs(std::cos(8 * std::atan2(y, x)))) return CLEAR;
    if (out > 0.8f) return BRASS.at(out > 0.84f ? 0.8f : 0.3f);
    return EMBER.at(1 - 0.55f * out + (std::sin(16 * std::atan2(y, x)) > 0 ? 0.12f : 0));
}

// Two halves, which differ.
void paint_flicker(Page& page, const ColourRamp& colours, int seed) {
    for (int half = 0; half < 2; half++)
        page.paint({64 * half, 0}, streaks({.texels = 64, .colours = colours, .gain = 1.3f, .seed = seed + 5 * half}));
}

}  // namespace

void swirling_ribbons(EffectFolder& folder) {
    folder.sprites("smoke_1", {"slmoke_1"}, smoke({.texels = 40, .frames = 8, .colours = DUST, .gain = 0.5f}));
    folder.sprites("lb35", {"lb35"}, star({.texels = 48, .frames = 3, .colours = GOLD}));
    folder.sound(390, whoosh(62, 1) + warble(74, 0.9));
}

void rippling_picture(EffectFolder& folder) {
    Picture banner(256, 255);
    for (int y = 0; y < banner.height; y++)
        for (int x = 0; x < banner.width; x++)
            banner.set(x, y, banner_colour(float(x) / 127.5f - 1, float(y) / 127 - 1));
    folder.page("velt").paint({0, 0}, banner);
    folder.sprites("SMOKE_1", {"SMOKE_1"}, smoke({.texels = 56, .frames = 16, .colours = DUST, .gain = 0.45f}));
    folder.sound(426, chime(67, 2) + later(1, chime(74, 2)));
}

void falling_stars(EffectFolder& folder) {
    Page& tiles = folder.page("STER1");
    tiles.paint({0, 0}, star({}));
    tiles.paint({32, 0}, outlined({}, star_outline));
    tiles.palette_row(3, FROST);
    folder.sprites("HOSI", {"HOSI"}, outlined({.texels = 40, .colours = GOLD}, star_outline));
    folder.sprites("HOSI1", {"HOSI1"}, star({.texels = 20, .colours = ROSE}));
    folder.sprites("SNOW", {"SNOW"}, glow({.texels = 20, .colours = CYAN}));
    folder.model("KOU1", 25, shooting_star(36, 700, FROST));
    folder.model("WA", 50, flat_ring({.radius = 650, .inner = 500, .colours = AZURE}));
    folder.sprites("jo_c04", sheet_strip(SPARK_STRIP, GOLDEN_SPARK_ROW, 2));
}

void energy_rings(EffectFolder& folder) {
    folder.sprites("SMOKE_1", {"SMOKE_1"}, smoke({.texels = 48, .frames = 16, .colours = DUST, .gain = 0.38f}));
    const Form outer = lathe({{520, -260, 0}, {440, -90, 0.75f}, {400, -4, 0.9f}}, {});
    const Form inner = lathe({{190, -420, 0}, {150, -160, 0.6f}, {140, -2, 0.8f}}, {});
    folder.model("POWER_1", 50, textured(outer, "POWER_1", 0.49f));
    folder.model("POWER_2", 25, textured(inner, "POWER_2", 0.49f));
    paint_flicker(folder.page("POWER_1"), GOLD, 1);
    paint_flicker(folder.page("POWER_1B"), GOLD, 2);
    paint_flicker(folder.page("POWER_2"), VENOM, 3);
    paint_flicker(folder.page("POWER_2B"), VENOM, 4);
}

void lava_strikes(EffectFolder& folder) {
    constexpr ColourRamp CINDER = {{0x200C08, 0x4C241C, 0x8C4020, 0xF09030}};
    folder.sprites("KEMU1", {"KEMU1"}, smoke({.texels = 24, .height = 48, .frames = 16, .colours = MIST}));
    folder.sprites("MAGUMA", {"MAGMA"}, glow({.texels = 48, .colours = FIRE, .gain = 1.4f}));
    for (int n = 1; n <= 4; n++)
        folder.model("ISI" + std::to_string(n), 100, rock({.radius = 600, .colours = CINDER, .seed = n}));
    folder.model("YOUGAN1", 100,
                 column({.radius = 500, .height = 1900, .inner = 1000, .colours = FIRE, .gain = 1.3f}) +
                     moved(flat_ring({.radius = 1000, .inner = 50, .colours = EMBER}), {0, -8, 0}));
    folder.sound(344, whoosh(60, 0.35));
    folder.sound(109, clang(57, 0.5) + hiss(84, 0.4));
    folder.sound(141, clang(52, 0.7) + crackle(60, 0.6));
    folder.sound(399, roar(50, 0.6));
}

void star_sphere(EffectFolder& folder) {
    folder.model("STER", 25, surface(10, 2, GOLD, [](float u, float v) {
                     const float radius = (int(std::lround(10 * u)) % 2 ? 95 : 230) * (0.72f + 0.28f * v);
                     return SurfacePoint{{radius * std::cos(2 * PI * u), 0, radius * std::sin(2 * PI * u)},
                                         v == 0.5f ? 0.9f : 0};
                 }));
    folder.model("P_N1", 25, ball({.radius = 360, .colours = VIOLET}));
    folder.model("P_N2", 25, glow_ball({.radius = 300, .colours = AZURE, .gain = 0.8f}));
    folder.model("KOU1", 25, shooting_star(26, 330, FROST));
    folder.model("SENKOU1", 25, column({.radius = 40, .height = 900, .inner = 480, .colours = FROST, .gain = 1.2f}));
    folder.model("HADO", 25, beam({.radius = 200, .height = 1600, .colours = FROST, .gain = 1.2f}));
    folder.model("WA", 100, flat_ring({.radius = 900, .inner = 700, .colours = AMBER}));
    folder.model("HIKARI", 25, column({.radius = 420, .height = 1100, .colours = GOLD, .gain = 0.8f}));
    for (int n = 1; n <= 8; n++) {
        const Form swirl =
            funnel({.radius = 300, .height = 1600, .inner = 120, .colours = VIOLET, .sides = 12, .seed = n});
        folder.model("HADO" + std::to_string(n), 25, turned(swirl, {0, 22.5f * float(n), 0}));
        folder.model("BAKU" + std::to_string(n), 25,
                     column({.radius = 620, .height = 520, .inner = 700, .colours = FIRE, .sides = 24, .seed = n}));
    }
    int seed = 0;
    for (const char* name : {"IWA1", "IWA2"})
        folder.model(name, 25, rock({.radius = 620, .colours = EARTH, .seed = seed++}));
    for (const char* name : {"ISI1", "ISI4"})
        folder.model(name, 25, rock({.radius = 70, .colours = EARTH, .seed = seed++}));
    folder.sprites("TAMA", {"NIVRA02"}, glow({.texels = 24, .colours = CYAN}));
    folder.sprites("KOU", {"NIVRA02"},
                   arcs({.texels = 120, .frames = 2, .colours = VIOLET, .steady = true, .count = 9}));
    folder.sprites("KEMU", {"NIVRA02"}, smoke({.texels = 40, .frames = 8, .colours = DUST, .anchor = Anchor::Low}));
    const SpriteFrames sparks = sheet_strip(SPARK_STRIP, FROSTY_SPARK_ROW);
    folder.sprites("JO_A", {sparks[1], sparks[3]});
}

}  // namespace sample
