// The scenes of the frost queen's show. Each starts its own tasks.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles snow_and_ice_files;

namespace snow_and_ice {

constexpr int BLOCKS = 4;
enum Entry { FIRST_BLOCK, STREAK = BLOCKS, SPOT, HAND_GLOW, HAND_BURST, SPARKLE, SMOKE, FLAKE, SHARD_TEXTURE };
inline EffectFiles& files = snow_and_ice_files;

// snow.cpp: from the director's frame 5 on, until the last flake has gone
void let_it_snow(const Show& show);

// hand.cpp
void gather_at_the_hand(const Show& show);
void throw_streaks(const Show& show);

// ice.cpp
void grow_ice_blocks(const Show& show);
void raise_smoke(const Show& show);

}  // namespace snow_and_ice
