#include "effects/summons/shared/wedge.h"

#include "arena/screen.h"
#include "effects/kit/pen.h"

// At the projection's distance a unit is one of the screen.
void eff_draw_wedge(Xyz in_battle_space, int angle, int width, Rgb far_end) {
    const Xyz apex = eff_point_to_camera(in_battle_space);
    if (apex.z <= 0) return;
    const Pen pen({.at = apex.scaled(btl_projection_distance, apex.z),
                   .angles = {0, 0, angle},
                   .scale = {width, PSX_ONE, PSX_ONE},
                   .in = in_camera()});
    pen.triangle({{}, 128}, {{-50, 400, 0}, far_end}, {{50, 400, 0}, far_end});
}
