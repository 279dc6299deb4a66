// Fire as shapes, for the shows that burn.
#pragma once

#include "sample/effects/shapes.h"

namespace sample {

// A ring of tongues that stand on y = 0. `outline` gives their radius from foot (0) to tip (1).
struct Tongues {
    int count = 10;
    float height = 1000;
    float width = 1.3f;  // 1: they touch at their feet
    float twist = 0.1f;  // in turns, from foot to tip
    ColourRamp colours = FIRE;
    float gain = 0.6f;
};
Form tongues(const Tongues& ring, const std::function<float(float up)>& outline);

}  // namespace sample
