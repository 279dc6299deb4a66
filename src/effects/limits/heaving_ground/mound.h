// A patch of the floor heaves up for 30 frames with everybody who stands on it, and shatters. All drop back to where
// they stood, and each target is hit as it lands.
#pragma once

#include "effects/program.h"

// It takes the floor's picture now, and rises from the next frame on.
void eff_heave_ground(Xyz origin, RowMask targets, const SpriteLook& smoke);
