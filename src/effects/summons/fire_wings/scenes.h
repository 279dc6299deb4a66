// The scenes of the fire bird's show. Each starts its own tasks.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles fire_wings_files;

namespace fire_wings {

enum Entry { WING_A, WING_B, SHINE, RAINBOW, CHAIN_LINK, CHAIN_LEAD, FIREBALL, SPARKLE, RING_SPARK };
inline EffectFiles& files = fire_wings_files;

// birth.cpp
void drop_core(const Show& show);
void unfold_wings(const Show& show);
void raise_flames(const Show& show);
void raise_pillars(const Show& show);
void scatter_embers(const Show& show);

// blaze.cpp
void show_rainbow(const Show& show);
void spin_rays(const Show& show);
void roll_flame_chain(const Show& show);
void stream_ring_sparks(const Show& show);

}  // namespace fire_wings
