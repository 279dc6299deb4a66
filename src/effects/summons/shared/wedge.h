// A ray of light from a point, which is as large on the screen however far away that is.
#pragma once

#include "effects/point.h"

// At angle 0 it points down. With a `width` of 4096 it is a quarter as wide as it is long.
void eff_draw_wedge(Xyz in_battle_space, int angle, int width, Rgb far_end);
