// The world from outside, the star drake's ray, and the clouds and the fire that it meets.
#include "sample/effects/summons/skies.h"
#include "sample/figure.h"
#include "sample/shading.h"
#include "sample/space.h"

namespace sample {
namespace {

using namespace sfx;

constexpr int SCALE = 200;
constexpr float EARTH_RADIUS = 5000 / 3.0f;
constexpr ColourRamp SEA_AND_LAND = {{0x0C2870, 0x2868B8, 0x489848, 0xC8B878}};
constexpr ColourRamp DEEP_SPACE = {{0x000000, 0x382078, 0x7078C0, 0xFFFFFF}};

// Its axis lies along x, so that no view looks at a pole. The sun stands above and behind it.
Form globe(float radius, const std::string& page) {
    const Form shape = surface(32, 16, WHITE_LIGHT, [=](float u, float v) {
        const float round = 360 * DEGREE * u, along = 180 * DEGREE * v;
        const Triple out = {std::cos(along), -std::sin(along) * std::cos(round), std::sin(along) * std::sin(round)};
        return SurfacePoint{out * radius, 0.72f + 0.28f * dot(out, {-0.3f, -0.95f, -0.1f})};
    });
    return textured(one_sided(shape), page);
}

Art thresholded(const Art& look, float from, float to) {
    return {look.style, [=](const Texel& t) { return ramp(from, to, look.level(t)); }};
}

Art continents() {
    const Art height = clouds({.texels = 256, .height = 128, .colours = SEA_AND_LAND, .seed = 2});
    return {height.style, [=](const Texel& t) {
                const float level = height.level(t) + 0.07f * noise(32 * t.x + 32, 24 * t.y + 24, 64);
                return level < 0.58f ? 0.33f * ramp(0.3f, 0.58f, level) : 0.62f + 0.38f * ramp(0.6f, 0.85f, level);
            }};
}

Form star_field() {
    constexpr float RADIUS = 90000;
    Dice dice = {14};
    Form all;
    for (const ColourRamp& colours : {WHITE_LIGHT, FROST, AMBER}) {
        MeshGroup group = {.blend_mode = int(FormBlend::Added), .two_sided = true};
        for (uint16_t first = 0; first < 3 * 260; first += 3) {
            const Triple way = dice.direction();
            const Point3 out = {way.x, way.y, way.z};
            const float size = dice.between(220, 460);
            const uint32_t colour = vertex_colour(colours.at(dice.between(0.75f, 1)));
            for (Point3 corner : {Point3{0, -1, 0}, {0.87f, 0.5f, 0}, {-0.87f, 0.5f, 0}})
                group.vertices.push_back({out * RADIUS + corner * aimed_along(out) * size, colour});
            group.triangles.push_back({first, uint16_t(first + 1), uint16_t(first + 2)});
        }
        all = all + shape_of(group);
    }
    return all;
}

Art far_stars() {
    const Art haze = clouds({.texels = 256, .colours = DEEP_SPACE});
    return {haze.style, [=](const Texel& t) {
                const float star = chance(cell_of(t.x * 64), cell_of(t.y * 64), 5);
                return star > 0.996f ? 0.45f + 100 * (star - 0.996f) : 0.1f + 0.2f * ramp(0.3f, 0.95f, haze.level(t));
            }};
}

void add_space(EffectFolder& folder) {
    folder.sprites("LENS_1", {"LENS02"}, ring({.texels = 72, .colours = MINT, .gain = 0.7f}));
    folder.sprites("LENS_2", {"LENS01"}, glow({.texels = 40, .colours = VIOLET, .gain = 0.8f}));
    folder.sprites("LENS_3", {"LENS02"}, star({.texels = 96, .colours = GOLD, .count = 6}));
    folder.sprites("LENS_4", {"LENS02"}, bubble({.texels = 32, .colours = AMBER, .gain = 0.8f}));
    folder.page("EARTH_1").paint({0, 0}, continents());
    folder.page("EARTH_2").paint({0, 0}, thresholded(clouds({.texels = 128, .seed = 7}), 0.52f, 0.95f));
    folder.model("EARTH_1", SCALE, globe(EARTH_RADIUS, "EARTH_1"));
    folder.model("EARTH_2", SCALE, globe(1.02f * EARTH_RADIUS, "EARTH_2"));
    constexpr Triple BEHIND_THE_RIM = {0, 0, 1600};
    const Form corona = lathe({{1650, 0, 1}, {2150, 0, 0.5f}, {2650, 0, 0}}, {.colours = CYAN, .sides = 40});
    const Form sun = glow_disc({.radius = 600, .colours = GOLD}) + rays({.radius = 1300, .colours = AMBER});
    folder.model("SUN_1", SCALE, moved(facing_eye(corona), BEHIND_THE_RIM));
    folder.model("SUN_2", SCALE, moved(sun, BEHIND_THE_RIM + Triple(0, -330, 0)));
    folder.model("STER", 4000, star_field());
    folder.page("NIVRA_2").paint({0, 0}, far_stars());
    folder.page("NIVRA_2").palette_row(2, DEEP_SPACE);
    for (int n = 0; const auto& [texels, colours] : {std::pair(96, ROSE), {128, AZURE}, {64, MINT}}) {
        n++;
        folder.page("NEBULA_" + std::to_string(n))
            .paint({0, 0}, smoke({.texels = texels, .colours = colours, .gain = 0.6f, .seed = n}));
    }
}

void add_ray(EffectFolder& folder) {
    folder.model("BRESS_1", SCALE, stretched(rays({.radius = 130, .colours = CYAN, .sides = 8}), {0.8f, 1, 1}));
    folder.model("BRESS_2", SCALE, glow_disc({.radius = 1300, .colours = CYAN}));
    folder.model("BRESS_3", SCALE, facing_eye(flat_ring({.radius = 1100, .inner = 850, .colours = AZURE})));
    folder.model("BRESS_4", SCALE, glow_disc({.radius = 1000, .colours = FROST}));
    folder.model("BRESS_5", SCALE, facing_eye(beam({.radius = 1100, .height = 5103, .colours = FROST, .gain = 1.2f})));
    folder.model("BRESS_6", SCALE, moved(glow_ball({.radius = 2200, .colours = FROST}), {0, 0, -5000}));
    folder.model("BRESS_7", SCALE, flat_ring({.radius = 2200, .inner = 1400, .colours = CYAN}));
    folder.model("BRESS_8", SCALE, dome({.radius = 800, .height = 500, .colours = FROST, .gain = 1.5f}));
    folder.model("TERA_1", 3000, glow_disc({.radius = 16000, .colours = FROST}));
    folder.model("KIRA_1", 205, rays({.radius = 2200, .sides = 16}));
}

void add_explosion(EffectFolder& folder) {
    folder.page("SKY_A").paint({0, 0}, fine_clouds({.texels = 256, .colours = MIST}, 4));
    folder.page("SKY_B").paint({0, 0}, fine_clouds({.texels = 256, .colours = AZURE, .gain = 0.4f, .seed = 1}, 3));
    folder.page("BOMB_1").paint_strip({0, 0}, blast({.texels = 64, .frames = 16, .colours = FIRE, .gain = 0.6f}), 4);
    folder.page("EXP2").paint({0, 0}, fine_clouds({.texels = 256, .colours = FIRE, .gain = 0.85f}, 2));
    folder.model("K01", 50000, dome({.radius = 7000, .colours = AZURE, .gain = 0.6f}));
    folder.model("SONIC_2", SCALE, flat_ring({.radius = 1700, .inner = 1300, .colours = CYAN}));
    folder.model("LINE_1", SCALE,
                 facing_eye(stretched(beam({.radius = 120, .height = 4000, .colours = GOLD}), {1, -1, 1})));
    folder.model("TERA_2", SCALE, surface(2, 1, FROST, [](float u, float v) {
                     return SurfacePoint{{1000 * (u - 0.5f), -6000 * v, 0}, u == 0.5f ? 1.0f : 0};
                 }));
}

}  // namespace

void ray_from_space(EffectFolder& folder) {
    add_space(folder);
    add_ray(folder);
    add_explosion(folder);

    folder.sound(674, rise(48, 2));
    folder.sound(675, later(2, chime(72, 3)));
    folder.sound(677, sparkle(79, 2));
    folder.sound(678, later(2.5, whoosh(50, 2)));
    folder.sound(679, later(7, roar(40, 2)));
    folder.sound(681, later(5, zap(55, 2) + roar(34, 2.5)) + rise(43, 5));
    folder.sound(682, later(7, boom(45, 1.5)));
    folder.sound(683, ping(91, 1));
    folder.sound(684, later(2, whoosh(45, 1.5)));
    folder.sound(685, later(2.5, fall(84, 2)));
    folder.sound(686, boom(31, 3));
    folder.sound(687, quake(28, 5));
}

}  // namespace sample
