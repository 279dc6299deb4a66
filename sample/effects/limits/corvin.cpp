// Corvin's limits: stars, ribbons and weather.

#include "sample/effects/folder.h"
#include "sample/effects/lights.h"
#include "sample/effects/signs.h"
#include "sample/figure.h"
#include "sample/numbers.h"

namespace sample {

using namespace sfx;

namespace {

// Pointed at both ends, and shorter in each further frame.
Art upright_line(ArtStyle style) {
    return {style, [](const Texel& t) {
                const float along = t.y * (1 + 0.3f * float(t.frame)), belly = std::max(1 - along * along, 0.0f);
                return belly * falloff(t.x, 0.15f + 0.35f * belly);
            }};
}

// A swift of folded paper, dark against the light. It flies along -y with its wings along x, and they beat along z.
Form paper_bird() {
    constexpr Colour PAPER = rgb(0x2C3878), FOLD = rgb(0x5060B0), INK = rgb(0xA03058);
    constexpr Point3 THIN = {0, 0, 60};
    MeshGroup group;
    add_spindle(group, {0, -5392, 0}, {0, -700, 0}, {{0, 0}, {0.16f, 330}, {0.26f, 280}, {0.5f, 450}, {1, 120}}, 6,
                PAPER);
    add_cone(group, {0, -4900, 0}, {0, -5500, 0}, 170, INK);
    for (float side : {-1.f, 1.f}) {
        const auto at = [&](float x, float y) { return Point3{x * side, y, 0}; };
        add_plate(group, {at(300, -3900), at(1700, -4400), at(1700, -2400), at(300, -2000)}, THIN, PAPER);
        add_plate(group, {at(1700, -4400), at(2600, -3700), at(2600, -2200), at(1700, -2400)}, THIN, FOLD);
        add_plate(group, {at(2600, -3700), at(3131, -1500), at(2600, -2200)}, THIN, INK);
        add_plate(group, {at(0, -1500), at(440, -700), at(440, 1172), at(0, -400)}, THIN, INK);
    }
    return shape_of(group);
}

// Clouds round a bright opening, seen from below.
Form opening_sky() {
    return surface(40, 10, AMBER, [](float u, float v) {
        const float x = v * std::cos(2 * PI * u), z = v * std::sin(2 * PI * u);
        const float clouds = rough_noise(7 * x + 20, 7 * z + 20);
        return SurfacePoint{{3600 * x, 900 * v * v - 400, 3600 * z},
                            (0.3f * falloff(v, 0.25f) + 0.55f * ramp(0.35f, 0.8f, clouds)) * ramp(1, 0.6f, v)};
    });
}

}  // namespace

void glitter_spirals(EffectFolder& folder) {
    folder.model("AURA", 25, flare(1700, MINT));
    folder.sprites("LB14", {"LB1400"}, star({.texels = 80, .frames = 8, .colours = LEAF, .gain = 1.2f}));
    folder.sprites("LB142", {"LB1401"}, star({.texels = 80, .frames = 8, .colours = GOLD, .gain = 1.2f, .count = 6}));
    folder.sound(34, rise(67, 3) + later(3.4, sparkle(79, 2)));
}

void converging_rays(EffectFolder& folder) {
    folder.sprites("KOUKASEN", {"LB15"},
                   upright_line({.texels = 16, .height = 128, .frames = 3, .colours = VIOLET, .steady = true}));
    const auto mote = [](int texels) { return glow({.texels = texels, .colours = MAGENTA}); };
    folder.variants("RYUUSHI", "LB15", {mote(32), mote(24), mote(16)});
}

void twin_ribbons(EffectFolder& folder) {
    const ArtStyle tile = {.texels = 64, .colours = MINT, .to_the_edge = true};
    const auto threads = [](float x) { return (1 - x * x * x * x) * (0.75f + 0.25f * std::cos(3 * PI * x)); };
    Page& page = folder.page("HL_WIND");
    page.paint({0, 0}, {tile, [&](const Texel& t) { return threads(t.x); }});
    page.paint({64, 0},
               {tile, [&](const Texel& t) { return threads(t.x) * ramp(1, -1, t.y + std::abs(t.x) * (t.y + 1)); }});
    page.palette_row(1, CYAN);
    folder.sprites("LB16", {"LB16"}, star({.texels = 40, .frames = 8, .colours = MINT, .gain = 1.2f}));
}

void triple_lightning(EffectFolder& folder) {
    folder.sprites(
        "THUNDER", {"PLAZMA"},
        bolt({.texels = 48, .height = 248, .frames = 2, .colours = FROST, .anchor = Anchor::Foot, .steady = true}));
    folder.sprites("DENGEKI1", {"PLAZMA"}, arcs({.texels = 48, .frames = 7, .colours = FROST}));
    folder.sprites("DENGEKI2", {"PLAZMA"}, arcs({.texels = 48, .frames = 7, .colours = GOLD, .count = 3, .seed = 1}));
    folder.model("IKARI1", 200, column({.radius = 650, .height = 6000, .colours = AZURE}));
    folder.model("IKARI2", 200, flat_ring({.radius = 5200, .inner = 4200, .colours = GOLD, .gain = 0.6f}));
}

void star_spirals(EffectFolder& folder) {
    folder.sprites("STARS", {"LB18"}, outlined({.texels = 48, .colours = ROSE, .gain = 0.8f}, star_outline));
    folder.sound(125, sparkle(76, 2.3) + later(2.5, fanfare(72, 1.1)));
}

void star_shower(EffectFolder& folder) {
    // It is drawn at half its light. Its lower half is flattened, or the floor would cut it off.
    const Form light = stretched(glow_disc({.radius = 2000, .colours = GOLD, .gain = 1.2f}), {1, 1.4f, 1});
    folder.model("GL_LIGHT", 100, reshaped(light, [](Triple at) {
                     return Triple(at.x, at.y > 0 ? at.y / 8 : at.y, 0) - Triple(0, 150, 0);
                 }));
    folder.sprites("LB19", {"LB19"}, outlined({.texels = 40, .frames = 8, .colours = GOLD}, star_outline));
    folder.sprites("HL_LIGHT", {"HL_LIGHT"}, star({.texels = 176, .colours = CYAN, .gain = 1.2f}));
}

void rain_and_sky(EffectFolder& folder) {
    folder.model("01", 200, paper_bird());
    folder.model("SKY_A", 200, opening_sky());
    folder.model("LINE_1", 200, needle(-400, 4200, 170, AMBER, 0.5f));
    folder.model("SUNSHINE", 200,
                 glow_disc({.radius = 1300, .colours = ROSE, .gain = 0.35f, .sides = 6}) +
                     facing_eye(flat_ring({.radius = 1400, .inner = 1100, .colours = MINT, .gain = 0.4f})));

    const auto shimmer = [](const Texel& t) {
        return 0.45f + 0.55f * falloff(noise(7 * (t.x + 1), 7 * (t.y + 1)) - 0.5f, 0.07f);
    };
    folder.page("POOL").paint({0, 0}, {{.texels = 128, .colours = CYAN, .gain = 0.8f, .to_the_edge = true}, shimmer});
    const Form water = surface(12, 12, WHITE_LIGHT, [](float u, float v) {
        return SurfacePoint{{11000 * (u - 0.5f), -40, 11000 * (v - 0.5f)},
                            ramp(0.5f, 0.3f, std::hypot(u - 0.5f, v - 0.5f))};
    });
    folder.model("PUDDLE_1", 200, textured(water, "POOL", 0.9f));

    folder.sprites("KIRA_1", {"LBXX01"}, star({.texels = 48, .frames = 8, .gain = 1.2f}));
    folder.sprites("RIPPLE_1", {"LBXX01"}, ring({.texels = 48, .frames = 8, .colours = FROST, .gain = 0.8f}));
    folder.sound(578, louder(0.6, hiss(80, 4.4)) + later(4.4, bubbles(72, 2)) +
                          later(7, chime(79, 2) + sparkle(72, 2)) + later(9, sparkle(84, 2)));
}

}  // namespace sample
