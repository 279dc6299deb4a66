// The rider's spear, the gloom out of which he comes, and the clouds that he pierces.
#include "sample/effects/folder.h"
#include "sample/effects/summons/skies.h"
#include "sample/shading.h"

namespace sample {
namespace {

using namespace sfx;

constexpr int SCALE = 200;

Form gloom() {
    Form all;
    for (int skin = 0; skin < 3; skin++)
        all =
            all + turned(ball({.radius = 1000.0f + 450.0f * float(skin), .colours = NIGHT, .gain = 2.2f, .seed = skin}),
                         {70, 40 * skin, 0});
    return blended(all, FormBlend::Half);
}

// A disc of 216 vertices round a hole that is nearly closed. It is brightest a little way from the hole's edge.
Form cloud_disc(const std::string& page, float edge_level, float peak, float level) {
    constexpr float RADII[] = {12, 120, 300, 600, 1000, 1600, 2400, 3600, 6000};
    std::vector<OutlinePoint> outline;
    for (float radius : RADII)
        outline.push_back({radius, 0, radius < 200 ? edge_level : std::lerp(peak, level, ramp(300, 1600, radius))});
    return seen_from_below(lathe(outline, {.sides = 23}), page, 6000);
}

// Its point is at +y.
Form spear() {
    return faceted(
        lathe({{0, -2515}, {75, -2380}, {38, -2250}, {38, 1650}, {120, 1720}, {50, 1800}, {150, 2020}, {0, 2681}},
              {.sides = 6}),
        BRASS);
}

}  // namespace

void spear_rider(EffectFolder& folder) {
    constexpr ColourRamp STORM = {{0x181820, 0x404050, 0x707088, 0xB8B8C8}};
    folder.page("SKY_A").paint({0, 0}, fine_clouds({.texels = 256, .colours = STORM}, 4));
    folder.model("SKY_A", SCALE, blended(cloud_disc("SKY_A", 1, 1, 0.75f), FormBlend::Opaque));
    folder.model("SKY_C", SCALE, cloud_disc("SKY_A", 0, 0.7f, 0.05f));
    folder.model("WIND_1", SCALE, flat_ring({.radius = 5000, .inner = 3400, .colours = CYAN}));
    folder.model("FLASH_1", SCALE, rays({.radius = 600, .colours = GOLD}));
    folder.model("RING_2", SCALE,
                 lathe({{1300, -200, 0}, {1150, -60, 0.8f}, {800, -10, 0}}, {.colours = MAGENTA, .sides = 32}));
    folder.model("01", SCALE, gloom());
    folder.model("KESP", 50, spear());
    // The light round its point is what is seen when it flies straight at the eye.
    folder.model("YARI_1", 50,
                 moved(beam({.radius = 230, .height = 5200, .colours = MAGENTA, .gain = 0.45f}), {0, 2681, 0}) +
                     moved(glow_ball({.radius = 800, .colours = MAGENTA, .gain = 0.55f}), {0, 2100, 0}));

    const Art puff = smoke({.texels = 32, .frames = 10, .colours = {{0x8070B0, 0xA090D0, 0xD0B8F0, 0xFFFFFF}}});
    folder.sprites("SMOKE_X2", {"SMOKE_X"}, {puff.style, [=](Texel t) {
                                                 t.vigour = 1 - t.age;
                                                 t.age = 0.6f + 0.4f * t.age;
                                                 return puff.level(t) - 0.25f;
                                             }});
    folder.sprites("KEMU_1", {"SMOKE_X"},
                   blast({.texels = 40, .frames = 14, .colours = FIRE, .anchor = Anchor::Low, .gain = 0.6f}));

    folder.sound(595, later(1.3, boom(36, 1.5)) + later(2.9, boom(40, 1.5)));
    folder.sound(596, later(5.3, boom(33, 2)));
    folder.sound(597, later(6.5, hiss(72, 4)));
    folder.sound(598, thud(43, 0.4) + later(0.3, cry(67, 1)));
    folder.sound(599, later(1.6, boom(38, 1.5)));
    folder.sound(600, later(0.7, boom(34, 2)));
    folder.sound(601, later(2.5, rise(55, 2)) + later(4.8, whoosh(67, 1.5)));
    folder.sound(603, boom(52, 1));
    folder.sound(604, later(0.6, sparkle(76, 2)));
    folder.sound(605, later(2.8, fall(91, 1.5)));
    folder.sound(606, boom(33, 2));
    folder.sound(607, clang(55, 1));
    folder.sound(608, crackle(48, 1.5));
}

}  // namespace sample
