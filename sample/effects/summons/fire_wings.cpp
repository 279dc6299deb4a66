// The fire bird and its show.
#include "sample/effects/folder.h"
#include "sample/effects/summons/bodies.h"
#include "sample/effects/summons/flames.h"

namespace sample {
namespace {

using namespace sfx;

// Its actor stands where its breast is.
BattleModel fire_bird() {
    constexpr Colour SCARLET = rgb(0xD82818), SAFFRON = rgb(0xFFB828), PLUME = rgb(0x7830C8);
    Figure figure = bird_figure({.trunk = {270, 400, 280},
                                 .legs = 380,
                                 .neck = 260,
                                 .head = 150,
                                 .wing = 1900,
                                 .tail = 1500,
                                 .trailing = {0, 1, 0.2f},
                                 .plumage = SCARLET,
                                 .breast = rgb(0xF87820),
                                 .tips = SAFFRON,
                                 .beak = rgb(0x483050),
                                 .eyes = rgb(0x68F8F0)});
    // Two long tail plumes, one to each side. The stem ends 900 out, 1300 down and 800 back from
    // the rump. The feather starts at three quarters of the stem and goes a fifth beyond its end,
    // so it covers the join.
    for (float x : {-1.0f, 1.0f}) {
        const Point3 rump = limb_of(figure, "rump").tip, eye = rump + Point3{900 * x, 1300, 800};
        add_cone(shape_on(figure, "tail"), rump, eye, 40, SCARLET);
        add_feather(shape_on(figure, "tail"), between(rump, eye, 0.75f), between(rump, eye, 1.2f), {150, 0, 0}, PLUME);
    }
    // Up is -y, so root.y is negative and adding it lowers the figure by its root's height. A lift
    // of 0 then puts the root, not the feet, at the actor's place.
    const auto at = [&](float lift, Pose pose) { return pose + Pose{.lift = lift + figure.root.y}; };
    const Pose folded = paired({{"wing", {0, -72, 30}}, {"wingtip", {0, -15, 25}}});
    // The head is turned to 40 here and to -35 in `waking`, so it swings from one side to the
    // other as the bird wakes.
    const Pose bowed = folded + Pose{{{"neck", {100, 0, 0}}, {"head", {-75, 40, 0}}}};
    const Pose waking = folded + Pose{{{"neck", {85, 0, 0}}, {"head", {-100, -35, 0}}}};
    const Pose spread = paired({{"wing", {0, 0, -22}}, {"wingtip", {0, 0, -8}}}) + Pose{{{"head", {-20, 30, 0}}}};
    // It unfolds in the six frames from 118 to 124, hovers at 700, and climbs 2000 in the last 38
    // frames. The empty pose leaves the wings to the beating alone.
    const Act act = {{94, at(0, bowed)},     {109, at(0, waking)}, {118, at(400, folded)}, {124, at(650, spread)},
                     {148, at(700, spread)}, {175, at(700, {})},   {213, at(2700, {})}};
    return performing(figure, 74, 214, [&](int frame) {
        // Until frame 150 the wings only stir. Then they beat faster and far wider, in time for
        // the climb.
        return pose_at(act, frame) + beating(frame, frame < 150 ? 30 : 10, frame < 150 ? 5 : 32);
    });
}

// Six rings one inside the other, from radius 2700 down to 2050, joined into one form that faces
// the viewer.
Form rainbow() {
    constexpr uint32_t BANDS[] = {0x700000, 0x703800, 0x586000, 0x006010, 0x002880, 0x400070};
    Form bow;
    for (int band = 0; uint32_t colour : BANDS) {
        const float radius = 2700 - 130 * float(band++);
        // Each band is brightest in its middle and fades to 0 at 150 on either side. The bands are
        // only 130 apart, so neighbours overlap by 170 and their hues run into each other.
        bow = bow + lathe({{radius - 150, 0, 0}, {radius, 0, 1}, {radius + 150, 0, 0}},
                          {.colours = {{0, colour, colour, colour}}, .sides = 32});
    }
    return facing_eye(bow);
}

}  // namespace

void fire_bird_creature(EffectFolder& folder) { folder.creature("FIREBIRD", fire_bird()); }

void fire_wings(EffectFolder& folder) {
    // The radius grows with the square of the height: 250 at the foot, 725 halfway and 2150 at the
    // tip, so the flames rise steeply and then spread. Both fires share it, but twist in opposite
    // directions.
    const auto opening = [](float up) { return 250 + 1900 * up * up; };
    folder.model("fire_1", 200,
                 tongues({.count = 5, .height = 1700, .width = 1.1f, .twist = 0.3f, .gain = 0.9f}, opening));
    folder.model(
        "fire_2", 200,
        tongues({.count = 4, .height = 1200, .width = 0.8f, .twist = -0.3f, .colours = EMBER, .gain = 1}, opening));
    folder.model("shine_1", 200, rays({.radius = 2300, .colours = AMBER, .gain = 0.75f}));
    folder.model("rainbow", 200, rainbow());
    // Both lie along +z.
    const auto tunnel = [](const Tongues& ring, const auto& outline) {
        // tongues builds upwards, along -y, and this quarter turn lays the ring down, so that its
        // height becomes the tunnel's length.
        return turned(tongues(ring, outline), {-90, 0, 0});
    };
    // Nearly a straight tube, as its radius only goes from 620 to 740.
    folder.model("flame1", 200,
                 tunnel({.count = 9, .height = 1900, .width = 1.2f, .twist = 0.2f, .colours = EMBER, .gain = 0.85f},
                        [](float up) { return 620 + 120 * up; }));
    // A short, wide funnel instead: it opens from 100 to 1200 over a length of 400.
    folder.model("flame2", 200,
                 tunnel({.count = 12, .height = 400, .gain = 0.4f}, [](float up) { return 100 + 1100 * up; }));
    folder.sprites("tama_1", {"tama_1"}, glow({.texels = 128, .colours = FIRE, .gain = 0.9f}));
    folder.sprites("kira_1", {"kira_1"}, star({.texels = 24, .frames = 10, .colours = GOLD}));
    folder.sprites("tama_2", {"tama_2"}, star({.texels = 32, .colours = AMBER, .count = 6}));

    folder.sound(497, fall(84, 1.3));
    folder.sound(498, sparkle(88, 1.3));
    folder.sound(499, later(1.3, ping(60, 1.5)));
    folder.sound(500, whoosh(50, 2.5));
    folder.sound(501, later(1.3, crackle(62, 3)));
    // Two sounds in one, with the chime 0.7 after the cry.
    folder.sound(502, later(4.3, cry(82, 1)) + later(5, chime(84, 1)));
    folder.sound(504, crackle(58, 4));
    folder.sound(505, cry(78, 1.2));
}

}  // namespace sample
