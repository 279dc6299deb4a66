// The delver and its show.
#include "sample/effects/sheets.h"
#include "sample/effects/summons/bodies.h"

namespace sample {
namespace {

using namespace sfx;

// A badger that walks upright, in a miner's helmet.
Figure delver_figure() {
    constexpr Colour FUR = rgb(0x686070), PALE = rgb(0xF0E8D8), DARK = rgb(0x282430), BRASS_PLATE = rgb(0xD8A038);
    Figure figure = giant_figure({.height = 2000,
                                  .girth = 1.9f,
                                  .attire = BARE_CHEST | PAULDRONS,
                                  .skin = FUR,
                                  .cloth = rgb(0x905028),
                                  .trim = BRASS_PLATE});
    std::erase_if(figure.limbs, [](const Limb& limb) { return limb.name == "head"; });
    limb_of(figure, "body").tip = {0, -1740, -40};
    add_muzzle(figure, "body", {.length = 620, .colour = PALE, .chin = PALE, .eyes = rgb(0xFFB030), .fangs = false});
    MeshGroup& head = shape_on(figure, "head");
    add_ball(head, {0, -1765, -625}, {60, 45, 45}, 6, DARK);
    add_ball(head, {0, -1880, -120}, {175, 110, 190}, 8, BRASS_PLATE);
    for (float x : {-1.0f, 1.0f}) {
        add_spindle(head, {45 * x, -1790, -560}, {140 * x, -1800, -60}, {{0, 0}, {0.6f, 52}, {1, 30}}, 5, DARK);
        add_ball(head, {175 * x, -1860, -30}, {55, 60, 25}, 6, DARK);
    }
    MeshGroup lamp;
    add_ball(lamp, {0, -1930, -290}, {50, 50, 35}, 6, rgb(0xFFF8A0));
    shape_on(figure, "head") = glowing(lamp);
    add_ball(shape_on(figure, "body"), {0, -1270, -120}, {250, 300, 170}, 8, PALE);
    on_both_sides([&](const std::string& side, float) {
        const Point3 hand = limb_of(figure, side + "forearm").tip;
        MeshGroup& claws = shape_on(figure, side + "forearm");
        for (float x : {-75.0f, 0.0f, 75.0f})
            add_horn(claws,
                     {hand + Point3{x, 40, 0}, hand + Point3{1.3f * x, 230, 0}, hand + Point3{1.4f * x, 370, -110}}, 50,
                     PALE);
    });
    return figure;
}

BattleModel delver() {
    const Pose crouched = paired({{"leg", {-55, 0, -22}}, {"leg_low", {85, 0, 0}}}) + Pose{.lift = -260};
    const Pose standing = paired({{"arm", {-10, 0, -25}}, {"forearm", {-40, 0, 0}}, {"leg", {0, 0, -10}}});
    const Pose reaching = paired({{"arm", {-160, 0, 15}}});
    const Pose roaring = paired({{"arm", {-30, 0, -70}}, {"forearm", {0, 0, -70}}, {"leg", {0, 0, -14}}}) +
                         Pose{{{"head", {-18, 0, 0}}, {"jaw", {35, 0, 0}}}};
    const Pose stooped = crouched + paired({{"arm", {-62, 0, -15}}, {"forearm", {-15, 0, 0}}}) +
                         Pose{{{"body", {52, 0, 0}}, {"head", {-42, 0, 0}}}, 0, {0, 0, 700}};
    const Pose heaving =
        paired({{"arm", {-45, 0, -12}}, {"forearm", {-45, 0, 0}}, {"leg", {-25, 0, -18}}, {"leg_low", {40, 0, 0}}}) +
        Pose{{{"body", {6, 0, 0}}, {"head", {-25, 0, 0}}, {"jaw", {25, 0, 0}}}, -70, {0, 0, 150}};
    const Act act = {{20, reaching + Pose{.lift = -1100}},
                     {29, reaching + Pose{.lift = 100}},
                     {35, crouched + standing},
                     {42, standing},
                     {49, roaring},
                     {62, roaring},
                     {68, standing},
                     {76, stooped},
                     {99, stooped},
                     {109, heaving},
                     {128, heaving},
                     {134, reaching + Pose{{{"jaw", {35, 0, 0}}}}}};
    return performing(delver_figure(), 19, 135, [&](int frame) {
        const float strain = frame > 76 && frame < 129 ? 1.5f * swing(frame, 4) : 0;
        return pose_at(act, frame) + Pose{{{"body", {0, 0, strain}}}};
    });
}

// Glowing cracks run out from the hole.
Form cracked_ground() {
    return surface(48, 3, EMBER, [](float u, float v) {
        const int spoke = int(std::lround(48 * u)) % 48, ring = int(std::lround(3 * v));
        const float angle = 360 * DEGREE * u + 0.25f * chance(spoke / 3, ring) * v, radius = 1900 * v;
        const float level = spoke % 3 == 1 ? 0.9f * (1 - v * v) : ring == 0 ? 0.8f : 0;
        return SurfacePoint{{radius * std::cos(angle), -14, radius * std::sin(angle)}, level};
    });
}

}  // namespace

void delver_creature(EffectFolder& folder) { folder.creature("DELVER", delver()); }

void tipping_slab(EffectFolder& folder) {
    folder.model("GROUND_3", 200, cracked_ground());
    folder.sprites("KEMU_1", sheet_strip(PUFF_STRIP, THIN_DUST_ROW));
    folder.sprites(
        "SMOKE_1", {"DELVER"},
        flame({.texels = 40, .height = 72, .frames = 12, .colours = DUST, .anchor = Anchor::Foot, .gain = 0.28f}));

    folder.sound(330, thud(40, 0.5));
    folder.sound(334, later(3.7, quake(30, 3.6)) + later(1.9, roar(42, 1.2)));
    folder.sound(335, roar(46, 0.9));
    folder.sound(336, whoosh(40, 2));
    folder.sound(337, crackle(46, 1.9));
    folder.sound(339, shatter(48, 1.2));
    folder.sound(340, later(1.3, thud(42, 0.5)));
}

}  // namespace sample
