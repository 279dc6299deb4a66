// Sprites that the air brakes, or lifts, by a different amount along each axis.
#pragma once

#include "effects/kit/particles.h"

struct Drifting {
    Puff puff;
    Scale kept = {};  // the 4096ths of each speed that are left after a frame

    bool run(int age) {
        const bool goes_on = puff.run(age);
        Xyz& velocity = puff.velocity;
        velocity = {velocity.scaled(kept.x).x, velocity.scaled(kept.y).y, velocity.scaled(kept.z).z};
        return goes_on;
    }
};

// For `kept`: it slows down on its way out, but rises evenly.
constexpr Scale level_speed_kept(int share) { return {share, PSX_ONE, share}; }
