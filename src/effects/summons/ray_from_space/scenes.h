// The scenes of the star drake's show.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles ray_from_space_files;

namespace ray_from_space {

// clang-format off
enum Entry {
    FIRST_LENS, EARTH = FIRST_LENS + 4, AIR, CORONA, SUN,
    MOTE, GATHERED, MOUTH_RING, MOUTH_BALL, RAY, RAY_TIP, AIR_RING, AIR_BLAST,
    GLOW, STARS, GLINT, SHOCK_SHELL, SHOCK_RING, SPLINTER, PILLAR,
    CLOUDS_A, CLOUDS_B, BOMB, BACKDROP, FIRST_NEBULA, DOME = FIRST_NEBULA + 3,
};
// clang-format on
inline EffectFiles& files = ray_from_space_files;

// space.cpp
void show_space(const Show& show);
void raise_sun(const Show& show);

// ray.cpp
void gather_light(const Show& show);
void charge();
void fire(const Show& show);
void strike_the_air(const Show& show);

// clouds.cpp
void part_clouds();
void close_in();

// explosion.cpp
void strike_the_ground(const Show& show);
void explode(const Show& show);

}  // namespace ray_from_space
