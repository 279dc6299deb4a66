// The weather that the attacker calls up. All of it lies in `scene`, at whose origin he stands, looking along +z.
#pragma once

#include "effects/kit/placement.h"
#include "effects/program.h"

namespace rain_and_sky {

// Each flyer has an entry, because each has its wings elsewhere.
constexpr int FLYERS = 3;
enum Entry { FIRST_FLYER, LIGHT_LINE = FLYERS, POOL, SKY, FLARE, GLITTER, RIPPLE };

void rain(const Space& scene);
void spread_pool(const Space& scene);
void open_sky(const Space& scene);  // with its flyers, its rays and a flare in the lens
void gather_halo(const Space& scene);

}  // namespace rain_and_sky

extern EffectFiles rain_and_sky_files;
