// A puff of dust that starts somewhere on a ring on the ground, blows outwards and slows down, for 16 frames.
#pragma once

#include "effects/kit/chance.h"
#include "effects/kit/particles.h"

inline Puff ring_dust(const SpriteLook& look, Xyz centre, int distance, int speed, int scale) {
    const int angle = rand_angle();
    return {.look = look,
            .at = centre + eff_on_ring(angle, distance),
            .velocity = eff_on_ring(angle, speed),
            .drag = 512,
            .life = 16,
            .scale = scale,
            .push = -scale / 8};
}
