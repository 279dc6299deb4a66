// A thin wedge of light that opens and closes again.
#pragma once

#include <functional>

#include "effects/point.h"

struct LightBlade {
    Xyz root, tip;  // it is bright at the root, and dark at the far edge
    Xyz across;     // the direction of that edge from the tip, of length 4096
    int width = 0, widening = 0;
    int last_frame = 0;  // it widens for the first half
    Rgb colour = 160;
    std::function<void(LightBlade&)> move;  // after each frame

    bool run(int frame);
    void twist(int angle, Xyz axis);  // turns `across`
};

// Of length 4096.
Xyz eff_any_right_angle_to(Xyz direction);
