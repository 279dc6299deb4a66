// A sprite that leans, and turns about its own length to face the eye. It lasts for its look's frames.
#pragma once

#include "effects/draw.h"
#include "effects/kit/axial.h"
#include "effects/space.h"

struct Plume {
    SpriteLook look;
    Xyz at, axis;  // in battle space; the axis is the sprite's y, and so points from its top to its foot
    int scale;

    bool run(int age) const {
        eff_draw_sprite({look, age}, {.scale = scale, .in = eff_axial_space(at, axis)});
        return age + 1 < look.frames();
    }
};

// The axis of one that leans by so much towards a point of eff_on_ring.
inline Xyz eff_leaning(int lean, int towards) { return eff_turned({0, PSX_ONE, 0}, {-lean, towards, 0}); }
