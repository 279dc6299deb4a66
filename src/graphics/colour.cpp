/*
 * Converts colours between packed 32-bit values and four floats, which run from 0 to 255 or from 0
 * to 1, and mixes them. The mixing functions share one helper that writes red, green and blue but
 * keeps the alpha already in `out`. The caller must therefore set `out` before the call.
 */
#include "graphics/colour.h"

#include <algorithm>
#include <cmath>

#include "engine/numbers.h"

namespace {

// Writes `channel(x, y)` of the two colours' red, green and blue.
void combine(const FloatColour& x, const FloatColour& y, uint32_t& out, auto channel) {
    // Rounds to the nearest whole number; in the default mode a tie goes to the even one, so 2.5
    // gives 2.
    auto rounded = [&](double a, double b) { return int(std::lrint(channel(a, b))); };
    out = colour_argb(colour_alpha(out), rounded(x.red, y.red), rounded(x.green, y.green), rounded(x.blue, y.blue));
}

}  // namespace

FloatColour gfx_colour_from_bytes(uint32_t colour) {
    return {float(colour_blue(colour)), float(colour_green(colour)), float(colour_red(colour)),
            float(colour_alpha(colour))};
}

FloatColour gfx_colour_to_unit(const FloatColour& colour) {
    // 1 / 255, so that 255 becomes 1.
    constexpr float STEP = 0.003921569f;
    return {colour.blue * STEP, colour.green * STEP, colour.red * STEP, colour.alpha * STEP};
}

FloatColour gfx_unit_colour(uint32_t colour) { return gfx_colour_to_unit(gfx_colour_from_bytes(colour)); }

uint32_t gfx_colour_to_bytes(const FloatColour& unit) {
    auto byte = [](float channel) { return float_to_int(channel * 255.0); };
    return colour_argb(byte(unit.alpha), byte(unit.red), byte(unit.green), byte(unit.blue));
}

void d3d_colour_scale(float factor, const FloatColour& colour, uint32_t& out) {
    d3d_colour_blend(factor, 0, {}, colour, out);
}

void d3d_colour_blend(float a, float b, const FloatColour& first, const FloatColour& second, uint32_t& out) {
    // `a` weighs the second colour and `b` the first. With a = 0.25, b = 0.75 and reds of 200 and
    // 100, the result is 25 + 150 = 175.
    combine(first, second, out, [=](double x, double y) { return a * y + b * x; });
}

void d3d_colour_modulate(const FloatColour& unit_x, const FloatColour& unit_y, uint32_t& out) {
    combine(unit_x, unit_y, out, [](double x, double y) { return x * y * 255; });
}

void d3d_colour_modulate_255(const FloatColour& x, const FloatColour& y, uint32_t& out) {
    combine(x, y, out, [](double a, double b) { return a * b / 255; });
}

void d3d_colour_add_clamped(const FloatColour& unit_x, const FloatColour& unit_y, uint32_t& out) {
    combine(unit_x, unit_y, out, [](double x, double y) { return std::clamp(x + y, 0.0, 1.0) * 255; });
}
