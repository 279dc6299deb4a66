// Spikes, rocks, the cairn, the comets and the tornado.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"
#include "sample/effects/magic/props.h"

namespace sample {
namespace {

using namespace sfx;

void add_skin(EffectFolder& folder, const ColourRamp& colours) {
    folder.page("SKIN").paint({0, 0}, clouds({.texels = 128, .colours = colours, .gain = 1.25f}));
}

Art ground_flash() { return star({.texels = 128, .colours = AMBER, .gain = 0.9f, .count = 9}); }
Art chips() { return chip({.frames = 4, .colours = EARTH, .steady = true}); }

// A fan of light that stands on the floor, and reaches along z.
Form light_blade(float height, const ColourRamp& colours) {
    return surface(4, 3, colours, [&](float u, float v) {
        return SurfacePoint{{2600 * (u - 0.5f) * v, -height * v - 30, 2500 * v},
                            (1 - std::abs(2 * u - 1)) * (1.1f - v * v * 1.1f)};
    });
}

// The very heap that the program breaks to pieces when it has stood for a while: its `eruption_heap`, by the same
// chance.
Form breaking_heap(float radius, float height) {
    constexpr int SIDES = 12, RINGS = 8;
    constexpr ColourRamp SUNLIGHT = {{0x5A5A5A, 0x919191, 0xC8C8C8, 0xFFFFFF}};
    float roughness[RINGS + 1][SIDES];
    uint32_t state = uint32_t(radius);
    for (int ring = 0; ring <= RINGS; ring++) {
        for (int side = 0; side < SIDES; side++) {
            const bool has_own = ring > 0 || side == 0;  // the top is a single point
            if (has_own) state = state * 1664525 + 1013904223;
            roughness[ring][side] = float((state >> 16) % 1900) / 4096;
        }
    }
    const Form heap = surface(SIDES, RINGS, WHITE_LIGHT, [&](float u, float v) {
        const float rough = roughness[std::lround(v * RINGS)][std::lround(u * SIDES) % SIDES];
        const float out = radius * std::sin(90 * DEGREE * v) * (1 - rough / 3), angle = 360 * DEGREE * u;
        return SurfacePoint{
            {-out * std::sin(angle), -height * std::cos(90 * DEGREE * v) * (1 - rough), out * std::cos(angle)}};
    });
    return textured(faceted(heap, SUNLIGHT), "SKIN");
}

}  // namespace

void ground_spike(EffectFolder& folder) { folder.model("SPUR", 25, crag(600, 1400, EARTH)); }

void bursting_rock(EffectFolder& folder) {
    add_skin(folder, EARTH);
    folder.page("LIGHT_5").paint({0, 128}, ground_flash());
    folder.page("LIGHT_5").palette_row(2, AMBER);
    folder.page("STONE").paint_strip({128, 0}, chips());
    folder.page("STONE").palette_row(3, EARTH);
    folder.model("LIGHT_1", 25, wheel_of(3, [](int n) { return light_blade(1700 + 400 * float(n), AMBER); }));
    folder.model("ROCK", 28, breaking_heap(1900, 2000));
    folder.sound(64, rise(40, 1.2) + later(1.2, quake(38, 1.6) + thud(40, 0.5)));
    folder.sound(212, rise(38, 2) + later(1.4, quake(34, 2.9)) + later(4.2, boom(36, 1.6)));
}

void twisting_rock(EffectFolder& folder) {
    add_skin(folder, STONE);
    Page& page = folder.page("CHIPS");
    page.paint({0, 128}, ground_flash());
    page.paint_strip({128, 128}, chips());
    page.palette_row(10, AMBER);
    page.palette_row(11, EARTH);
    for (int n = 0; n < 4; n++)
        folder.model("LIGHT_" + std::to_string(n + 1), 25, light_blade(900 + 550 * float(n), n % 2 ? GOLD : AMBER));
    folder.model("SMOKE", 25, column({.radius = 2900, .height = 1000, .inner = 3300, .colours = DUST}));
    folder.sound(88, rise(44, 0.8) + later(0.5, quake(34, 1.8)) + later(2.15, boom(38, 1.3)));
    folder.sound(89, later(0.8, quake(30, 2)) + later(2.5, shatter(52, 1.3)));
}

void stone_swirl(EffectFolder& folder) {
    folder.model("WHIRL", 500,
                 funnel({.radius = 6200, .height = 14000, .inner = 3800, .colours = DUST, .gain = 0.6f}) +
                     whirl(3, 1.5f, {.radius = 7600, .height = 14000, .inner = 4800, .colours = AMBER, .gain = 0.5f}));
    Form cairn;
    for (int n = 0; n < 4; n++) {
        const Form stone =
            rock({.radius = 5000 - 1050 * float(n), .height = 5200 - 600 * float(n), .colours = STONE, .seed = n});
        cairn = cairn + moved(turned(stone, {0, 50 * n, 0}), {0, -1700 - (2900 - 230 * n) * n, 0});
    }
    folder.model("CAIRN", 500, cairn);
    folder.model("DUST", 100, column({.radius = 1700, .height = 420, .inner = 2000, .colours = DUST, .gain = 1.4f}));
    folder.sound(85, whoosh(56, 1.3) + later(1.3, thud(36, 0.6) + quake(36, 1)));
}

void comet(EffectFolder& folder) {
    folder.model("COMET_1", 100, rock({.radius = 620, .colours = painted(0x904028)}));
    folder.page("TAIL").paint_strip({0, 0}, streaks({.texels = 64, .frames = 2, .colours = FIRE, .steady = true}));
    const Form tail =
        lathe({{200, -5200, 0}, {800, -1800, 0.6f}, {900, -100, 0.95f}, {600, 600, 1}, {0, 820, 1}}, {.sides = 10});
    folder.model("COMET_2", 100, textured(turned(tail, {-90, 0, 0}), "TAIL", 0.496f));
    folder.model("EXP_1", 100, dome({.radius = 800, .colours = FIRE, .gain = 1.3f}));
    folder.model("SONIC_1", 100, moved(flat_ring({.radius = 1350, .inner = 1130, .colours = AMBER}), {0, -15, 0}));
    for (int n = 1; n <= 2; n++)
        folder.model("STONE_" + std::to_string(n), 100,
                     rock({.radius = 240, .colours = n == 1 ? STONE : EARTH, .sides = 5, .seed = n}));
    folder.sprites("BOMB_A", {"BOMB_A"}, blast({.texels = 48, .frames = 8, .colours = EMBER, .gain = 0.75f}));
    folder.sound(76, fall(84, 1) + whoosh(60, 1));
    folder.sound(77, later(1, boom(32, 1.4)));
    Notes falls, blasts;
    for (int n = 0; n < 6; n++) {
        falls = falls + later(0.55 + 0.667 * n, fall(82 + n % 3 * 2, 0.6));
        blasts = blasts + later(1.13 + 0.667 * n, boom(36 + n % 2 * 3, 0.7));
    }
    folder.sound(148, falls);
    folder.sound(412, blasts);
}

void tornado(EffectFolder& folder) {
    folder.model("TORNADO1", 25, funnel({.radius = 750, .height = 2000, .inner = 220, .colours = MINT, .gain = 0.8f}));
    folder.model("TORNADO2", 25, whirl(3, 1.6f, {.radius = 1150, .height = 1900, .inner = 450, .colours = MIST}));
    folder.sprites("LINE", {"TORNAD00"}, glow({.texels = 48, .colours = MINT, .gain = 0.8f}));
    folder.sound(78, whoosh(58, 3.2) + later(0.8, whoosh(74, 2.4)));
}

}  // namespace sample
