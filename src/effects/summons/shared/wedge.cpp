#include "effects/summons/shared/wedge.h"

#include "arena/screen.h"
#include "effects/kit/pen.h"

// At the projection's distance a unit is one of the screen.
void eff_draw_wedge(const Wedge& wedge, Xyz in_battle_space, int angle, int width) {
    const Xyz apex = eff_point_to_camera(in_battle_space);
    if (apex.z <= 0) return;
    const Pen pen({.at = apex.scaled(btl_projection_distance, apex.z),
                   .angles = {0, 0, angle},
                   .scale = {width, PSX_ONE, PSX_ONE},
                   .in = in_camera()});
    pen.triangle({{}, wedge.apex}, {{-50, wedge.length, 0}, wedge.far_end}, {{50, wedge.length, 0}, wedge.far_end});
}
