// A flash over the whole view, whose colour follows ramps. Like all that only draws, it is dropped in a full pool.
//
//     eff_flash(16, {{0, 240}, {16, 0}});
#pragma once

#include "effects/kit/ramp.h"
#include "effects/point.h"

void eff_flash(int runs, const Ramp& red, const Ramp& green, const Ramp& blue);
// One colour, of which so many 255ths are added.
void eff_flash(int runs, Rgb colour, const Ramp& level);
inline void eff_flash(int runs, const Ramp& grey) { eff_flash(runs, grey, grey, grey); }
