// The old thunderer and his show.
#include "sample/effects/sheets.h"
#include "sample/effects/summons/bodies.h"

namespace sample {
namespace {

using namespace sfx;

constexpr ColourRamp THUNDER = {{0x000000, 0x402878, 0xC8A830, 0xFFFFC0}};

BattleModel old_rumble() {
    constexpr Colour COPPER = rgb(0xE8A840), WOOD = rgb(0x805030), CLOUD = rgb(0xE8ECF8);
    Figure figure = giant_figure({.height = 1400,
                                  .girth = 1.2f,
                                  .attire = GOWN | MANTLE | BEARD | TRESSES,
                                  .skin = rgb(0xE0B090),
                                  .cloth = rgb(0x3848A0),
                                  .trim = COPPER,
                                  .hair = CLOUD,
                                  .eyes = rgb(0xFFF040)});
    MeshGroup& hat = shape_on(figure, "head");
    // The entries without radii close the shape to a point. The last lies a little above the brim,
    // which hollows the underside.
    add_tube(hat, {{{0, -1470, 10}}, {{0, -1375, 10}, 95, 95}, {{0, -1335, 10}, 215, 215}, {{0, -1350, 10}}}, 12,
             COPPER);
    MeshGroup& drums = shape_on(figure, "body");
    // The drums stand on an arc of radius 380 about a point at y = -1180 behind the shoulders. The
    // middle one is at the top, at y = -1560, and the outer two, at 100 degrees, hang just below
    // the centre of the arc.
    for (float degrees : {-100.0f, -50.0f, 0.0f, 50.0f, 100.0f}) {
        const Point3 middle = {380 * std::sin(degrees * DEGREE), -1180 - 380 * std::cos(degrees * DEGREE), 190};
        add_rod(drums, {0, -1100, 110}, middle, 9, 9, WOOD, 4);
        add_rod(drums, middle - Point3{0, 0, 30}, middle + Point3{0, 0, 30}, 75, 75, rgb(0xC03028), 10);
        // The ball is 85 deep against a drum of 30 to either side, so it bulges out through both
        // faces as the drumheads.
        add_ball(drums, middle, {60, 60, 85}, 8, CLOUD);
    }

    // The lightning comes from its head, which is 500 from the hand.
    const Point3 hand = limb_of(figure, "r_forearm").tip, head = hand + Point3{0, 0, -500};
    // Two groups, because only the stone is to glow.
    MeshGroup staff, stone;
    add_rod(staff, hand + Point3{0, 0, 750}, between(hand, head, 0.85f), 13, 20, WOOD);
    // The prongs leave the shaft at 0.8 of the way, bow out to 75 around the stone and close in to
    // 35 in front of it.
    for (float x : {-1.0f, 1.0f})
        add_horn(staff, {between(hand, head, 0.8f), head + Point3{75 * x, 0, 20}, head + Point3{35 * x, 0, -110}}, 20,
                 COPPER);
    add_ball(stone, head, {36, 36, 46}, 6, rgb(0xFFF880));
    // The staff is a limb of its own, with its end at the stone, so that it can tip in the hand
    // and its end can be found by number. It has to be in place before `number_parts` names it.
    figure.limbs.push_back({"staff", "r_forearm", head, {staff, glowing(stone)}});
    number_parts(figure, {{"staff", 45}});

    const Pose leaning = {{{"r_arm", {-20, 0, 15}}, {"r_forearm", {-70, 0, 0}}, {"l_forearm", {-50, 0, 0}}}};
    const Pose bowed = leaning + Pose{{{"body", {14, 0, 0}}, {"head", {12, 0, 0}}}};
    // Calling stands alone and isn't added to `leaning`, so each limb it leaves out goes back to
    // rest. The 18 on the staff tips it against the raised arm.
    const Pose calling = {{{"r_arm", {-40, 0, 25}},
                           {"r_forearm", {-70, 0, 0}},
                           {"staff", {18, 0, 0}},
                           {"l_arm", {-20, 0, -75}},
                           {"l_forearm", {0, 0, -45}},
                           {"head", {8, 0, 0}}}};
    // Leaning is held from 140 to 156, and the arm then takes 24 frames to go up.
    const Act act = {{115, bowed}, {140, leaning}, {156, leaning}, {180, calling}};
    return performing(figure, 104, 210, [&](int frame) {
        return pose_at(act, frame) + Pose{{{"skirt", {0, 0, 2 * swing(frame, 18)}}}};
    });
}

// Beds of stone with dark seams.
Art strata() {
    return {{.texels = 255, .height = 128, .colours = STONE, .to_the_edge = true}, [](const Texel& t) {
                // The beds run from about 11 to 29, which makes some 18 of them over the height,
                // and the noise makes them waver by up to 1.2. Across runs from 0 to 16 and the
                // noise repeats after 16, so the left and right edges join.
                const float across = 8 * (t.x + 1), bed = 9 * t.y + 20 + 1.2f * noise(across, 3 * t.y + 9, 16);
                // Each bed gets one shade from its whole number, and the seam is dark where a bed
                // begins. The fine grain takes 64 steps across and repeats after 64, for the same
                // clean join.
                return 0.45f + 0.3f * chance(cell_of(bed)) + 0.25f * noise(4 * across, 30 * t.y + 40, 64) -
                       0.35f * falloff(within_cell(bed), 0.15f);
            }};
}

void add_sounds(EffectFolder& folder) {
    folder.sound(315, zap(88, 0.3));
    // Three thuds, 1.3 apart, over a quake that starts with the first and outlasts the last.
    folder.sound(319, later(0.7, thud(40, 0.6)) + later(2, thud(38, 0.6)) + later(3.3, thud(36, 0.6)) +
                          later(0.7, quake(31, 4.4)));
    folder.sound(320, boom(48, 1.6));
    folder.sound(323, crackle(88, 4));
    folder.sound(324, knock(40, 0.3) + later(1, knock(40, 0.3)) + later(1.7, knock(43, 0.3)) + later(2.7, rise(62, 2)));
    folder.sound(326, zap(80, 0.7));
    folder.sound(327, later(0.65, crackle(78, 3)));
    folder.sound(328, later(0.65, boom(42, 1.5)) + later(3.6, boom(50, 1.2)));
}

}  // namespace

void old_rumble_creature(EffectFolder& folder) { folder.creature("RUMBLE", old_rumble()); }

void lightning_rock(EffectFolder& folder) {
    Page& stars = folder.page("RUMBLE_0");
    // The stars take 4 and 6 points in turn, each turned a little further than the one before, so
    // that neighbours don't look alike.
    for (int n = 0; n < 4; n++)
        stars.paint(
            {48 * n, 0},
            star({.texels = 48, .colours = GOLD, .gain = 0.7f, .count = 4 + n % 2 * 2, .turn = 0.05f * float(n)}));
    // The strip starts at y = 48, right below the row of stars, and five frames make it 240 wide.
    stars.paint_strip({0, 48}, arcs({.texels = 48, .frames = 5, .colours = THUNDER, .steady = true}));
    folder.sprites("HOUDEN_2", {"RUMBLE_0"},
                   arcs({.texels = 56, .frames = 4, .colours = THUNDER, .steady = true, .seed = 3}));
    // The page number is the seed as well, so the two pages hold different bolts in the same
    // layout.
    for (int page : {2, 3})
        folder.page("RUMBLE_" + std::to_string(page))
            .paint_strip(
                {0, 0},
                bolt({.texels = 32, .height = 248, .frames = 4, .colours = THUNDER, .steady = true, .seed = page}));
    folder.sprites("SMOKE_1", {"RUMBLE_1"},
                   smoke({.texels = 48, .frames = 12, .colours = DUST, .anchor = Anchor::Low, .gain = 0.55f}));

    folder.sprites("JO_C04", sheet_strip(SPARK_STRIP, GOLDEN_SPARK_ROW));
    folder.page("ROCK").paint({0, 0}, strata());
    folder.model("STONE_1", 25, rock({.radius = 110, .colours = STONE}));
    add_sounds(folder);
}

}  // namespace sample
