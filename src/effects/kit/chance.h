// Random numbers and points. A range of 0 or less gives 0.
#pragma once

#include "effects/point.h"

int rand_below(int count);            // 0 to count - 1
int rand_from(int first, int count);  // first to first + count - 1
int rand_about(int reach);            // -reach to reach - 1
int rand_sign();                      // 1 or -1
int rand_angle();
Xyz rand_angles();
Xyz rand_tumble(int step);   // a spin about x and z, of up to seven such steps either way
Xyz rand_in_box(Xyz reach);  // rand_about on each axis
Xyz rand_in_box(int reach);
Xyz rand_on_ring(int radius, int y = 0);  // level, round the origin
Xyz rand_on_ball(int radius);

// (0, height, 0), longer or shorter by up to `spread`, and leaning by up to a tenth of a turn.
Xyz eff_random_point_near(int height, int spread);
