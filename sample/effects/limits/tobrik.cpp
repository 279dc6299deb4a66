// Tobrik's limits: the fire of the forge, and the mill.
#include "sample/effects/folder.h"
#include "sample/effects/lights.h"
#include "sample/figure.h"

namespace sample {

using namespace sfx;

namespace {

// In the x-y plane: two rims on spokes, with paddles between them.
Form mill_wheel(float radius) {
    constexpr int PADDLES = 10;
    MeshGroup group;
    const auto at = [&](int paddle, float out, float side) {
        return Point3{radius * out, 0, 0.25f * radius * side} * turn_by({0, 0, 360.f * float(paddle) / PADDLES});
    };
    for (int n = 0; n < PADDLES; n++) {
        for (float side : {-1.f, 1.f}) {
            add_rod(group, at(n, 0.78f, side), at(n + 1, 0.78f, side), radius / 16, radius / 16, WHITE, 4);
            if (n % 2) add_rod(group, at(n, 0, side), at(n, 0.78f, side), radius / 12, radius / 20, WHITE, 4);
        }
        add_plate(group, {at(n, 0.72f, -1.1f), at(n, 1, -1.1f), at(n, 1, 1.1f), at(n, 0.72f, 1.1f)},
                  Point3{0, radius / 24, 0} * turn_by({0, 0, 360.f * float(n) / PADDLES}), WHITE);
    }
    return faceted(shape_of(group), AMBER, 1.1f);
}

// The upper right one, with its angle at (size, -size).
Form sight_corner(float size) {
    constexpr ColourRamp PAINT = {{0x60FF80, 0x60FF80, 0x60FF80, 0x60FF80}};
    const auto bar = [&](float width, float height) {
        return surface(1, 1, PAINT, [&](float u, float v) {
            return SurfacePoint{{size - width * u, height * v - size, 0}};
        });
    };
    return bar(0.55f * size, 0.11f * size) + bar(0.11f * size, 0.55f * size);
}

// Half of a notched ring round a diamond: the right one, or the left.
Art lock_mark_half(float side) {
    return {{.texels = 72, .colours = CYAN}, [=](const Texel& t) {
                const float ring = ramp(0.08f, 0.04f, std::abs(t.radius - 0.8f)) * (std::abs(t.y) > 0.16f);
                const float diamond = ramp(0.09f, 0.04f, std::abs(std::abs(t.x) + std::abs(t.y) - 0.45f));
                return t.x * side > 0.08f ? ring + diamond : 0;
            }};
}

}  // namespace

void charged_shot(EffectFolder& folder) {
    folder.model("Q07", 25, one_sided(ball({.radius = 400, .colours = FIRE, .gain = 2.4f})));
    Page& page = folder.page("LB07");
    for (auto [side, top] : {std::pair(32, 0), {24, 32}, {16, 56}}) {
        page.paint({128, top}, star({.texels = side, .colours = GOLD, .gain = 1.3f}));
        page.paint({128 + side, top}, chip({.texels = side, .colours = GOLD, .seed = side}));
    }
    page.palette_row(1, FIRE);
    folder.sound(40, rise(50, 1.45) + later(1.45, boom(42, 1)));
}

void flour_blast(EffectFolder& folder) {
    folder.model("LB08", 200, dome({.radius = 13000, .height = 15000, .colours = AMBER}));
    folder.model("CBOMBER", 200, dome({.radius = 18000, .colours = FIRE, .gain = 0.85f, .seed = 3}));
    folder.model("NETSU", 200, column({.radius = 5200, .height = 3600, .inner = 6200, .colours = EMBER, .gain = 0.7f}));
    folder.model("IMPULSE", 200, flat_ring({.radius = 18000, .inner = 13000, .colours = AMBER}));
    folder.model("SHOUGEKI", 200, glow_ball({.radius = 1200, .colours = GOLD}));
    folder.sprites("HAHEN", {"LBVIII01"}, chip({.texels = 32, .frames = 3, .colours = FIRE, .steady = true}));
    folder.sprites("SMOG", {"LBVIII00"},
                   smoke({.texels = 72, .frames = 8, .colours = MIST, .anchor = Anchor::Low, .gain = 0.75f}));
}

void swelling_emblem(EffectFolder& folder) {
    folder.model("LB09", 200, mill_wheel(7000));
    const auto glint = [](int points) { return star({.texels = 56, .colours = GOLD, .gain = 1.3f, .count = points}); };
    folder.variants("M_BRAKE", "M_BREAK", {glint(4), glint(5), glint(6)});
}

void knock_back(EffectFolder& folder) {
    const Form cone = column({.radius = 2500, .height = 9000, .inner = 10000, .colours = FIRE, .gain = 1.3f});
    folder.model("LB10A", 200, facing_eye(cone) + flare(9000, AMBER));
    const Form wave = lathe({{5000, -1800, 0}, {7000, -500, 0.85f}, {8000, 900, 0}}, {.colours = CYAN});
    folder.model("LB10B", 200, facing_eye(wave));
    folder.sprites("LB10D2", {"LB10C01"},
                   flame({.texels = 32,
                          .height = 96,
                          .frames = 8,
                          .colours = AMBER,
                          .anchor = Anchor::Top,
                          .gain = 0.8f,
                          .turn = 0.5f}));
}

void lock_on(EffectFolder& folder) {
    folder.model("SITE", 100, sight_corner(1500));
    folder.variants("LOCK_ON", "LB1100", {lock_mark_half(1), lock_mark_half(-1)});
    folder.sprites("ROCKS", {"LB1100"}, chip({.texels = 40, .colours = DUST}));
    folder.model("LBXI", 100, flat_ray(0, -30000, 1100, 1100, AZURE));
    folder.model("CSBOMBER", 100, column({.radius = 450, .height = 4200, .colours = CYAN}));
    folder.model("LB11", 100, dome({.radius = 1200, .height = 1600, .colours = AZURE}));
    folder.model("IMPULSE1", 100, column({.radius = 800, .height = 450, .inner = 1100, .colours = VIOLET}));
    folder.model("IMPULSE2", 100, flat_ring({.radius = 1100, .inner = 850, .colours = CYAN, .gain = 0.7f}));
    folder.model("NEKKOU", 100, moved(flat_ring({.radius = 1500, .inner = 1100, .colours = AZURE}), {0, -20, 0}));

    // One sound has all of it: the sights, and then the six rays.
    Notes all = rise(60, 1);
    for (int n = 0; n < 8; n++) all = all + later(0.33 + 0.45 * n, blip(n < 7 ? 88 : 95, 0.1));
    for (int n = 0; n < 6; n++) all = all + later(4.8 + n / 3.0, zap(70, 0.3) + boom(40, 0.7));
    folder.sound(582, all);
}

void volley(EffectFolder& folder) {
    folder.model("LB12", 200, flare(1000, GOLD));
    folder.model("OITA", 200, turned(crossed(needle(0, 4200, 900, AMBER)), {0, 0, -90}) + flare(2000, GOLD));
    folder.model("JO_FIR", 25, crossed(needle(140, 480, 70, FIRE)));
    folder.sprites("LB12", {"LB12"}, spark({.texels = 56, .frames = 8, .colours = FIRE}));
    folder.sound(273, rattle_loop(52, 0.53));
}

void leaping_ray(EffectFolder& folder) {
    folder.model("BEAM_1", 200, flat_ray(0, 12500, 350, 1500, CYAN));
    folder.model("BEAM_2", 200, flare(500, CYAN));
    folder.model("BEAM_3A", 200, facing_eye(flat_ring({.radius = 450, .inner = 340, .colours = FROST})));
    folder.sprites("SMOKE_1", {"SMOKE_1"}, smoke({.texels = 32, .frames = 8, .colours = FROST, .gain = 0.33f}));
    folder.sprites("SMOKE_2", {"SMOKE_1"}, smoke({.texels = 40, .frames = 8, .colours = MIST, .gain = 0.7f}));
    folder.sprites("HIT_1", {"HIT_1"},
                   spark({.texels = 40, .frames = 8, .colours = AZURE, .anchor = Anchor::Low, .gain = 0.6f}));
    folder.sound(56, thud(36, 0.5));
}

}  // namespace sample
