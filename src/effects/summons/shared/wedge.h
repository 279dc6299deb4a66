// A ray of light from a point, which is as large on the screen however far away that is.
#pragma once

#include "effects/point.h"

struct Wedge {
    Rgb far_end, apex = 128;
    int length = 400;  // in units of the screen
};

// At angle 0 it points down. With a `width` of 4096 its far end is 100 units of the screen across.
void eff_draw_wedge(const Wedge& wedge, Xyz in_battle_space, int angle, int width);
