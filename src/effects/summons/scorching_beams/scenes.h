// The scenes of the iron hall's show. Each starts its own tasks.
#pragma once

#include "effects/kit/clods.h"
#include "effects/summons/shared/show.h"

extern EffectFiles scorching_beams_files;

namespace scorching_beams {

constexpr int EXPLOSION_FRAMES = 12;
enum Entry { FLASH, DOME, SMOKE, FIRST_EXPLOSION };
inline EffectFiles& files = scorching_beams_files;

constexpr Xyz MUZZLE = {0, -4200, 2500}, TARGETS = {0, 0, 5000};

// pit.cpp
SharedSoil capture_floor(const Show& show);
void open_pit(const Show& show, const SharedSoil& soil);
void shed_debris(const Show& show, const SharedSoil& soil);

// smoke.cpp
struct Wisp {
    Puff puff;
    int whirl = 0;         // in each frame it goes so far round the anchor
    bool hurried = false;  // it shows all frames of its look within its life

    bool run(int age);
};
using Wisps = Swarm<Wisp>;
void roll_smoke(const Show& show, const Wisps& wisps);
void pour_dust(const Show& show, const Wisps& wisps);
void vent_jets(const Show& show, const Wisps& wisps);
void stamp_up_smoke(const Show& show);

// beams.cpp
void sweep_beams(const Show& show);

// blast.cpp
void ignite(const Show& show);
void blow_up(const Show& show, const SharedSoil& soil);
void fill_the_screen_with_fire();

}  // namespace scorching_beams
