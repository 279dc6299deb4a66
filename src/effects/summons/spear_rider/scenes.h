// The scenes of the rider's show with the spear.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles spear_rider_files;

namespace spear_rider {

enum Entry { CLOUDS, LIT_CLOUDS, WIND, FLASH, RING, SMOKE, FIRE, GLOOM, SPEAR, SPEAR_GLOW };
inline EffectFiles& files = spear_rider_files;

// Its z is also the show's stand_off, so a change here moves the show against its target as well
// as the place of the strike.
constexpr Xyz TARGET = {0, 0, 3400};
// Up is negative. The clouds and the spear that pierces them both hang on this height.
constexpr int SKY_HEIGHT = -20000;

// gloom.cpp
void swell_gloom(const Show& show);
void rain(const Show& show);
void pour_smoke(const Show& show);
void shed_smoke(const Show& show);
void kick_up_dust(const Show& show);

// spear.cpp
void wield_spear(const Show& show);
void add_wind_rings(const Show& show);
void strike(const Show& show, Xyz hit_point);

// sky.cpp
void open_sky(const Show& show);
void shine_down(const Show& show);

}  // namespace spear_rider
