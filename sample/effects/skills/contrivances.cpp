// The enemies' skills that are made of models.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"

namespace sample {
namespace {

using namespace sfx;

// A flat token whose edge is `reach` from its middle at each angle from the top.
Form token(const ColourRamp& colours, const std::function<float(float angle)>& reach) {
    // Twenty points stand 18 degrees apart, beginning at the top, since y runs down, and going
    // towards +x. Corners that a `reach` should show have to fall on these steps.
    std::vector<Triple> outline;
    for (int n = 0; n < 20; n++) {
        const float angle = 6.2832f * float(n) / 20;
        outline.push_back(Triple(std::sin(angle), -std::cos(angle), 0) * (1.4f * reach(angle)));
    }
    return plate(outline, 0.6f * reach(0), colours);
}

Form five_points(float radius, const ColourRamp& colours) {
    // acos(cos()) zigzags from 0 to pi and back five times a turn, so the edge falls evenly from
    // `radius` at a tip to 0.45 of it 36 degrees on. Tips lie four steps of the outline apart,
    // with notches halfway, so both are hit.
    return token(colours, [=](float angle) { return radius * (1 - 0.55f * std::acos(std::cos(5 * angle)) / 3.1416f); });
}

}  // namespace

void spark_column(EffectFolder& folder) {
    folder.model(
        "EMBLEM", 75,
        plate({{0, -800, 0}, {640, -620, 0}, {580, 200, 0}, {0, 880, 0}, {-580, 200, 0}, {-640, -620, 0}}, 700, GOLD));
    folder.model("LIGHT_1", 100, flat_ring({.radius = 760, .inner = 520, .colours = AMBER, .gain = 1.2f}));
    folder.sound(368, rise(55, 1.8) + later(1.75, fanfare(67, 1.2)));
}

void four_emblems(EffectFolder& folder) {
    folder.model("TOKEN_1", 25, five_points(950, GOLD));
    // Four leaves reach 880 at right angles. The low of 320 at 45 degrees falls between two points
    // of the outline, which come to about 373.
    folder.model("TOKEN_2", 25, token(LEAF, [](float angle) { return 600 + 280 * std::cos(4 * angle); }));
    folder.model("TOKEN_3", 25, token(ROSE, [](float angle) {
                     return 1 / (std::abs(std::sin(angle)) / 600 + std::abs(std::cos(angle)) / 950);
                 }));
    // The ninth power leaves little but the top: 1000 there, about 521 at 90 degrees and 520 at
    // the bottom, which makes a drop.
    folder.model("TOKEN_4", 25,
                 token(CYAN, [](float angle) { return 520 + 480 * std::pow(0.5f + 0.5f * std::cos(angle), 9.0f); }));
    folder.model("LIGHT", 75, rays({.radius = 1100, .colours = AZURE, .gain = 0.33f}));
}

// It is gripped at the origin, and strikes with its -x end.
void hammer(EffectFolder& folder) {
    const auto drum = [](float radius, float from, float to, const ColourRamp& colours) {
        const Form upright = lathe({{0, from}, {radius, from}, {radius, to}, {0, to}}, {.sides = 10});
        // Turning lays the axis along x. It comes before `faceted`, which lights the faces as they
        // then stand; the move afterwards does not alter their direction.
        return moved(faceted(turned(upright, {0, 0, 90}), colours), {0, -865, 0});
    };
    // The bands meet the drum at 420 and stand out by 30. The drum reaches down to -865 + 310 =
    // -555, so it swallows the handle's end at -800.
    folder.model("MALLET", 50,
                 solid_rod({0, 150, 0}, {0, -800, 0}, 70, 60, painted(0xE0B070)) +
                     drum(310, -420, 420, painted(0xD04848)) + drum(340, -600, -420, BRASS) +
                     drum(340, 420, 600, BRASS));
}

void twin_globes(EffectFolder& folder) {
    folder.page("BOLTS").paint({0, 0}, bolt({.texels = 64, .height = 128, .colours = GOLD, .gain = 0.9f, .count = 4}));
    // A slice is a sixth of a turn with its own run of texture coordinates, so the page shows six
    // times round the globe. The outline is a half circle of 1000 in steps of 30 degrees.
    const Form slices = wheel_of(6, [](int) {
        return lathe({{0, -1000}, {500, -866}, {866, -500}, {1000, 0}, {866, 500}, {500, 866}, {0, 1000}},
                     {.sweep = 1.0f / 6});
    });
    folder.model("GLOBE", 25, textured(slices, "BOLTS") + ball({.radius = 980, .colours = AZURE, .gain = 0.5f}));
    folder.sound(160, rise(45, 1.2) + later(0.8, crackle(92, 2.8) + warble(48, 2.8)));
}

void mote_whirl(EffectFolder& folder) {
    folder.model("LOWER", 50,
                 moved(whirl(4, 0.6f, {.radius = 2200, .height = 500, .inner = 300, .colours = AMBER, .gain = 0.5f}),
                       {0, -20, 0}));
    folder.model("UPPER", 200,
                 moved(whirl(5, 0.8f, {.radius = 2400, .height = 1000, .inner = 250, .colours = EMBER, .gain = 0.5f}),
                       {0, 900, 0}));
    folder.sound(140, rise(50, 0.9) + later(0.8, whoosh(54, 3.8) + roar(38, 3.4)));
}

void starfall(EffectFolder& folder) {
    const Form star = five_points(400, BRASS);
    folder.model("SIGN", 75,
                 disc({.radius = 640, .height = 70, .colours = painted(0x3848A8)}) + turned(star, {-90, 0, 0}));
    for (int n = 1; n <= 3; n++)
        folder.model("ROCK_" + std::to_string(n), 100,
                     rock({.radius = 800, .colours = n == 2 ? EARTH : STONE, .seed = n}));
    folder.model("LIGHT", 25, glow_disc({.radius = 620}) + rays({.radius = 900, .colours = FROST}));
    const Form points = rays({.radius = 6500, .colours = VIOLET, .gain = 0.75f});
    // Rays are flat and would vanish from the side, so three sets are placed at angles round the
    // ball of light.
    folder.model("STAR", 1000,
                 wheel_of(3, [&](int) { return points; }) + glow_ball({.radius = 1800, .colours = FROST}));
    folder.sound(295, chime(79, 2) + later(1.4, warble(43, 5)) + later(6, rise(43, 9)) +
                          later(15, shatter(84, 1.8) + boom(36, 1.6)));
}

}  // namespace sample
