// The scenes of the delver's show. Each starts its own tasks.
#pragma once

#include "effects/kit/clods.h"
#include "effects/summons/shared/show.h"

extern EffectFiles tipping_slab_files;

namespace tipping_slab {

enum Entry { HOLE, SMOKE, SPRAY };
inline EffectFiles& files = tipping_slab_files;

inline Puff smoke_at(const Show& show, Xyz at, int scale) {
    return {.look = files.sprite(SMOKE), .at = at, .scale = scale, .push = -128, .in = show.in};
}

// patch.cpp
void burst_the_ground(const Show& show, const SharedSoil& soil);

// slab.cpp
void tip_the_slab(const Show& show, const SharedSoil& soil, RowMask riders);

}  // namespace tipping_slab
