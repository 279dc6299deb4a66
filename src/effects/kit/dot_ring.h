// Sprites that face the eye, evenly spaced along a closed figure that may tumble.
#pragma once

#include <functional>

#include "effects/draw.h"

struct DotRing {
    EffectSpriteDraw dot;
    int dot_scale = PSX_ONE, push = 0;
    int count = 16;
    Xyz centre = {}, angles = {};
    std::function<Xyz(int angle)> figure;  // its point at an angle from 0 to a full turn, before it is turned

    Xyz offset(int number) const { return eff_turned(figure(number * PSX_TURN / count), angles); }
    void draw() const {
        for (int n = 0; n < count; n++) eff_draw_sprite(dot, eff_point_matrix(centre + offset(n), dot_scale, push));
    }
};
