// A line of light that rushes in on a point in ten frames. A task, which also fits into a Swarm.
#pragma once

#include "effects/point.h"

struct RushingLine {
    Xyz centre;
    Xyz angles;  // turn +z to where it comes from
    int reach;   // of its dark tail at first; its bright head starts at 2000
    Rgb colour;

    bool run(int frame) const;
};
