// The frost queen and her show.
#include "sample/effects/folder.h"
#include "sample/effects/lights.h"
#include "sample/effects/summons/bodies.h"

namespace sample {
namespace {

using namespace sfx;

BattleModel frost_queen() {
    constexpr Colour RIME = rgb(0xD8F4FF);
    Figure figure = giant_figure({.height = 1900,
                                  .girth = 0.85f,
                                  .attire = GOWN | MANTLE | TRESSES | CROWN,
                                  .skin = rgb(0xF0E0E8),
                                  .cloth = rgb(0x3850B8),
                                  .trim = RIME,
                                  .hair = rgb(0xC0B8F0),
                                  .eyes = rgb(0x1878E8)});
    for (float x : {-1.0f, -0.6f, 0.6f, 1.0f})
        add_feather(shape_on(figure, "body"), {60 * x, -1500, 90}, {400 * x, -2050 + 330 * x * x, 200}, {60, 40 * x, 0},
                    RIME);
    const Point3 hand = limb_of(figure, "r_forearm").tip;
    add_mark(figure, "wrist", "r_forearm", hand + Point3{0, 120, 400});  // the glow is 500 in front of this
    add_mark(figure, "palm", "r_forearm", hand + Point3{0, 120, -100});
    number_parts(figure, {{"wrist", 47}, {"palm", 48}});

    const Pose asleep = paired({{"arm", {-25, 0, 5}}, {"forearm", {-110, 55, 0}}}) + Pose{{{"head", {22, 0, 0}}}};
    const Pose awake = paired({{"arm", {0, 0, -28}}, {"forearm", {-20, 0, -15}}});
    const Pose raised = {
        {{"r_arm", {-105, 0, 25}}, {"r_forearm", {-35, 0, 0}}, {"l_arm", {10, 0, -35}}, {"head", {-12, 15, 0}}}, -120};
    const Pose drawn_back = raised + Pose{{{"r_arm", {-50, 0, 0}}, {"body", {-10, 25, 0}}}};
    const Pose thrown = {{{"r_arm", {-85, 0, 0}}, {"l_arm", {35, 0, -40}}, {"body", {14, -20, 0}}}, -300};
    const Act act = {{35, asleep + Pose{.lift = -1000}},
                     {60, asleep + Pose{.lift = -480}},
                     {80, awake + Pose{.lift = -330}},
                     {108, awake + Pose{.lift = -250}},
                     {124, raised},
                     {160, raised},
                     {167, drawn_back},
                     {171, thrown}};
    return performing(figure, 34, 199, [&](int frame) {
        return pose_at(act, frame) + Pose{{{"skirt", {3 * swing(frame, 30), 0, 2 * swing(frame, 44)}}}};
    });
}

// Spears that fan out from the origin, and lean along +z.
Form ice_block(int spears, float length, int seed) {
    constexpr ColourRamp DEEP_ICE = {{0x020818, 0x061C50, 0x144488, 0x5098C8}};
    Form block;
    Dice dice = {seed};
    for (int n = 0; n < spears; n++) {
        const float side = 2 * (float(n) + 0.5f) / float(spears) - 1, reach = length * dice.between(0.6f, 1);
        const Form spear = spike({.radius = 0.13f * reach, .height = reach, .colours = DEEP_ICE, .seed = seed + n});
        block = block + moved(turned(spear, {-dice.between(20, 62), 38 * side, 0}),
                              {0.22f * length * side, 0, dice.between(0, 900)});
    }
    return block;
}

// In the x-y plane, widest on the ground.
Form shaft_of_light() {
    return surface(6, 6, FROST, [](float u, float v) {
        const float across = 2 * u - 1;
        return SurfacePoint{{across * (260 + 380 * v), -2600 * (1 - v), 0},
                            0.36f * (1 - across * across) * ramp(0, 0.3f, v) * ramp(1, 0.8f, v)};
    });
}

}  // namespace

void frost_queen_creature(EffectFolder& folder) { folder.creature("FROSTQ", frost_queen()); }

void snow_and_ice(EffectFolder& folder) {
    folder.model("ICE_1", 50, ice_block(14, 3600, 1));
    folder.model("ICE_2", 50, ice_block(5, 3000, 20));
    folder.model("ICE_3", 50, ice_block(4, 2800, 30));
    folder.model("ISE_4", 50, ice_block(4, 2300, 40));
    folder.model("PARTIC_1", 200,
                 turned(crystal({.radius = 2200, .height = 36000, .colours = FROST, .gain = 0.9f}), {-90, 0, 0}));
    folder.model("SPOT_1", 200, shaft_of_light());
    folder.model("STOME_1", 200, flare(800, FROST, 0.85f));
    folder.model("STOME_2", 200, flat_ring({.radius = 620, .inner = 480, .colours = CYAN, .gain = 0.8f}));
    folder.sprites("KIRA_1", {"FROST_A"}, star({.texels = 24, .frames = 8, .colours = FROST}));
    folder.sprites("SNOW_1", {"FROST_A"}, flake({.texels = 24, .colours = WHITE_LIGHT}));
    folder.sprites(
        "SMOKE_1", {"FROST_B"},
        smoke({.texels = 40, .height = 56, .frames = 12, .colours = FROST, .anchor = Anchor::Foot, .gain = 0.3f}));
    folder.page("WATER1").paint({0, 0}, {{.texels = 64, .colours = FROST, .to_the_edge = true},
                                         [](const Texel& t) { return 0.6f + 0.4f * noise(5 * t.x + 9, 5 * t.y + 9); }});

    folder.sound(612, whoosh(70, 4));
    folder.sound(614, later(3.5, sparkle(91, 1.6)) + later(2, chime(88, 2)));
    folder.sound(615, later(1.7, rise(66, 3.8)));
    folder.sound(616, later(2.3, sparkle(84, 2.7)));
    folder.sound(617, whoosh(76, 2));
    folder.sound(618, hiss(84, 2));
    folder.sound(619, zap(88, 0.5));
    folder.sound(620, crackle(84, 0.8));
    folder.sound(621, clang(84, 1.2));
    folder.sound(622, later(1.65, shatter(84, 1.8)));
}

}  // namespace sample
