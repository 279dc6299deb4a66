// The scenes of the cloud drake's show.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles sky_breath_files;

namespace sky_breath {

constexpr int BOMB_FRAMES = 16;
enum Entry { TWINKLE, SKY, WAKE, WHIRL, GLOW, BREATH_HEAD, BREATH, BREATH_RING, BLAST, SHOCK_RING, FLARE, FIRST_BOMB };
inline EffectFiles& files = sky_breath_files;

constexpr int START_HEIGHT = -27500;  // of the creature

// sky.cpp
void turn_sky(const Show& show);
void twinkle(const Show& show);
void blow_wind(const Show& show);

// breath.cpp
void gather_rays(const Show& show);
void swell_glow(const Show& show);
void breathe(const Show& show);
void scatter_bombs(const Show& show);
void add_blast(const Show& show);

}  // namespace sky_breath
