#include "sample/effects/limits/common_forms.h"

#include <numbers>

namespace sample {

constexpr float PI = std::numbers::pi_v<float>;

Form ray_of_light(float radius, float height, const ColourRamp& colours, float gain) {
    const Form vane = surface(2, 3, colours, [&](float u, float v) {
        const float aside = 2 * u - 1;
        return SurfacePoint{{radius * aside * (1.4f - v), -height * (1 - v), 0},
                            gain * std::sqrt(v) * (1 - std::abs(aside))};
    });
    return vane + turned(vane, {0, 90, 0});
}

Form shooting_star(float radius, float length, const ColourRamp& colours) {
    const Form vane = surface(2, 4, colours, [&](float u, float v) {
        constexpr float ALONG[] = {-0.08f, 0, 0.12f, 0.5f, 1}, WIDTHS[] = {0.2f, 0.9f, 1, 0.6f, 0.2f},
                        LEVELS[] = {0, 1, 0.8f, 0.45f, 0};
        const int row = int(std::lround(4 * v));
        const float aside = 2 * u - 1;
        return SurfacePoint{{radius * aside * WIDTHS[row], length * ALONG[row], 0},
                            LEVELS[row] * (1 - std::abs(aside))};
    });
    return vane + turned(vane, {0, 90, 0});
}

Form blast_dome(const ColourRamp& colours) {
    constexpr int SIDES = 24, RINGS = 10;
    return surface(SIDES, RINGS, colours, [](float u, float v) {
        const int side = int(std::lround(u * SIDES)) % SIDES, ring = int(std::lround(v * RINGS));
        const float radius = 4484 * std::sin(PI / 2 * v), streak = chance(side), mottle = chance(side, ring, 1);
        return SurfacePoint{
            {radius * std::cos(2 * PI * u), -2078 * std::cos(PI / 2 * v), radius * std::sin(2 * PI * u)},
            ring ? (0.02f + 0.62f * streak * streak * streak + 0.12f * mottle) * ramp(1.05f, 0.8f, v) : 0.4f};
    });
}

Art opaque_blast(int texels) {
    constexpr ColourRamp FLAME_AND_SOOT = {{0x302420, 0xA83008, 0xF88818, 0xFFF0A0}};
    const Art fire = blast({.texels = texels, .frames = 8, .colours = FLAME_AND_SOOT});
    return {fire.style, [=](const Texel& t) { return 1.3f * fire.level(t) - 0.25f; }};
}

Art glowing_sign(const ArtStyle& style, const std::function<float(const Texel&)>& inside) {
    return {style, [=](const Texel& t) {
                const float depth = inside(t);
                return 0.62f * ramp(-0.03f, 0.03f, depth) + 0.36f * falloff(depth, depth < 0 ? 0.13f : 0.07f);
            }};
}

}  // namespace sample
