// Two enemies sink through the floor in one action, and burst out of it in another. They are always those of rows 5
// and 6, the places are fixed, and neither action posts a hit.
#pragma once

#include "effects/kit/ground_picture.h"
#include "effects/kit/kit.h"

namespace burrowers {

using Dust = Swarm<Puff>;
void add_dust(const Dust& dust, Xyz at, int scale_range = 2048);

// ground.cpp: two humps travel through the floor for 28 frames, and stay for 45 more.
void heave_ground(const GroundPicture& floor, const Dust& dust);
GroundPicture capture_floor();

// buried.cpp
void sink(const Dust& dust);
void rise(const Dust& dust);

}  // namespace burrowers
