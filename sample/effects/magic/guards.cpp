// Shields, shells, seals and what restores.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"

namespace sample {
namespace {

using namespace sfx;

Form hoop(float radius, float width, const ColourRamp& colours, float gain = 1, int sides = 0) {
    return flat_ring({.radius = radius, .inner = radius - width, .colours = colours, .gain = gain, .sides = sides});
}

void add_streak(EffectFolder& folder, const Art& look) { folder.sprites("STREAK", {"STREAK"}, look); }

}  // namespace

void shield_dome(EffectFolder& folder) {
    for (int seed = 0; const char* page : {"DOME_A", "DOME_B"})
        folder.page(page).paint_strip(
            {0, 0},
            streaks({.texels = 64, .frames = 2, .colours = BLOOD, .steady = true, .gain = 0.75f, .seed = 3 * seed++}));
    const Form skin =
        lathe({{0, -1500, 0.3f}, {420, -1380, 0.6f}, {740, -1020, 0.8f}, {900, -500, 0.9f}, {930, 0, 1}}, {});
    folder.model("DOME", 100, textured(skin, "DOME_A", 0.496f));
    folder.sprites("ELEC_1", {"ELEC_1"}, arcs({.texels = 72, .frames = 4, .colours = AMBER, .steady = true}));
    folder.sprites("SMOKE_1", {"SMOKE_1"}, smoke({.texels = 40, .frames = 14, .colours = MIST, .gain = 0.8f}));
    folder.sound(66, roar(52, 1.2) + crackle(90, 1.1));
}

// Both are the upper right quarter.
void shield_panels(EffectFolder& folder) {
    const auto bulging = [](const Form& flat) {
        return from_both_sides(
            reshaped(flat, [](Triple at) { return at + Triple(0, 0, 300 + (at.x * at.x + at.y * at.y) / 450); }));
    };
    folder.model("PANEL_A", 50, bulging(plate({{6, -6, 0}, {6, -200, 0}, {160, -6, 0}}, 40, BRASS)));
    folder.model("PANEL_B", 50,
                 bulging(plate({{6, -220, 0}, {6, -330, 0}, {210, -230, 0}, {270, -6, 0}, {178, -6, 0}}, 40,
                               painted(0x30A0E0))));
    Notes clicks = later(1.13, chime(79, 1));
    for (int n = 0; n < 4; n++) clicks = clicks + later(0.133 * n, clang(76 + 2 * n, 0.15));
    folder.sound(94, clicks);
}

void swelling_wall(EffectFolder& folder) {
    folder.model("VEIL", 25, shell({.radius = 170, .height = 100, .colours = VIOLET, .gain = 0.8f}));
    folder.sound(67, warble(64, 1.4) + later(0.5, chime(83, 1)));
}

void pulsing_wall(EffectFolder& folder) {
    folder.model(
        "MIRROR", 25,
        stretched(shell({.radius = 310, .height = 170, .colours = MINT, .gain = 1.1f, .sides = 6}), {1, 1.25f, 1}));
    folder.sound(72, ping(84, 0.6) + later(0.53, ping(86, 0.6)) + later(1.07, ping(91, 1)));
}

void closing_wall(EffectFolder& folder) {
    folder.model("WALL", 25,
                 shell({.radius = 500, .height = 230, .colours = GOLD, .gain = 1.1f, .sides = 8}) +
                     facing_eye(hoop(610, 130, CYAN, 1.2f, 8)));
    folder.sound(68, fall(76, 1) + later(1, clang(64, 0.6) + chime(76, 1.1)));
}

void seal_disc(EffectFolder& folder) {
    const ColourRamp wax = painted(0xA01020);
    const Form blob = facing_eye(disc({.radius = 215, .height = 50, .colours = wax, .sides = 12}));
    const Form rim = rosette_of(10, [&](int) { return solid_ball({0, 205, 0}, {52, 45, 24}, wax, 5); });
    const Form cross = rosette_of(4, [](int) { return plate({{0, 0, 0}, {70, 120, 0}, {120, 70, 0}}, 90, BRASS); });
    folder.model("SEAL", 25, blob + rim + cross);
}

// It is drawn upside down.
void rising_spiral(EffectFolder& folder) {
    const Form moon = surface(12, 2, GOLD, [](float along, float across) {
        const float angle = 4.6f * along - 2.3f, radius = 150 - 85 * across * (1 - std::pow(2 * along - 1, 2.0f));
        return SurfacePoint{{radius * std::cos(angle), radius * std::sin(angle), 0}, 1 - 0.3f * across};
    });
    folder.model("MOON", 25,
                 stretched(moon, {1.5f, 1.5f, 1}) + glow_ball({.radius = 300, .colours = AZURE, .gain = 0.35f}));
    folder.sound(73, wilt(79, 2.2) + later(1.6, chime(67, 1.8)));
}

void casket(EffectFolder& folder) {
    folder.page("CASKET").paint({0, 0}, clouds({.texels = 128, .colours = MAGENTA, .gain = 1.2f}));
    folder.model("CASKET", 100,
                 faceted(lathe({{0, -1141}, {629, -445}, {629, 445}, {0, 1141}}, {.sides = 4}), MAGENTA, 1.3f));
    folder.model("CLASP", 75, plate({{0, 200, 0}, {-560, -420, 0}, {0, -1300, 0}, {560, -420, 0}}, 200, GOLD));
    folder.model(
        "LIGHT", 25,
        glow_disc({.radius = 800, .colours = VIOLET, .gain = 0.5f}) + facing_eye(hoop(760, 130, VIOLET, 0.8f)));
    Notes clasps = warble(60, 2) + later(2.1, shatter(84, 1.2));
    for (int n = 0; n < 4; n++) clasps = clasps + later(0.8 + 0.267 * n, ping(79 + 2 * n, 0.3));
    folder.sound(134, clasps);
}

void sealing_shell(EffectFolder& folder) {
    folder.page("SKIN").paint({0, 0}, clouds({.texels = 128, .colours = GOLD, .gain = 0.6f}));
    const std::vector<OutlinePoint> egg = {{0, -2941}, {500, -2550}, {870, -1470}, {1000, 0},
                                           {870, 500}, {500, 870},   {0, 1000}};
    folder.model("EGG", 25, faceted(lathe(egg, {.sides = 8}), GOLD));
    const Form band = lathe({{405, -45, 0}, {425, 0, 0.8f}, {405, 45, 0}}, {.colours = CYAN});
    folder.model("CAGE", 25, wheel_of(3, [&](int) {
                                 return turned(band, {58, 0, 0});
                             }) + ball({.radius = 400, .colours = GOLD, .gain = 0.7f}));
    folder.sound(365, rise(67, 0.9) + later(0.93, clang(79, 0.8) + sparkle(79, 1.6)));
}

void restoring_light(EffectFolder& folder) {
    folder.page("LIGHT").paint({0, 0}, star({.texels = 64, .colours = LEAF, .gain = 1.2f}));
    folder.page("LIGHT").palette_row(2, LEAF);
    folder.model("SONIC", 200, facing_eye(hoop(5200, 1300, LEAF)));
    folder.model("FULL_1", 200,
                 column({.radius = 1100, .height = 7000, .colours = WHITE_LIGHT, .gain = 0.55f}) +
                     column({.radius = 1250, .height = 3600, .colours = LEAF, .gain = 0.6f, .seed = 1}));
    folder.sound(510, sparkle(72, 2.4) + later(1.6, warble(60, 2.6) + sparkle(84, 2.4)));
}

void whiteout(EffectFolder& folder) {
    folder.model("GLOW", 50, glow_disc({.radius = 2200, .colours = GOLD}) + rays({.radius = 3600, .colours = AMBER}));
    Form drum = surface(48, 4, AMBER, [](float u, float v) {
        const float angle = 6.2832f * u, streak = chance(int(std::lround(48 * u)) % 48);
        return SurfacePoint{{560 * std::cos(angle), 420 * (v - 0.5f), 560 * std::sin(angle)},
                            4 * v * (1 - v) * (0.05f + 0.55f * streak * streak)};
    });
    // Only its far half is seen: the near one is so close that not every driver draws it.
    drum.mesh.groups[0].two_sided = false;
    drum = stretched(drum, {1, -1, 1});
    folder.model("DRUM", 75, drum);
    folder.sound(311, later(2.2, chime(67, 3) + whoosh(62, 3.2)));
}

void steadying_streaks(EffectFolder& folder) {
    add_streak(folder, star({.texels = 96, .colours = GOLD, .gain = 0.75f}));
}

void mending_streaks(EffectFolder& folder) {
    // Each side of the quad must be a whole page.
    Page& page = folder.page("STREAK");
    page.paint({0, 0}, bubble({.texels = 256, .colours = LEAF}));
    folder.sprites("STREAK", {{piece({0, 0, 255, 255})}});
    folder.sound(128, bubbles(76, 1.2) + sparkle(79, 1.5));
}

void healing_breeze(EffectFolder& folder) {
    const auto leaf = [](const Texel& t) {
        const float across = std::abs(t.x + 0.25f * t.y * t.y), within = 0.36f * (1 - t.y * t.y / 0.64f) - across;
        return ramp(-0.02f, 0.05f, within) * (0.6f + 0.4f * falloff(across, 0.04f)) + 0.2f * falloff(t.radius, 0.6f);
    };
    add_streak(folder, {{.texels = 128, .colours = MINT, .gain = 0.65f, .turn = 0.12f}, leaf});
    folder.sound(129, whoosh(78, 1.6) + sparkle(84, 1.5));
}

}  // namespace sample
