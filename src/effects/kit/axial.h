// For flat rays and streaks: a space that keeps its y axis, and turns about it to face the eye.
#pragma once

#include "effects/kit/placement.h"

// Point and direction are in battle space. It holds for this frame only.
Space eff_axial_space(Xyz at, Xyz y_axis, int push = 0);
