#include "sample/effects/lights.h"

#include "sample/numbers.h"

namespace sample {
Form needle(float from, float to, float half_width, const ColourRamp& colours, float gain) {
    return surface(2, 4, colours, [&](float u, float v) {
        const float belly = std::sin(PI * v);
        return SurfacePoint{{half_width * (2 * u - 1) * belly, std::lerp(from, to, v), 0},
                            u == 0.5f ? gain * (0.4f + 0.6f * belly) : 0};
    });
}

Form crossed(const Form& flat) { return flat + turned(flat, {0, 90, 0}); }

Form flat_ray(float from, float to, float first_half_width, float last_half_width, const ColourRamp& colours) {
    return surface(8, 1, colours, [&](float u, float v) {
        const float across = 2 * u - 1;
        return SurfacePoint{{across * std::lerp(first_half_width, last_half_width, v), std::lerp(from, to, v), 0},
                            1 - std::abs(across)};
    });
}

Form flare(float radius, const ColourRamp& colours, float gain) {
    return glow_disc({.radius = 0.6f * radius, .colours = colours, .gain = 0.75f * gain}) +
           rays({.radius = radius, .colours = colours, .gain = 0.8f * gain});
}

Form ray_of_light(float radius, float height, const ColourRamp& colours, float gain) {
    const Form vane = surface(2, 3, colours, [&](float u, float v) {
        const float aside = 2 * u - 1;
        return SurfacePoint{{radius * aside * (1.4f - v), -height * (1 - v), 0},
                            gain * std::sqrt(v) * (1 - std::abs(aside))};
    });
    return crossed(vane);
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
    return crossed(vane);
}

}  // namespace sample
