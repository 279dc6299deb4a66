/*
 * Draws a thin triangle that widens, narrows and is moved by its own function.
 */
#include "effects/limits/shared/light_blade.h"

#include "effects/kit/pen.h"

bool LightBlade::run(int frame) {
    constexpr Rgb DARK = 4;
    Pen(Placement{}).triangle({root, colour}, {tip, DARK}, {tip + across.scaled(width), DARK});
    // With last_frame 3 and a width and widening of 400, the drawn widths are 400, 800, 400 and 0.
    width += frame < last_frame / 2 ? widening : -widening;
    move(*this);
    return frame < last_frame;
}

void LightBlade::twist(int angle, Xyz axis) {
    across = eff_rotate(eff_matrix_axis_angle(angle, eff_with_length(axis)), across);
}

Xyz eff_any_right_angle_to(Xyz direction) {
    const auto [x, y, z] = direction;
    return eff_with_length({-y - z, x - z, x + y});
}
