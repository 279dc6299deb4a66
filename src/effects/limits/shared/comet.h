// A glowing head that leaves smoke where it has been.
#pragma once

#include <vector>

#include "effects/draw.h"

struct Comet {
    ModelLook head;  // flies along its -z
    int head_scale;
    SpriteLook smoke;  // of 13 frames: the last is the freshest
    int smoke_scale;
    std::vector<Xyz> path = {};  // the last few places, the oldest first

    void move_to(Xyz point);
    void draw(Fade fade, Rgb smoke_tint) const;  // nothing until it has been in two places
};
