// The scenes of the high drake's show. Each starts its own tasks.
#pragma once

#include "effects/kit/eased.h"
#include "effects/kit/ground_picture.h"
#include "effects/summons/shared/show.h"

extern EffectFiles lifted_floor_files;

namespace lifted_floor {

constexpr int ROCK_KINDS = 3;
enum Entry {
    BREATH,
    CHARGE,
    FAR_FLASH,
    SUNBEAM,
    MIST,
    FIRST_ROCK,  // of each kind a solid and a fading one
    CLOUD_ROLL = FIRST_ROCK + 2 * ROCK_KINDS,
    CLOUD_ROLL_GLOW,
    CLOUD_SEA,
    OVERCAST,
    BREATH_RING,
    BOLT_HALO,
    BALL,
    DUST,
    BOLT_CORE,
};
inline EffectFiles& files = lifted_floor_files;

constexpr int FLOOR_RADIUS = 4500, SKY_HEIGHT = -20000;
constexpr Xyz FAR_ABOVE = {-5000, SKY_HEIGHT, 0};  // where the floor is when it is seen from the ground again

// What falls from there comes down aslant.
constexpr Xyz drift_at(int height) { return {height * FAR_ABOVE.x / FAR_ABOVE.y, 0, 0}; }

// program.cpp
Xyz mouth_at(int frame);  // of the director

// floor.cpp
void lift_floor(const Show& show, const GroundPicture& picture);
void lift_enemies(const Show& show);
void strike_the_rim(const Show& show);
void raise_dust(const Show& show);

// rocks.cpp
void crumble(const Show& show);
void suck_up_rocks(const Show& show, int first_frame);
void rain_rocks(const Show& show);

// sky.cpp
void draw_overcast(const Show& show);
void part_the_clouds(const Show& show);
void let_in_sunbeams(const Show& show);
void spread_cloud_sea(const Show& show);
void paint_the_sky(const Show& show);

// breath.cpp
void gather_power(const Show& show, int first_frame);
void breathe(const Show& show, int first_frame);
void flash_far_above(const Show& show);

}  // namespace lifted_floor
