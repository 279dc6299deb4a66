// The stars of frost and the crystals.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"

namespace sample {
namespace {

using namespace sfx;

// It flies with its point, which is at the origin, downwards.
Form icicle() {
    return moved(turned(spike({.radius = 190, .height = 1700, .colours = FROST, .gain = 0.9f}), {180, 0, 0}),
                 {0, -1700, 0});
}

}  // namespace

void frost_star(EffectFolder& folder) {
    folder.model("RIME", 25, burr(22, {.radius = 62, .height = 520, .colours = FROST, .gain = 1.5f}));
}

void ice_burst(EffectFolder& folder) {
    const Form arms = rosette_of(6, [](int n) {
        const Form twig = spike({.radius = 160, .height = 1000, .colours = FROST});
        return spike({.radius = 320, .height = 3100, .colours = FROST, .seed = n}) +
               moved(turned(twig, {0, 0, 50}) + turned(twig, {0, 0, -50}), {0, -1700, 0});
    });
    folder.model("SLEET", 25, turned(arms, {0, 60, 0}));
    folder.sound(29, whoosh(84, 1) + later(1, clang(92, 0.6)) + later(1.65, shatter(88, 1)));
}

void ice_crystal(EffectFolder& folder) {
    // Of the shape and colour of the program's own mesh, which takes its place when it breaks.
    const std::vector<OutlinePoint> outline = {{0, -1369},  {330, -1010}, {700, -760}, {1000, -440}, {1130, -120},
                                               {1090, 200}, {900, 500},   {600, 740},  {280, 900},   {0, 1140}};
    constexpr ColourRamp DEEP_ICE = {{0x001060, 0x0838B0, 0x1080E8, 0x30C8FF}};
    folder.model("SPIKE", 25, icicle());
    folder.model("CRYSTAL", 50, faceted(lathe(outline, {.sides = 8}), DEEP_ICE, 1.1f));
    folder.sound(121, whoosh(88, 1.2) + later(1.6, clang(86, 0.8)) + later(2.3, shatter(84, 1.4)));
}

void great_crystal(EffectFolder& folder) {
    folder.model("SPIKE", 25, icicle());
    folder.page("ICE").paint({0, 0}, clouds({.texels = 128, .colours = FROST, .gain = 0.5f}));
    const auto large = [](float gain, int count = 0) {
        return ArtStyle{.texels = 128, .colours = FROST, .gain = gain, .count = count};
    };
    const auto small = [](float gain) { return ArtStyle{.texels = 64, .colours = FROST, .gain = gain}; };
    Page &rays = folder.page("GLARE_1"), &spots = folder.page("GLARE_2");
    rays.paint({0, 0}, star(large(0.9f, 6)));
    rays.paint({128, 0}, glow(large(0.5f)));
    rays.paint({0, 128}, ring(large(0.4f)));
    rays.paint({128, 128}, ring(large(0.3f)));
    for (int n = 0; n < 4; n++) spots.paint({64 * n, 0}, n % 2 ? glow(small(0.5f)) : ring(small(0.5f)));
    rays.palette_row(13, AZURE);
    rays.palette_row(11, VIOLET);
    spots.palette_row(12, MINT);
    spots.palette_row(8, AZURE);
    folder.sprites("SMOKE1", {"SMOKE_1"},
                   smoke({.texels = 40, .height = 64, .frames = 8, .colours = FROST, .gain = 0.45f}));
    folder.model("SONIC", 100, facing_eye(flat_ring({.radius = 800, .inner = 620, .colours = FROST})));
    folder.sound(479, rise(72, 1.7) + later(1.7, clang(86, 0.6)) + later(2.4, shatter(78, 1.6) + boom(42, 1.2)));
}

}  // namespace sample
