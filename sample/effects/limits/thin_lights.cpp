#include "sample/effects/limits/thin_lights.h"

#include <numbers>

namespace sample {
namespace {

constexpr float PI = std::numbers::pi_v<float>;

}  // namespace

Form needle(float from, float to, float half_width, const ColourRamp& colours, float gain) {
    return surface(2, 4, colours, [&](float u, float v) {
        const float belly = std::sin(PI * v);
        return SurfacePoint{{half_width * (2 * u - 1) * belly, std::lerp(from, to, v), 0},
                            u == 0.5f ? gain * (0.4f + 0.6f * belly) : 0};
    });
}

Form crossed(const Form& flat) { return flat + turned(flat, {0, 90, 0}); }

Form flat_ray(float from, float to, float first_half_width, float last_half_width, const ColourRamp& colours,
              float gain) {
    return surface(8, 1, colours, [&](float u, float v) {
        const float across = 2 * u - 1;
        return SurfacePoint{{across * std::lerp(first_half_width, last_half_width, v), std::lerp(from, to, v), 0},
                            gain * (1 - std::abs(across))};
    });
}

Form flare(float radius, const ColourRamp& colours, float gain) {
    return glow_disc({.radius = 0.6f * radius, .colours = colours, .gain = 0.75f * gain}) +
           rays({.radius = radius, .colours = colours, .gain = 0.8f * gain});
}

Art upright_line(ArtStyle style) {
    return {style, [](const Texel& t) {
                const float along = t.y * (1 + 0.3f * float(t.frame)), belly = std::max(1 - along * along, 0.0f);
                return belly * falloff(t.x, 0.15f + 0.35f * belly);
            }};
}

Art five_points(ArtStyle style) {
    return {style, [](const Texel& t) {
                const float from_point = std::abs(std::remainder(t.angle() + PI / 2, 2 * PI / 5));
                const float edge =
                    (0.5f + 0.5f * t.vigour) * 0.9f / (std::cos(from_point) + 2.3f * std::sin(from_point));
                const float body = ramp(edge + t.grain, edge - t.grain, t.radius) * (1 - 0.35f * t.radius / edge);
                return (0.3f + 0.7f * t.vigour) * std::max(body, 0.55f * falloff(t.radius, 0.55f));
            }};
}

void add_variants(EffectFolder& folder, const std::string& table, const std::string& page,
                  const std::vector<Art>& looks) {
    std::vector<std::vector<SpritePiece>> frames;
    for (const Art& look : looks) {
        const Point at = folder.page(page).find_room(look.style.texels, look.style.rows());
        folder.page(page).paint(at, look);
        frames.push_back({piece({at.x, at.y, look.style.texels, look.style.rows()}, look.style.anchor)});
    }
    folder.sprites(table, frames);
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
