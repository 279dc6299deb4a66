// Particles that several of the enemies' attacks have.
#pragma once

#include "effects/kit/particles.h"

// Any other particle, which waits unseen for some frames first.
template <class Particle>
struct Delayed {
    int delay;
    Particle particle;

    bool run(int frame) { return frame < delay || particle.run(frame - delay); }
};

// It drifts outwards ever more slowly, and rises ever faster.
struct Bubble {
    SpriteLook look;
    Xyz at, velocity;
    int scale;

    bool run(int frame);
};

// Sixteen frames of a sprite in front of what it has hit, after up to five frames.
Delayed<Puff> eff_late_spark(SpriteLook look, Xyz at, int usual_scale, Rgb tint = FULL_TINT);

// A sprite that plays once, somewhere near a point, and drifts away.
Puff eff_drifting_sparkle(SpriteLook look, Xyz near);
