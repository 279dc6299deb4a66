// What the files of limit 41 share.
#pragma once

#include "effects/program.h"

namespace star_sphere {

constexpr int CYCLE_LENGTH = 8;  // models that take turns
enum Entry {
    STAR,
    SPHERE,
    INNER_SPHERE,
    STREAK,
    CONE,
    WAVE,
    FIRST_WAVE_SKIN,
    RING = FIRST_WAVE_SKIN + CYCLE_LENGTH,
    FIRST_ROCK,  // two large ones, then two small ones
    FIRST_EXPLOSION = FIRST_ROCK + 4,
    COLUMN = FIRST_EXPLOSION + CYCLE_LENGTH,
    ORB,
    FLARE,
    HALO,
    SMOKE,
};

// Over the attacker.
void spin_stars(Xyz at);
void swell_sphere(Xyz at);
void circle_orbs(Xyz at);

}  // namespace star_sphere

extern EffectFiles star_sphere_files;
