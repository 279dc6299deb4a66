// The scenes of the rider's show with the sword.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles sword_rider_files;

namespace sword_rider {

enum Entry { ROCK, SKY, MOON, MIST, GLINT };
inline EffectFiles& files = sword_rider_files;

constexpr int VISIT_FRAMES = 15;  // for each target

// night.cpp
void show_night_sky(const Show& show);
void show_crag(const Show& show);

// sword.cpp
void draw_sword_glow(int pulse);
void add_hoof_glints();
void slash();

// visits.cpp
void visit_targets(const Show& show);

}  // namespace sword_rider
