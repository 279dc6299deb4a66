// What the hopper's visit and its pounce share.
#pragma once

#include "effects/kit/ramp.h"
#include "effects/program.h"

enum HopperEntry { HOPPER_STAR, HOPPER_DUST };
extern EffectFiles hopper_files;

constexpr int HOPPER_SIZE = 1120, HOPPER_STAR_SCALE = 2730;
constexpr Ramp hopper_star_light(int bright_at, int life) {
    return {{0, 0}, {bright_at, 104}, {life - 8, 104}, {life, 0}};
}

// After how many frames, 99 at most, a jump from `height` comes down on `floor`. Its pull weakens as that of a Hop.
int eff_jump_frames(int height, int speed, int pull, int floor);
