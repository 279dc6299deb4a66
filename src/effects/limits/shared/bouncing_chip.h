// One of three chips that a blast throws: it spins, bounces without losing speed, and dims at the end of 30 frames.
#pragma once

#include "effects/kit/chance.h"
#include "effects/kit/particles.h"

inline Puff bouncing_chip(const SpriteLook& look, Xyz at, Xyz velocity) {
    return {.look = look,
            .at = at,
            .velocity = velocity,
            .gravity = {0, 20, 0},
            .bounce = {PSX_ONE},
            .life = 30,
            .playing = still(rand_below(3)),
            .scale = 2048,
            .brightness = dimming(22, 8),
            .spin = {0, 0, 512}};
}
