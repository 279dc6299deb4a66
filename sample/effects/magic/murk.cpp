// Dark orbs, poison gas and the whirlpool.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

using namespace sfx;

// Half blended, so it ends sharply: violet at its rim and black within. With several frames it dwindles.
Art dark_ball(int texels, int frames = 1) {
    return {{.texels = texels, .frames = frames, .colours = NIGHT}, [=](const Texel& t) {
                const float radius = t.radius / (0.92f - 0.75f * float(t.frame) / float(frames));
                return radius < 1 ? 0.85f - 0.8f * std::pow(radius, 3.0f) : 0;
            }};
}

// The body hides the middle of the small orb's burst, so a ring of lightning runs round its arcs.
Art crackling_halo() {
    const ArtStyle style = {.texels = 128, .frames = 12, .colours = VIOLET, .steady = true, .gain = 1.2f};
    return {style, [spokes = arcs(style).level](const Texel& t) {
                const float beside =
                    t.radius - 0.68f - 0.26f * noise(14 * (t.angle() / 6.2832f + 1), 3.0f * float(t.frame), 14);
                return std::max(spokes(t), 0.6f * falloff(beside, 0.03f) + 0.35f * falloff(beside, 0.09f));
            }};
}

void add_darkness(EffectFolder& folder, const char* burst_table) {
    folder.sprites(burst_table, {"ELEC_A", "ELEC_B", "ELEC_C"},
                   arcs({.texels = 96, .frames = 12, .colours = VIOLET, .steady = true, .gain = 1.1f, .count = 6}));
    Page& dark = folder.page("DARK");
    dark.paint({0, 0}, dark_ball(48));
    dark.paint({0, 64}, dark_ball(128));
    dark.paint({128, 64}, dark_ball(32));
    dark.palette_row(5, {{0xD0A0FF, 0xA060F8, 0x5820B0, 0x200848}});
}

void add_dark_orb(EffectFolder& folder, const char* burst_table) {
    add_darkness(folder, burst_table);
    folder.sprites("TRAIL", {"DARK"}, dark_ball(56, 5));
    folder.sound(80, warble(48, 0.6) + whoosh(60, 0.6));
}

void add_gas(EffectFolder& folder, const char* bubble_table, float gain, int texels = 80) {
    folder.sprites("BIO_A", {"BIO"},
                   smoke({.texels = texels, .frames = 7, .colours = VENOM, .steady = true, .gain = gain}));
    if (bubble_table)
        folder.sprites(bubble_table, {"BIO"}, bubble({.texels = 40, .frames = 6, .colours = VENOM, .gain = 1.2f}));
}

void add_haze(EffectFolder& folder, float gain) {
    for (int n = 0; n < 4; n++)
        folder.page("HAZE").paint({n % 2 * 64, n / 2 * 64},
                                  smoke({.texels = 64, .colours = n % 2 ? VIOLET : VENOM, .gain = gain, .seed = n}));
}

// How far along the arms of the whirlpool a place lies, in turns.
float along_arms(float angle, float radius) { return 3 * angle / 6.2832f + 2.6f * std::sqrt(radius); }

// Colour 1 is its throat, and 2 to 15 flow along its arms.
IndexedPicture water() {
    constexpr int SIDE = 256, FLOWING = 14;
    IndexedPicture picture = {SIDE, SIDE, {}, {CLEAR, rgb(0x040818)}};
    for (int n = 0; n < FLOWING; n++)
        picture.palette.push_back(painted(0x1860B8).at(0.1f + 0.8f * std::pow(float(n) / (FLOWING - 1), 1.5f)));
    for (int n = 0; n < SIDE * SIDE; n++) {
        const float x = float(n % SIDE) / 127 - 1, y = float(n / SIDE) / 127 - 1, radius = std::hypot(x, y);
        const float along = within_cell(along_arms(std::atan2(y, x), radius));
        const int index = radius > 0.88f + 0.1f * along   ? 0
                          : radius < 0.1f + 0.08f * along ? 1
                                                          : 2 + std::min(int(along * FLOWING), FLOWING - 1);
        picture.indices.push_back(uint8_t(index));
    }
    return picture;
}

}  // namespace

