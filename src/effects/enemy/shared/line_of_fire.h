// What is shot along a line. Beams, waves and balls are modelled pointing along -y.
#pragma once

#include "effects/kit/aim.h"
#include "effects/kit/moving_models.h"
#include "effects/kit/ramp.h"
#include "effects/program.h"

// Turns a model's -y to +z: along the line of fire, or, for a flat one that faces the eye, up from the floor.
constexpr Xyz TIPPED_FORWARD = {-1024, 0, 0};

// The turn about y that takes +z to the aim.
inline int eff_heading(const Aim& aim) { return psx_atan2(aim.to.x - aim.from.x, aim.to.z - aim.from.z); }

// It arrives after `flight` frames, and flies on.
struct BallOnLine {
    GlaringBall ball;
    Aim aim;
    int flight, life;
    Ramp level;  // 8 is full

    bool run(int frame) const;
};
