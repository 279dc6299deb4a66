// The cloud drake's sky, wind and breath.
#include "sample/effects/summons/frames.h"
#include "sample/effects/summons/skies.h"

namespace sample {
namespace {

using namespace sfx;

constexpr int SCALE = 200;

// It hangs down in its middle.
Form sky() {
    constexpr float REACH = 1750;
    const Form sheet = surface(14, 14, WHITE_LIGHT, [](float u, float v) {
        const float x = 2 * u - 1, z = 2 * v - 1, radius = std::hypot(x, z);
        return SurfacePoint{{REACH * x, 650 * falloff(radius, 0.5f), REACH * z}, ramp(1, 0.45f, radius)};
    });
    return seen_from_below(sheet, "SKY_A", REACH);
}

// Along +z from its head.
Form breath() {
    const Form core = beam({.radius = 900, .height = 1800, .colours = AMBER, .gain = 1.1f});
    return turned(core + streaky_tube(1000, -1800, 0, FIRE, 0.6f, 0.6f), {-90, 0, 0});
}

}  // namespace

void sky_breath(EffectFolder& folder) {
    folder.sprites("FLASH_2", {"FLASH_2"}, star({.texels = 48, .colours = LIGHTNING}));
    folder.page("SKY_A").paint({0, 0}, whirling_clouds({.texels = 128, .colours = FROST, .gain = 0.72f}));
    folder.model("SKY_A", SCALE, sky());
    folder.model("WIND_1", SCALE,
                 funnel({.radius = 1700, .height = 2000, .inner = 500, .colours = CYAN, .gain = 0.9f}));
    folder.model("WIND_2", SCALE, streaky_tube(1900, -9000, 0, FROST, 0.9f));
    folder.model("CIRCLE_1", SCALE, glow_disc({.radius = 3200, .colours = GOLD}));
    folder.model("BRESS_1", SCALE, glow_ball({.radius = 40000, .colours = AMBER}));
    folder.model("BRESS_2", SCALE, breath());
    folder.model("RING_1", SCALE, facing_eye(flat_ring({.radius = 1300, .inner = 800, .colours = GOLD})));
    folder.model("EXP_1", SCALE, one_sided(ball({.radius = 1500, .colours = FIRE, .gain = 1.3f})));
    folder.model("RING_2", SCALE, flat_ring({.radius = 1200, .inner = 1000, .colours = AMBER, .gain = 0.8f}));
    folder.model("LIGHT_1", SCALE, rays({.radius = 1300, .colours = GOLD, .gain = 0.8f}));
    add_numbered_frames(folder, "BOMB_", blast({.texels = 56, .frames = 16, .colours = FIRE, .gain = 0.75f}));

    folder.sound(636, quake(32, 4));
    folder.sound(637, later(0.6, sparkle(84, 1.5)) + later(5, whoosh(52, 3)));
    folder.sound(639, whoosh(40, 0.8) + later(1.2, whoosh(40, 0.8)));
    folder.sound(640, later(2.4, whoosh(40, 0.8)));
    folder.sound(641, later(3.2, roar(42, 1.6)));
    folder.sound(642, rise(55, 2));
    folder.sound(643, later(2, roar(36, 2)));
    folder.sound(644, later(2, hiss(60, 2)));
    folder.sound(646, later(0.55, boom(33, 2)));
    folder.sound(647, quake(30, 2.8));
}

}  // namespace sample