void small_dark_orb(EffectFolder& folder) {
    folder.sprites("ELEC_3", {"ELEC_A", "ELEC_B", "ELEC_C"}, crackling_halo());
    folder.sprites("RING", {"DARK"}, {{.texels = 112, .frames = 2, .colours = NIGHT}, [](const Texel& t) {
                                          return t.radius < 0.8f ? 0.75f * ramp(0.35f, 0.8f, t.radius) - 0.02f
                                                                 : 0.75f - 5 * (t.radius - 0.8f);
                                      }});
    folder.sprites("TRAIL", {"DARK"}, dark_ball(72, 5));
    folder.sound(30, thud(40, 0.5) + crackle(88, 2) + warble(43, 2.2));
}

void dark_orb(EffectFolder& folder) {
    add_dark_orb(folder, "ELEC_4");
    folder.sound(75, fall(55, 2.6) + crackle(86, 2.6));
}

void dark_sphere(EffectFolder& folder) {
    add_dark_orb(folder, "ELEC_4");
    folder.sound(74, boom(36, 1) + warble(36, 3) + crackle(84, 3));
}

void dark_star(EffectFolder& folder) {
    add_darkness(folder, "ELEC_4");
    folder.page("DARK").palette_row(3,
                                    {{0x6C30B0, 0xB070FF, 0xE0C0FF, 0xFFFFFF}});  // its dots lie before the dark globe
    folder.model("WHIRL", 100, whirl(5, 0.45f, {.radius = 5600, .inner = 1200, .colours = VIOLET, .gain = 0.75f}));
    folder.sound(147, rise(36, 1.6) + later(1, warble(38, 2.8) + crackle(84, 2.8)) + later(3.6, boom(30, 1.6)));
}

void gas_whiff(EffectFolder& folder) {
    folder.cluster("BIO_A", "BIO", smoke({.texels = 64, .frames = 7, .colours = VENOM, .steady = true, .gain = 0.85f}),
                   {{-26, -14}, {26, -20}, {0, -48}});
    folder.sprites("BUBBLE_A", {"BIO"}, bubble({.texels = 64, .frames = 6, .colours = VENOM, .gain = 1.3f}));
    folder.sound(63, bubbles(60, 1.3) + hiss(70, 1.2));
}

void toxic_gas(EffectFolder& folder) {
    add_gas(folder, "BUBBLE_B", 0.85f);
    add_haze(folder, 0.9f);
    folder.sound(90, bubbles(52, 2.2) + hiss(64, 2));
}

void toxic_blob(EffectFolder& folder) {
    add_gas(folder, nullptr, 0.4f, 52);
    add_haze(folder, 0.38f);
    folder.model("00", 100, ball({.radius = 520, .colours = VENOM, .gain = 0.9f}));
}

void toxic_cloud(EffectFolder& folder) {
    add_gas(folder, "BUBBLE_C", 0.65f);
    folder.model("01", 100, dome({.radius = 1300, .height = 1200, .colours = VENOM, .gain = 0.85f}));
    folder.sound(82, bubbles(45, 2.3) + hiss(58, 2.2) + warble(40, 2));
}

void whirlpool(EffectFolder& folder) {
    folder.file("WATER.tex", encode_tex(water(), {.palette_origin = {0, FIRST_PALETTE_ROW}}));
    folder.sprites("WATER", {{piece({0, 0, 255, 255})}});
    const Art foam = {{.texels = 224, .colours = FROST}, [](const Texel& t) {
                          const float crest =
                              falloff(within_cell(along_arms(t.angle(), 0.88f * t.radius)) - 0.5f, 0.1f);
                          return 0.6f * crest * ramp(0.1f, 0.5f, t.radius) * ramp(1, 0.8f, t.radius) *
                                 noise(9 * t.x + 20, 9 * t.y + 20);
                      }};
    Page& page = folder.page("FOAM");
    page.paint({128, 0}, glow({.colours = FROST}));
    page.paint({0, 32}, foam);
    page.palette_row(2, CYAN);
    folder.sprites("FOAM", {{piece({0, 32, 224, 224})}});
    folder.model("SWIRL", 100,
                 moved(whirl(4, 0.7f, {.radius = 900, .height = 700, .inner = 120, .colours = CYAN, .gain = 0.5f}),
                       {0, -40, 0}));
}

}  // namespace sample
