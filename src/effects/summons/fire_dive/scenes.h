// The scenes of the salamander's show. Each starts its own tasks.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles fire_dive_files;

namespace fire_dive {

constexpr int FLAME_SHEET_FRAMES = 9;
enum Entry {
    CIRCLE,
    FLAME_BURST,
    TWIN_FLAME,
    RING,
    FIRST_FLAME_SHEET,
    EXPLOSION = FIRST_FLAME_SHEET + FLAME_SHEET_FRAMES,
    SMOKE,
    CONE_TEXTURE,
    GROUND_TEXTURE,
};
inline EffectFiles& files = fire_dive_files;

// The creature and the column of fire rush along z together.
constexpr int CHARGE_FRAMES = 20;
constexpr Ramp CHARGE_Z = {{0, -5000}, {CHARGE_FRAMES, 25000}};

// eruption.cpp
void open_ground(const Show& show);
void erupt(const Show& show);
void explode(const Show& show);
void breathe_smoke(const Show& show);

// charge.cpp
void wind_up_vortex(const Show& show);
void drive_fire_column(const Show& show);
void raise_flame_sheets(const Show& show);

// heat_wave.cpp
void wobble_the_screen();

}  // namespace fire_dive
