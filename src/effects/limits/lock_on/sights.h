// The view is red for 66 frames, while sights close on one target after the other.
#pragma once

#include "effects/program.h"

struct SightsLook {
    ModelLook corner;  // the upper right one
    SpriteLook mark;   // a frame for either half
};
void eff_close_sights(const SightsLook& look, RowMask targets);
