// The storm smith and its show.
#include "sample/effects/sheets.h"
#include "sample/effects/summons/bodies.h"
#include "sample/effects/summons/flames.h"
#include "sample/effects/summons/frames.h"

namespace sample {
namespace {

using namespace sfx;

constexpr int TILE = 64;

BattleModel storm_smith() {
    constexpr Colour BRONZE = rgb(0xE0A038), IRON = rgb(0x8890A8);
    Figure figure = giant_figure({.height = 4000,
                                  .girth = 1.55f,
                                  .attire = RAM_HORNS | BEARD | PAULDRONS | BARE_CHEST,
                                  .skin = rgb(0x7868B8),
                                  .cloth = rgb(0x982830),
                                  .trim = BRONZE,
                                  .hair = rgb(0xF0F0F8),
                                  .eyes = rgb(0xFFF860)});
    add_horn(shape_on(figure, "head"), {{0, -3850, -150}, {0, -4200, -330}, {0, -4650, -280}}, 130, BRONZE);
    const Point3 hand = limb_of(figure, "r_forearm").tip, head = hand + Point3{0, 900, -1300};
    // The hammer goes into the forearm's own mesh. It needs no limb and follows each swing of the
    // arm.
    MeshGroup& hammer = shape_on(figure, "r_forearm");
    // The -0.25 starts the shaft a quarter of its length behind the hand, so that the fist grips
    // it and not its end.
    add_rod(hammer, between(hand, head, -0.25f), head, 70, 70, rgb(0x684028));
    // Nearly at right angles to the shaft, which runs along {0, 900, -1300}: the products 450000
    // and -455000 almost cancel. If the shaft is turned, this has to turn with it.
    const Point3 face = {0, 500, 350};
    // The paired entries at 0 and 1 close the ends with flat faces of radius 400. The waist
    // between them is 300, and the bronze band of 340 stands out from it.
    add_spindle(hammer, head - face, head + face, {{0, 0}, {0, 400}, {0.2f, 300}, {0.8f, 300}, {1, 400}, {1, 0}}, 6,
                IRON);
    add_rod(hammer, head - face * 0.15f, head + face * 0.15f, 340, 340, BRONZE);

    const Pose hovering =
        paired({{"arm", {-15, 0, -30}}, {"forearm", {-45, 0, 0}}, {"leg", {-15, 0, -8}}, {"leg_low", {35, 0, 0}}});
    const Pose wound_up = hovering + Pose{{{"r_arm", {-125, 0, 0}}, {"body", {-14, 0, 0}}}};
    // Struck is written out in full and doesn't build on `hovering`, since the knees fold the
    // other way round from the flight. The -620 brings the body down to match them.
    const Pose struck =
        paired({{"leg", {-60, 0, -20}}, {"leg_low", {85, 0, 0}}}) +
        Pose{{{"body", {48, 0, 0}}, {"head", {-35, 0, 0}}, {"r_arm", {-72, 0, -12}}, {"l_arm", {20, 0, -35}}}, -620};
    // The smith climbs to 2100, sinks a little while the arm is drawn back, then drops from 1500
    // to -620 in the 4 frames up to 268. The blow is held until 300 before he stands up.
    const Act act = {{230, hovering + Pose{.lift = 1200}},
                     {242, hovering + Pose{.lift = 2100}},
                     {256, wound_up + Pose{.lift = 2000}},
                     {264, wound_up + Pose{.lift = 1500}},
                     {268, struck},
                     {300, struck},
                     {318, paired({{"arm", {0, 0, -15}}, {"forearm", {-40, 0, 0}}})}};
    return performing(figure, 229, 334, [&](int frame) { return pose_at(act, frame); });
}

// From the middle of its top to the middle of its foot, so that any two fit together. A tip dies away.
Art bolt_piece(int seed, bool is_tip) {
    constexpr ColourRamp ARC = {{0x000000, 0x281878, 0x8880E8, 0xFFFFE0}};
    return {{.texels = TILE, .colours = ARC, .to_the_edge = true}, [=](const Texel& t) {
                const float down = (t.y + 1) / 2, along = 4 * down;
                // Knots 0 and 4 are always in the middle, which is what lets the foot of one piece
                // meet the top of the next. The three between are thrown up to 0.25 aside,
                // differently for each seed.
                const auto knot = [&](int n) { return n % 4 ? 0.5f * (chance(n, seed) - 0.5f) : 0; };
                // The distance from the zigzag at this height. At down = 0.375, along is 1.5, so
                // the line is halfway between knots 1 and 2.
                const float aside = t.x - std::lerp(knot(cell_of(along)), knot(cell_of(along) + 1), within_cell(along));
                // A thin bright core and a wide faint halo around the same line.
                return (0.85f * falloff(aside, 0.035f) + 0.25f * falloff(aside, 0.16f)) * (is_tip ? 1 - down : 1);
            }};
}

// Two crossed leaves of light, from the origin to a point of the y-z plane.
Form lance(Triple tip, float half_width, const ColourRamp& colours) {
    const auto leaf = [&](Triple across) {
        // Only the middle column is lit, so the light falls away to both edges. The leaf widens
        // from 0.3 to 1.3 of its half width while it dims to nothing at the tip.
        return surface(2, 3, colours, [&](float u, float v) {
            return SurfacePoint{tip * v + across * ((2 * u - 1) * (0.3f + v)), u == 0.5f ? 0.8f * (1 - v * v) : 0};
        });
    };
    // Swapping y and z with one sign changed gives a direction square to the tip: {0, -1900, 1400}
    // gives {0, 1400, 1900}. This holds only while the tip has no x, and the tip must not be the
    // origin, which has no direction.
    return leaf({half_width, 0, 0}) + leaf(unit(Triple(0, tip.z, -tip.y)) * half_width);
}

void add_sounds(EffectFolder& folder) {
    folder.sound(623, boom(52, 1.5));
    folder.sound(624, crackle(86, 3));
    // The rise runs from 2.7 to 4.5 and leads up to the clang at 4.6.
    folder.sound(625, later(2.7, rise(70, 1.8)) + later(4.6, clang(86, 0.8)));
    folder.sound(626, zap(84, 0.4) + later(0.65, shatter(80, 1.4)));
    folder.sound(627, later(2, whoosh(52, 1.5)));
    folder.sound(628, later(3, crackle(58, 2.6)));
    folder.sound(629, thud(50, 0.4) + later(0.8, thud(46, 0.4)) + later(1.5, thud(42, 0.4)));
    folder.sound(630, later(2.3, boom(36, 2)));
    folder.sound(631, later(3.8, roar(38, 1.6)));
    folder.sound(633, boom(32, 1.6) + clang(48, 1.2));
    folder.sound(634, quake(30, 3.8));
}

}  // namespace

void storm_smith_creature(EffectFolder& folder) { folder.creature("SMITH", storm_smith()); }

void lightning_cage(EffectFolder& folder) {
    // Four tiles to a row: piece 6 lands at {128, 64}. The first row holds the through pieces and
    // the second the tips.
    for (int n = 0; n < 8; n++) folder.page("CAGE_1").paint({n % 4 * TILE, n / 4 * TILE}, bolt_piece(n, n >= 4));
    // A comet's head is its first frame, so it starts at its full size.
    const Art burning = {{.texels = TILE, .frames = 16, .colours = FIRE}, [](const Texel& t) {
                             // The phase slides the noise along y from frame to frame, so the
                             // lumps seem to stream through the fire.
                             const float lumps = rough_noise(3 * t.x + 20, 3 * t.y + 2 * t.phase + 20);
                             // The light falls with the square of the age, to a quarter at half
                             // its life, while the blob spreads from 0.45 towards 0.7. The lumps
                             // push its edge in or out by up to 0.15.
                             return 0.85f * (1 - t.age) * (1 - t.age) * (0.5f + 0.7f * lumps) *
                                    falloff(t.radius + 0.3f * (0.5f - lumps), 0.45f + 0.25f * t.age);
                         }};
    // The names count from 1 and the frames from 0. The first eight go on one page and the rest on
    // the other.
    for (int frame = 0; frame < 16; frame++)
        add_single_frames(folder, {"EXP" + std::to_string(frame + 1)}, frame < 8 ? "CAGE_1" : "CAGE_2", burning, frame);
    folder.sprites("JO_C01", sheet_strip(SPARK_STRIP, CYAN_SPARK_ROW));
    folder.page("ICE_1").paint({0, 0}, clouds({.texels = 128, .colours = FROST, .gain = 1.25f}));

    folder.model("FLASH_1", 200, rays({.radius = 1700, .colours = LIGHTNING, .gain = 0.9f}));
    folder.model("LINE_1", 200, lance({0, 0, 3500}, 130, CYAN));
    folder.model("LINE_2", 200, lance({0, -1900, 1400}, 170, GOLD));
    // The first fire widens from 2700 to 3200 as it goes up and rings the scene. The second
    // narrows from 600 to 300 and makes a pillar.
    folder.model("FIRE_1", 200,
                 tongues({.count = 16, .height = 2600, .gain = 0.55f}, [](float up) { return 2700 + 500 * up; }));
    folder.model("FIRE_2", 200,
                 tongues({.count = 6, .height = 2000, .twist = 0.3f, .colours = EMBER, .gain = 0.4f},
                         [](float up) { return 600 - 300 * up; }));
    folder.model("BOMB_1", 200, dome({.radius = 4380, .height = 3800, .colours = FIRE}));
    // The inner edge of 4800 keeps the ring outside the dome, whose radius is 4380. Raising it by
    // 20 keeps it out of the plane of y = 0.
    folder.model("SONIC_1", 200,
                 moved(flat_ring({.radius = 6500, .inner = 4800, .colours = AMBER, .gain = 0.7f}), {0, -20, 0}));
    add_sounds(folder);
}

}  // namespace sample
