// The scenes of the tide worm's show. Each starts its own tasks.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles great_wave_files;

namespace great_wave {

enum Entry { SPHERE, ROLLER, FOAM, SEA, WAVE, WAVE_FADING, SPLASH, DROP, SPHERE_TEXTURE };
inline EffectFiles& files = great_wave_files;

// drops.cpp
void gather_drops(const Show& show);
void swell_spheres(const Show& show);
void scatter_droplets(const Show& show);

// waves.cpp
void flood(const Show& show);
void raise_waves(const Show& show);
void send_great_wave(const Show& show);
void splash_targets(const Cast& cast);

}  // namespace great_wave
