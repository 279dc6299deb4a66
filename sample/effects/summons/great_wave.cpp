// The tide worm and its show.
#include "sample/effects/folder.h"
#include "sample/effects/summons/bodies.h"

namespace sample {
namespace {

using namespace sfx;

constexpr ColourRamp SEA = {{0x082858, 0x1060A8, 0x38A8D8, 0xF0FCFF}};
constexpr int COILS = 20;
// Twenty coils of 500 make a worm 10000 long. The figure and its spine both use these two
// constants, so that the body fits the points it is laid along.
constexpr float COIL_LENGTH = 500;

// From the head backwards: down into the sea, and on through it in humps that run towards the tail.
std::vector<Point3> spine_from(Point3 head, int frame) {
    constexpr float SURFACE = -250;
    std::vector<Point3> points = {head};
    float pitch = 0;
    for (int coil = 0; coil < COILS; coil++) {
        // Up is -y, so the humps range from -1020 at a crest, well above the surface, to 20 in a
        // trough below it. The later phase of each further coil makes them travel.
        const float hump = SURFACE - 250 - 520 * swing(frame, 36, 0.16f * float(coil));
        // The further the spine is from the hump, the steeper it wants to go. From a head at -2600
        // the slope is cut off at 100 degrees, a little past straight down.
        const float wanted = std::clamp((hump - points.back().y) / 7, -60.0f, 100.0f);
        // A coil may bend only so far from the one before, which keeps the neck a curve. That same
        // head gives slopes of 32, 64 and 96 degrees for the first three coils.
        pitch += std::clamp(wanted - pitch, -45.0f, 32.0f);
        const float aside = 0.4f * swing(frame, 50, 0.1f * float(coil));
        // Taking the unit vector after the sideways part is added keeps all joints exactly
        // COIL_LENGTH apart, however the worm sways.
        points.push_back(points.back() +
                         unit(Point3{aside, std::sin(pitch * DEGREE), std::cos(pitch * DEGREE)}) * COIL_LENGTH);
    }
    return points;
}

BattleModel tide_worm() {
    Figure figure = serpent_figure({.length = COILS * COIL_LENGTH,
                                    .radius = 270,
                                    .coils = COILS,
                                    .hide = rgb(0x28A090),
                                    .belly = rgb(0xF0E0B0),
                                    .fins = rgb(0xF06868),
                                    .eyes = rgb(0xFFE040)});
    number_parts(figure, {{"head", 8}});
    // The shift is where its head is.
    const auto head_at = [](Point3 place, float nod, float jaw) {
        return Pose{.turns = {{"head", {nod, 0, 0}}, {"jaw", {jaw, 0, 0}}}, .shift = place};
    };
    const Act act = {{61, head_at({0, -500, -300}, -60, 0)},    {73, head_at({0, -2600, -1300}, 8, 5)},
                     {80, head_at({0, -2600, -1300}, 12, 8)},   {90, head_at({0, -2600, -1400}, 0, 30)},
                     {104, head_at({0, -2700, -1200}, 10, 5)},  {122, head_at({0, -3900, -300}, -10, 10)},
                     {136, head_at({0, -4100, -500}, -8, 40)},  {150, head_at({0, -3000, -900}, 10, 10)},
                     {178, head_at({0, -3200, -2200}, -5, 35)}, {193, head_at({0, -3700, -3400}, 15, 40)}};
    return performing(figure, 60, 194, [&](int frame) {
        const Pose acted = pose_at(act, frame);
        // Only the turns are passed on. The shift has already gone into the spine as the place of
        // the head, and adding it here would move the worm twice.
        return serpent_through(figure, spine_from(acted.shift, frame)) + Pose{acted.turns};
    });
}

// The wider spacing along x draws the ripples out into long crests. The 40 keeps the coordinates
// positive: at the far rim of the sea, z = -19000 still gives 12.9.
float ripples(float x, float z) { return rough_noise(x / 1500 + 40, z / 700 + 40); }

Form open_sea() {
    return surface(40, 22, SEA, [](float u, float v) {
        // This packs the rings towards the middle: v = 0.5 lies at 7125, not 9500.
        const float radius = 19000 * v * (0.5f + 0.5f * v);
        const float x = radius * std::cos(360 * DEGREE * u), z = radius * std::sin(360 * DEGREE * u);
        return SurfacePoint{{x, 90 * (0.5f - ripples(x, z)), z}, 0.1f + 0.6f * ripples(x, z)};
    });
}

// A roll about the x axis, of which `arc` gives the angle from its top.
Form roll(float radius, int rows, const ColourRamp& colours, float arc,
          const std::function<float(float x, float v)>& level) {
    return surface(30, rows, colours, [&](float u, float v) {
        const float x = 26000 * (u - 0.5f), angle = arc * DEGREE * (v - 0.5f);
        // The fourth power leaves the roll almost even along its length and pinches the ends to a
        // fifth: 95% of the size remains at u = 0.75. The noise repeats after 8 steps, so a full
        // roll closes without a step where v = 1 meets v = 0.
        const float size = radius * (1 - 0.8f * std::pow(2 * u - 1, 4.0f)) * (0.95f + 0.1f * noise(15 * u, 8 * v, 8));
        return SurfacePoint{{x, -size * std::cos(angle), size * std::sin(angle)}, level(x, v)};
    });
}

// Flat, with foam along the front, at -z. The program gives it its shape.
Form breaker() {
    return surface(39, 19, SEA, [](float u, float v) {
        const float x = 18000 * (u - 0.5f), z = -14500 + 12000 * v * (0.45f + 0.55f * v);
        // One random value for each corner of the grid. Rounding recovers the whole column and row
        // numbers, so the 39 and 19 must stay the same as those given to `surface`.
        const float froth = chance(int(std::lround(39 * u)), int(std::lround(19 * v))) - 0.5f;
        // Froth moves the edge of the foam by up to 2000 either way, which makes it ragged. At z =
        // -11250 the foam is 0.5 with no froth, 0 with froth at 0.5 and 1 with froth at -0.5.
        const float foam = ramp(-10000, -12500, z + 4000 * froth);
        // The factors of 1 - v die out towards the back, and the foam ends long before it. The
        // back edge is therefore a straight line at y = -60 and z = -2500.
        return SurfacePoint{
            {x, -60 - 160 * ripples(x, z) * (1 - v) - 260 * foam * (0.5f + froth), z + 500 * froth * (1 - v)},
            0.05f + 0.55f * ripples(3 * x, z / 2) + 0.6f * foam};
    });
}

Art water_drop() {
    // The drop is clear beyond a radius of 0.8, brightens towards its rim like a lens, and has a
    // small glint up and to the left.
    return {{.texels = 48, .colours = CYAN}, [](const Texel& t) {
                return ramp(0.8f, 0.68f, t.radius) * (0.35f + 0.5f * t.radius * t.radius) +
                       0.7f * falloff(std::hypot(t.x + 0.25f, t.y + 0.28f), 0.18f);
            }};
}

}  // namespace

void tide_worm_creature(EffectFolder& folder) { folder.creature("TIDEWORM", tide_worm()); }

void great_wave(EffectFolder& folder) {
    folder.page("WATER").paint({128, 0}, water_drop());
    folder.page("WATER_1").paint({0, 0}, clouds({.texels = 128, .colours = AZURE, .gain = 0.75f}));
    // The ball is only shaded in greys, since its colour comes from the page painted just above.
    folder.model("WATER_1", 100,
                 textured(ball({.radius = 900, .colours = {{0x707070, 0xA0A0A0, 0xD0D0D0, 0xFFFFFF}}}), "WATER_1"));
    folder.model("TEST", 500, open_sea());
    folder.model("WAVE_1", 100, roll(4150, 24, SEA, 360, [](float x, float v) {
                     return 0.05f + 0.75f * noise(x / 900 + 30, 16 * v, 16);
                 }));
    // An arc of 150 degrees never closes, so this noise needs no repeat. The sine takes the light
    // to 0 along both long edges instead.
    folder.model("WAVE_22", 100, roll(4400, 6, WHITE_LIGHT, 150, [](float x, float v) {
                     return std::sin(180 * DEGREE * v) * (0.05f + 0.7f * noise(x / 500 + 60, 9 * v));
                 }));
    folder.model("108", 150, breaker());
    folder.sprites("WAVEHIT", {"WAVEHIT"},
                   spark({.texels = 64, .frames = 10, .colours = FROST, .gain = 0.8f, .count = 14}));

    folder.sound(14, quake(34, 6) + later(3, whoosh(42, 3.5)) + later(6.8, splash(50, 2)));
    folder.sound(17, later(1.3, roar(48, 1.6)));
    folder.sound(19, bubbles(72, 3.8) + later(4, splash(60, 1.4)));
}

}  // namespace sample
