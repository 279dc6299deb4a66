// The gale glutton and its show.
#include "sample/effects/summons/bodies.h"
#include "sample/effects/summons/frames.h"

namespace sample {
namespace {

using namespace sfx;

// A floating bladder with a trumpet for a mouth. Its show draws it at three quarters of this size.
Figure glutton_figure() {
    constexpr Colour HIDE = rgb(0xF09038), BELLY = rgb(0xF8E8B8), FINS = rgb(0x3878C8), GULLET = rgb(0x401020);
    // Up is -y and forward is -z, so the lips sit 3850 in front of the middle of the body.
    constexpr Point3 MIDDLE = {0, -750, 1200}, LIPS = {0, -400, -2650};
    MeshGroup body, trumpet;
    add_ball(body, MIDDLE, {2100, 1950, 2150}, 14, HIDE);
    // A normal that points down has a positive y, so this paints the underside. It recolours
    // whatever the group holds so far, so it has to run before the fins and eyeballs go in, or
    // their lower faces would change too.
    for (MeshVertex& vertex : body.vertices)
        if (vertex.normal.y > 0.3f) vertex.colour = vertex_colour(BELLY);
    for (int n = 0; n < 15; n++) {
        // Five rows of three, each row 0.45 radians further back than the last. The outer two of a
        // row sit 0.2 * 0.75 * 0.75 = 0.11 radians behind the middle one, which bends the row. For
        // n = 7, aside is 0 and back is 0.8, so that fin points up and backwards about equally.
        const float aside = 0.75f * float(n % 3 - 1), back = 0.45f * float(n / 3) - 0.1f + 0.2f * aside * aside;
        const Point3 out = unit(Point3{aside, -std::cos(back), std::sin(back)});
        // The foot at 1850 is below the ball's least radius of 1950, which keeps it buried in the
        // hide. The point stands 600 to 800 clear.
        add_cone(body, MIDDLE + out * 1850, MIDDLE + out * 2750, 270, FINS);
    }
    for (float s : {-1.0f, 1.0f}) {
        add_ball(body, {560 * s, -1850, -230}, {420, 400, 290}, 8, WHITE);
        add_cone(body, {170 * s, -2130, -430}, {1150 * s, -2480, 0}, 130, FINS);
    }
    // The horn starts inside the body, narrows to 340 at seven tenths of its length and flares to
    // 800 at the lips.
    add_spindle(trumpet, {0, -550, -700}, LIPS, {{0, 750}, {0.35f, 380}, {0.7f, 340}, {0.92f, 560}, {1, 800}}, 10,
                HIDE);
    add_spindle(trumpet, LIPS, LIPS - Point3{0, 0, 60}, {{0, 800}, {1, 640}}, 10, FINS);
    // A flat dark disc across the 640 opening stands in for the throat, so the horn needs no
    // inside.
    add_spindle(trumpet, LIPS - Point3{0, 0, 60}, LIPS - Point3{0, 0, 70}, {{0, 640}, {1, 0}}, 10, GULLET);

    Figure figure = {MIDDLE,
                     {{"body", "root", {0, -550, -700}, {body}},
                      {"trumpet", "body", LIPS, {trumpet}},
                      {"rump", "body", {0, -500, 3100}}}};
    add_glowing_eyes(figure, "body", {533, -1867, -500}, 170, rgb(0xD01830));
    on_both_sides([&](const std::string& side, float sign) {
        const Point3 root = {300 * sign, -600, 1200}, cheek = {1050 * sign, -550, -150};
        MeshGroup pouch;
        add_ball(pouch, cheek, {800, 750, 800}, 10, rgb(0xF86858));
        // The jowl has no mesh. It gives the cheek a point deep in the body to turn about, so that
        // a turn swings the whole pouch outwards instead of spinning it in place.
        figure.limbs.push_back({side + "jowl", "body", root});
        figure.limbs.push_back({side + "cheek", side + "jowl", cheek, {pouch}});
    });
    add_wings(figure, "body", {{1850, -1300, 1400}, 2500, HIDE, FINS, true});
    add_chain(figure,
              {"tail", "rump", {{0, -400, 4000}, {0, -900, 4800}, {0, -1800, 5100}}, 600, 120, HIDE, BELLY, FINS});
    add_legs(figure, "body", {"leg", {1000, 700, 1000}, {1200, 1400, 600}, {1150, 1950, 900}, 380, HIDE, FINS, true});
    return figure;
}

BattleModel gale_glutton() {
    const Pose breathing_in = paired({{"cheek", {0, -22, 0}}}) +
                              Pose{.turns = {{"trumpet", {-18, 0, 0}}}, .shift = {0, -200, 500}, .tilt = {-12, 0, 0}};
    const Pose blowing = paired({{"cheek", {0, -12, 0}}}) + Pose{{{"trumpet", {6, 0, 0}}}};
    // The same pose at two keys is a hold: blowing lasts from 156 to 195. Each breath is drawn
    // slowly and let go in 6 frames, the first after 30 frames and the second after 23.
    const Act act = {{120, {}}, {150, breathing_in}, {156, blowing},      {195, blowing},
                     {215, {}}, {255, {}},           {278, breathing_in}, {284, blowing}};
    return performing(glutton_figure(), 74, 309, [&](int frame) {
        // The ramp keeps the bob at nothing up to frame 90 and brings it to its full 90 by frame
        // 110, so it doesn't set in with a jerk.
        const Pose bobbing = {.lift = 90 * ramp(90, 110, float(frame)) * swing(frame, 30)};
        // The 3 is the number of points in the tail chain of the figure, and has to change with
        // it.
        return pose_at(act, frame) + bobbing + beating(frame, 10, 28) + winding("tail", 3, {0, 16, 0}, frame, 26);
    });
}

// A band that winds outwards round the y axis, and is brightest at its head.
Form winding_band(float turns, float rise, float half_height, const ColourRamp& colours, float gain) {
    // Two rows put v at 0, 0.5 and 1, so the test for 0.5 below finds the middle line exactly.
    // Only that line is lit, and the band fades to nothing at both edges. Along its length the
    // light climbs until u = 0.8 and dies from 0.85 to 1: with a gain of 0.7, u = 0.4 gives 0.35.
    return surface(20, 2, colours, [&](float u, float v) {
        const float angle = 360 * DEGREE * turns * u, radius = 3800 + 1900 * u + 1100 * (v - 0.5f);
        return SurfacePoint{
            {radius * std::cos(angle), rise * (u - 0.5f) + half_height * (2 * v - 1), radius * std::sin(angle)},
            v == 0.5f ? gain * ramp(0, 0.8f, u) * ramp(1, 0.85f, u) : 0};
    });
}

// An opaque ceiling of cloud, from whose rim the blue of the sky reaches down.
Form cloud_ceiling() {
    constexpr ColourRamp CLOUD = {{0x3060B8, 0x7098D8, 0xC8D8F0, 0xFFFFFF}};
    constexpr float RADIUS = 8000;
    const Form ceiling = surface(32, 14, CLOUD, [](float u, float v) {
        const float x = RADIUS * v * std::cos(360 * DEGREE * u), z = RADIUS * v * std::sin(360 * DEGREE * u);
        // The 20 keeps both coordinates above zero: 8000 / 900 is 8.9, so they run from 11.1 to
        // 28.9.
        const float billow = rough_noise(x / 900 + 20, z / 900 + 20);
        // Over the outer three tenths the level settles on an even 0.33, so the billows don't
        // break off raggedly at the rim.
        return SurfacePoint{{x, -260 * (1 - billow), z}, std::lerp(1.5f * billow - 0.2f, 0.33f, ramp(0.7f, 1, v))};
    });
    // Only the ceiling is made opaque. The wall below it has 32 sides to match the 32 steps of the
    // ceiling, so the corners of the two rims line up.
    return blended(ceiling, FormBlend::Opaque) +
           lathe({{RADIUS, -300, 0.7f}, {RADIUS, 1500, 0.45f}, {RADIUS, 9000, 0.2f}, {0, 9000, 0.1f}},
                 {.colours = FROST, .sides = 32});
}

// Level streaks, which thin out towards the top of the upper half. The right four of its eight tiles are drawn
// mirrored, and so are painted that way.
Art funnel_skin(bool upper) {
    return {{.texels = 128, .colours = WHITE_LIGHT, .to_the_edge = true}, [=](const Texel& t) {
                // On the right half, the position runs backwards within each tile. At t.x = 0.3
                // the tile is 5.2, and round becomes 6 - 0.2 = 5.8.
                const float tile = 4 * (t.x + 1), round = t.x < 0 ? tile : float(cell_of(tile) + 1) - within_cell(tile);
                // The noise depends on height alone, which makes the streaks level. The sine
                // varies their strength, and 45 degrees a tile brings it through one full turn
                // over the eight tiles, so the last joins the first.
                const float band = 13 * t.y + 32,
                            streak = noise(0, band) * (0.7f + 0.3f * std::sin(45 * DEGREE * round + 2 * band));
                // Squaring the streak darkens the weak ones more than the strong. In the upper
                // half the light is down to a sixth at the top and whole from the middle
                // downwards.
                return (0.05f + 0.6f * streak * streak) * (upper ? ramp(-1.2f, 0, t.y) : 1);
            }};
}

void add_sounds(EffectFolder& folder) {
    folder.sound(538, whoosh(50, 3) + later(2.4, whoosh(56, 3)));
    // One `later` moves the whole bracket, so the whoosh and the warble start together at 5.7,
    // after the ping at 4.7. The order of the terms doesn't matter.
    folder.sound(540, later(5.7, whoosh(44, 1.2) + warble(46, 1.2)) + later(4.7, ping(84, 1)));
    folder.sound(541, rise(48, 2.2));
    folder.sound(542, later(2.3, roar(50, 2.6)));
    folder.sound(543, later(3.3, whoosh(42, 4) + quake(33, 4)) + later(6.5, whoosh(46, 4)));
    folder.sound(544, zap(70, 0.5));
    folder.sound(545, later(0.25, fall(66, 0.7)));
    folder.sound(546, later(0.9, clang(40, 1)));
    folder.sound(548, later(0.6, rise(60, 1.8)) + quake(31, 4));
    folder.sound(549, later(2.2, boom(44, 1.2)) + later(3.2, boom(40, 1.2)) + later(4.3, boom(36, 1.8)));
}

}  // namespace

void gale_glutton_creature(EffectFolder& folder) { folder.creature("GLUTTON", gale_glutton()); }

void glutton_whirlwind(EffectFolder& folder) {
    folder.model("EYE_1", 200, rays({.radius = 1500, .colours = EMBER}));
    folder.model("SKY_1", 200, cloud_ceiling());
    folder.model("WIND_1", 200, winding_band(0.7f, 1200, 260, WHITE_LIGHT, 0.7f));
    folder.model("WIND_2", 200, winding_band(1.2f, 4000, 1800, MINT, 0.45f));
    add_numbered_frames(folder, "SMOKE_", smoke({.texels = 48, .frames = 16, .colours = WHITE_LIGHT, .gain = 0.5f}));
    folder.sprites("SMOKE_A", {"SMOKE_A"}, smoke({.texels = 48, .frames = 10, .colours = AMBER, .gain = 0.55f}));
    folder.page("FUNNEL_1").paint({0, 0}, funnel_skin(true));
    folder.page("FUNNEL_2").paint({0, 0}, funnel_skin(false));
    add_sounds(folder);
}

}  // namespace sample
