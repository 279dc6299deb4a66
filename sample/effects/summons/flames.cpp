/*
 * Builds a ring of flame tongues, each a narrow strip that is bent round the axis and follows the
 * radius that the caller's outline gives for its height.
 */
#include "sample/effects/summons/flames.h"

#include "sample/effects/figures.h"

namespace sample {

Form tongues(const Tongues& ring, const std::function<float(float up)>& outline) {
    return wheel_of(ring.count, [&](int n) {
        const float reach = 0.7f + 0.3f * chance(n, ring.count);
        return surface(2, 7, ring.colours, [&](float u, float v) {
            // `v` is 0 at the tip and 1 at the foot; the root narrows the strip to a point.
            // `reach` makes the tongues unequal, so the outline is followed to 1 only by the
            // longest.
            const float up = (1 - v) * reach, aside = (u - 0.5f) * ring.width * std::sqrt(v);
            const float flicker = 0.14f * std::sin(9 * up + float(n * n));
            const float angle = 360 * DEGREE * ((aside + flicker) / float(ring.count) + ring.twist * up);
            const float level = u == 0.5f ? (0.35f + 0.75f * v) * ramp(1.1f, 0.85f, v) * (v > 0) : 0.08f * v;
            return SurfacePoint{{outline(up) * std::cos(angle), -ring.height * up, outline(up) * std::sin(angle)},
                                ring.gain * level};
        });
    });
}

}  // namespace sample
