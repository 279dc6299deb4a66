#include "sample/effects/summons/flames.h"

#include <numbers>

namespace sample {

Form tongues(const Tongues& ring, const std::function<float(float up)>& outline) {
    constexpr float TURN = 2 * std::numbers::pi_v<float>;
    Form all;
    for (int n = 0; n < ring.count; n++) {
        const float reach = 0.7f + 0.3f * chance(n, ring.count);
        const Form tongue = surface(2, 7, ring.colours, [&](float u, float v) {
            const float up = (1 - v) * reach, aside = (u - 0.5f) * ring.width * std::sqrt(v);
            const float flicker = 0.14f * std::sin(9 * up + float(n * n));
            const float angle = TURN * ((float(n) + aside + flicker) / float(ring.count) + ring.twist * up);
            const float level = u == 0.5f ? (0.35f + 0.75f * v) * ramp(1.1f, 0.85f, v) * (v > 0) : 0.08f * v;
            return SurfacePoint{{outline(up) * std::cos(angle), -ring.height * up, outline(up) * std::sin(angle)},
                                ring.gain * level};
        });
        if (n == 0) all = shape_of({.blend_mode = tongue.mesh.groups[0].blend_mode, .two_sided = true});
        MeshGroup& group = all.mesh.groups[0];
        const auto first = uint16_t(group.vertices.size());
        std::ranges::copy(tongue.mesh.groups[0].vertices, std::back_inserter(group.vertices));
        for (const auto& [a, b, c] : tongue.mesh.groups[0].triangles)
            group.triangles.push_back({uint16_t(first + a), uint16_t(first + b), uint16_t(first + c)});
    }
    return all;
}

}  // namespace sample
