// The weapons that can be thrown. They point along -z; the variants of a kind differ in length and colour.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"

namespace sample {
namespace {

using namespace sfx;

constexpr uint32_t COLOURS[] = {0xD8E4F8, 0xFFE040, 0x70A8E8, 0xE06858, 0x78D098, 0xB888E0, 0xF0E8C8};
constexpr float TIP = -400;

// `length` is from 0 to 1.
using Maker = Form(const ColourRamp& colours, float length);

Form sword(const ColourRamp& colours, float length) {
    const float hilt = 480 + 250 * length;
    return moved(turned(blade({.radius = 85 + 30 * length, .height = hilt - TIP, .colours = colours, .gain = 1.2f}),
                        {0, 0, 90}),
                 {0, 0, hilt}) +
           solid_rod({0, -140, hilt}, {0, 140, hilt}, 26, 26, BRASS) +
           solid_rod({0, 0, hilt}, {0, 0, hilt + 190}, 26, 32, EARTH);
}

Form gun_arm(const ColourRamp& colours, float length) {
    const Form barrels = rosette_of(4, [](int) { return solid_rod({50, 0, TIP}, {50, 0, -80}, 26, 26, STEEL, 5); });
    return barrels + solid_rod({0, 0, -120}, {0, 0, 120 + 130 * length}, 115, 90, colours, 8);
}

Form rod(const ColourRamp& colours, float length) {
    return solid_rod({0, 0, TIP + 60}, {0, 0, 600 + 200 * length}, 40, 32, painted(0x5848A0)) +
           solid_ball({0, 0, TIP + 70}, {80, 80, 80}, colours, 6);
}

Form spear(const ColourRamp& colours, float length) {
    return moved(turned(blade({.radius = 115, .height = 300, .colours = colours, .gain = 1.2f}), {0, 0, 90}),
                 {0, 0, TIP + 300}) +
           solid_rod({0, 0, TIP + 290}, {0, 0, 900 + 300 * length}, 34, 30, painted(0xF8F0D8)) +
           solid_ball({0, 0, TIP + 330}, {42, 42, 50}, painted(0xD03030), 5);
}

// Stars and coins lean out of the y-z plane, or they would fly edge on to the eye.
Form throwing_star(const ColourRamp& colours, float length) {
    const float reach = 400 + 110 * length;
    const Form points = rosette_of(3 + int(3.9f * length), [&](int) {
        return plate({{0, 0, 0}, {-160, -150, 0}, {60, -reach, 0}, {130, -110, 0}}, 170, colours);
    });
    return turned(points, {0, 62, 0});
}

Form megaphone(const ColourRamp& colours, float length) {
    const Form horn = lathe({{0, -150}, {160 + 40 * length, TIP}, {80, -150}, {40, 120}, {0, 120}}, {.sides = 10});
    return faceted(facing_eye(horn), colours) + solid_rod({0, 40, 20}, {0, 200, 60}, 28, 28, EARTH);
}

Form gun(const ColourRamp& colours, float length) {
    return solid_rod({0, 0, TIP}, {0, 0, 60 * length}, 52, 60, colours) +
           solid_ball({0, 10, 40}, {85, 100, 140}, STEEL, 6) +
           solid_rod({0, 20, 110}, {0, 320, 230 + 60 * length}, 62, 80, painted(0xC05828));
}

void add_variants(EffectFolder& folder, const std::string& stem, int count, Maker* make) {
    for (int n = 0; n < count; n++)
        folder.model(stem + (n < 10 ? "0" : "") + std::to_string(n), 25,
                     make(painted(COLOURS[n % std::size(COLOURS)]), float(n) / float(count - 1)));
}

}  // namespace

void thrown_swords(EffectFolder& folder) { add_variants(folder, "SWORD", 15, sword); }

void thrown_gun_arms(EffectFolder& folder) {
    add_variants(folder, "ARM", 15, gun_arm);
    folder.sound(484, clang(55, 0.5) + thud(42, 0.3));
}

void thrown_rods(EffectFolder& folder) {
    add_variants(folder, "ROD", 11, rod);
    folder.sound(50, knock(62, 0.25));
}

void thrown_spears(EffectFolder& folder) {
    add_variants(folder, "SPEAR", 14, spear);
    folder.sound(342, sfx::slash(68, 0.25) + knock(50, 0.3));
}

void thrown_stars(EffectFolder& folder) {
    add_variants(folder, "STAR", 14, throwing_star);
    folder.model("STAR14", 25,
                 turned(disc({.radius = 190, .height = 70, .colours = painted(0xFFD830), .gain = 1.3f, .sides = 10}),
                        {0, 0, 45}));
    Notes jingle;
    for (int n = 0; n < 9; n++) jingle = jingle + later(0.1 * n, clang(94 + n * 5 % 7, 0.2));
    folder.sound(672, jingle);
}

void thrown_megaphones(EffectFolder& folder) { add_variants(folder, "HORN", 13, megaphone); }

void thrown_guns(EffectFolder& folder) {
    add_variants(folder, "GUN", 13, gun);
    folder.sound(274, knock(52, 0.25) + clang(74, 0.3));
}

}  // namespace sample
