/*
 * Measures how far a point lies inside a sign and turns that distance into light. Outlines are
 * built from discs, bars and slanted edges, with std::max joining parts and std::min cutting one
 * down to what all its limits allow. `outlined` then keeps its own copy of such a function and
 * asks it at a texel.
 */
#include "sample/effects/signs.h"

#include "sample/space.h"

namespace sample {

float disc_outline(float x, float y, float centre_x, float centre_y, float radius) {
    return radius - std::hypot(x - centre_x, y - centre_y);
}

float heart_outline(float x, float y) {
    const float aside = std::abs(x), point = std::min(0.78f * (0.85f - y) - aside, y + 0.2f) * 0.8f;
    return std::max(disc_outline(aside, y, 0.4f, -0.3f, 0.44f), point);
}

float star_outline(float x, float y) {
    // The angle is folded to within 36 degrees of the nearest point, so one edge serves for ten:
    // it runs from 0.8 out at a tip to about 0.36 in a notch.
    const float aside = std::abs(std::remainder(std::atan2(x, -y), 72 * DEGREE)), out = std::hypot(x, y);
    return 0.39f * (0.8f - out * std::cos(aside)) - 0.92f * out * std::sin(aside);
}

float bar_outline(float x, float y, float left, float top, float right, float bottom) {
    return std::min({x - left, right - x, y - top, bottom - y});
}

float note_outline(float x, float y, bool pair) {
    const auto head_and_stem = [&](float at) {
        return std::max(disc_outline(x, y, at - 0.18f, 0.48f, 0.28f),
                        bar_outline(x, y, at - 0.04f, -0.72f, at + 0.1f, 0.48f));
    };
    if (pair)
        return std::max({head_and_stem(-0.3f), head_and_stem(0.55f), bar_outline(x, y, -0.3f, -0.75f, 0.65f, -0.48f)});
    // Taking 0.8 * x from y slants the flag: at x = 0.5 it hangs 0.4 lower.
    return std::max(head_and_stem(0), bar_outline(x, y - 0.8f * x, 0, -0.78f, 0.55f, -0.45f));
}

Art outlined(const ArtStyle& style, const std::function<float(float, float)>& outline) {
    return {style, [=](const Texel& t) {
                const float within = outline(t.x, t.y);
                const float rim = 0.36f * falloff(within, within < 0 ? 0.11f : 0.07f);
                return (0.3f + 0.7f * t.vigour) * (0.62f * ramp(-0.03f, 0.03f, within) + rim);
            }};
}

}  // namespace sample
