// A round piece of the floor whose rings rise and sink. It can be drawn from the frame after it was made.
#pragma once

#include "effects/kit/ground_picture.h"

class RipplingFloor {
public:
    static constexpr int RINGS = 32;  // beside the middle, which is ring 0

    RipplingFloor(Xyz centre, int ring_width);  // in battle space

    void draw();                                    // in the stage's light
    std::optional<int> height_at(Xyz point) const;  // nothing beyond its rim

    std::array<int, RINGS + 1> heights = {};

private:
    Xyz centre_;
    int ring_width_;
    GroundPicture picture_;
    EffectMesh disc_;
};
