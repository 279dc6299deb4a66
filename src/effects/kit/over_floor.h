// For a large flat thing that faces the eye, which the floor would cut off in a straight line.
#pragma once

#include "effects/kit/placement.h"

// The same on the screen, but so much nearer and smaller that all within `radius` of its origin clears the floor. The
// radius is in its own units. It holds for this frame only.
Placement eff_over_floor(const Placement& placement, int radius);
