// A few new sprites in each frame, anywhere in a box, each played once.
#pragma once

#include "effects/kit/kit.h"

struct SpriteCloud {
    int first_frame, last_frame, a_frame;
    int life = 12;
    int tint = FULL_TINT;
    bool swells = false;  // it shows its first picture only, which grows and shrinks
};

struct CloudBox {
    Xyz foot;
    int reach, height;
};
void sprite_cloud_fill(const CloudBox& box, SpriteLook look, const SpriteCloud& cloud, int usual_scale);

// Round the target, from the floor to twice the height of its middle.
void sprite_cloud_round(int row, SpriteLook look, const SpriteCloud& cloud);
