#include "sample/effects/limits/common_forms.h"

#include "sample/numbers.h"

namespace sample {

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

void paint_air(Page& page, const ColourRamp& colours, float gain) {
    const auto wisps = [](const Texel& t) {
        const float round = 8 * (t.x + 1) + 2.5f * t.y + 16;
        const float wisp = 0.65f * noise(round, 0.8f * t.y + 9, 16) + 0.35f * noise(2 * round, 2 * t.y + 20, 32);
        return ramp(0.25f, 0.8f, wisp) * ramp(-1, 0.3f, t.y) * ramp(1.1f, 0.7f, t.y);
    };
    page.paint({0, 128},
               {{.texels = 256, .height = 128, .colours = colours, .gain = gain, .to_the_edge = true}, wisps});
}

}  // namespace sample
