// The scenes of the ash cook's show.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles crater_gate_files;

// All frames here are the director's, and each scene is started in the frame in which it is first seen.
namespace crater_gate {

enum Entry { CRATER, STONE, FLAME, SMOKE, PULSE, LAMP, LAMP_FADING, FLAME_LIGHT, ROPE };
inline EffectFiles& files = crater_gate_files;

constexpr int CRATER_OPENS = 61, SCENERY_GOES = 376;  // the second is the last frame of the creature and its gear
constexpr int runs_from(int frame) { return SCENERY_GOES + 1 - frame; }

// ground.cpp
Placement crater_top(const Show& show, int frame);  // it turns and rises, and takes the four flames along
void open_crater(const Show& show);
void raise_vents(const Show& show, int frame);  // in every frame

// flames.cpp
void light_ground_flames(const Show& show, int frame);  // in every frame
void hang_lamp(const Show& show, int frame);

// lights.cpp
void circle_ribbons(const Show& show);
void raise_streaks(const Show& show, int frame);
void raise_tube(const Show& show, int frame);
void burst_colours(int row);

// brew.cpp
void boil_ash(const Show& show, int frame);
void add_pulse(const Show& show, int frame);
void spit_cinders(const Show& show);
void blow_embers(const Show& show);

}  // namespace crater_gate
