// The longest of the enemies' attacks. The sky breaks up, and a comet is followed from a far galaxy through the outer
// planets into the sun, which swells, swallows the inner ones, and bursts over the party.
//
// timeline.cpp says when each of these starts. They all lie round the origin of battle space, one after the other.
#pragma once

#include "effects/kit/camera_path.h"
#include "effects/kit/kit.h"

extern EffectFiles swelling_sun_files;

namespace swelling_sun {

// clang-format off
enum Entry {
    STARS, COSMOS, GALAXY, COMET, SKY, BLENDED_SKY,
    ICY_PLANET, ICY_SKIN, RINGED_PLANET, ITS_RINGS, NEAR_RINGS, ICE, ICE_BURST = ICE + 3, GIANT, STREAK, FLASH,
    METEOR, FAR_HOME, RED_PLANET, FAR_SUN, FAR_SCORCHED, LENS,
    SUN, SUN_HALO, SWOLLEN_SUN, CORONA, SUN_RING = CORONA + 2, BURSTS,
    SCORCHED_PLANET = BURSTS + 4, SCORCHED_SKIN, VEILED_PLANET, VEILED_SKIN, HOME,
    SPARK, ROCKS, NOVA_FLARE = ROCKS + 3, NOVA_RING, NOVA_CORE,
    CAPTIONS, CHART, SLIDING_LINES, FIRST_FORMULA, LISTED_LINES, SECOND_FORMULA,
};
// clang-format on

inline EffectFiles& files = swelling_sun_files;

extern const CameraPath CAMERA;

// ---- shatter.cpp

constexpr int SKY_WHEEL = 3;  // the stage's object that carries its sky
void shatter_sky();           // 60 frames; nothing, and a line in the log, without the stage's container
void shatter_icy_planet();
void shatter_scorched_planet();
void shatter_veiled_planet();

// ---- sky.cpp

void show_stars(int frames);
void show_lens_flare();
void white_flash(int frames);  // white at once
void white_pulse(int frames);  // ... or after 20 frames; both fade in their last 20

// ---- bodies.cpp

struct Comet {
    Xyz at, velocity;
    int life;
    Scale from, to;

    bool run(int frame) const;
};
void show_galaxy();
void show_impact_flash(int frames, int scale, bool fades);
void show_ringed_planet();
void show_ice_field();
void show_giant();
void add_streak();
void show_inner_system();
void show_home();

// ---- sun.cpp

void show_bulging_sun();
void show_swelling_sun();
void show_ignition();
void show_sun_over_the_party();
void show_nova();

// ---- lettering.cpp

void show_chart();
void show_sliding_lines();
void show_listed_lines();
void show_formula(int entry, Xyz at);
void show_caption(int number);

}  // namespace swelling_sun
