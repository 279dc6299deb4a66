#include "sample/effects/summons/skies.h"

namespace sample {

Art whirling_clouds(ArtStyle style) {
    style.to_the_edge = true;
    return {style, [](const Texel& t) {
                const float angle = t.angle() + 3.2f * std::sqrt(t.radius) + float(t.seed);
                const float x = t.radius * std::cos(angle), y = t.radius * std::sin(angle);
                return ramp(0.15f, 0.95f,
                            0.7f * rough_noise(5 * x + 20, 5 * y + 20) + 0.3f * noise(19 * x + 9, 19 * y));
            }};
}

Art fine_clouds(const ArtStyle& style, int times) {
    const Art coarse = clouds(style);
    return {coarse.style, [=](Texel t) {
                t.x *= float(times);
                t.y *= float(times);
                return ramp(0.1f, 0.95f, coarse.level(t));
            }};
}

Form seen_from_below(Form shape, const std::string& page, float reach) {
    for (MeshGroup& group : shape.mesh.groups) {
        for (MeshVertex& vertex : group.vertices) {
            vertex.u = 0.5f + 0.5f * vertex.position.x / reach;
            vertex.v = 0.5f + 0.5f * vertex.position.z / reach;
        }
    }
    return textured(std::move(shape), page);
}

Form streaky_tube(float radius, float top, float bottom, const ColourRamp& colours, float gain, float fading) {
    constexpr int SIDES = 32;
    return surface(SIDES, 10, colours, [=](float u, float v) {
        const float angle = 360 * DEGREE * u + 1.2f * v, streak = chance(int(std::lround(u * SIDES)) % SIDES, 4);
        const float strength = std::lerp(1.0f, std::sqrt(4 * v * (1 - v)), fading);
        return SurfacePoint{{radius * std::cos(angle), std::lerp(top, bottom, v), radius * std::sin(angle)},
                            gain * strength * (0.1f + streak * streak)};
    });
}

}  // namespace sample
