// Dust, footprints, wakes and exhaust: up to 32 small quads that move, fall and fade.
#pragma once

#include <vector>

#include "world/geometry.h"
#include "world/view/particle_frames.h"

struct WmParticle {
    int kind = 0;
    WmVector position, velocity;
    int direction = 0;  // of one that lies flat
    int fall_rate = 0;
    int frame = 0, frames_left = 0;
    int shade = 0, alpha = 0;
    bool peaked = false;  // it has faded in, or jumped
};

// Where particles come from. Offset and velocity are turned for each.
struct Emitter {
    WmVector base;
    WmVector offset = {}, velocity = {};
    int direction = 0;
    int fall_rate = 0;
};

void wm_particles_reset();
void wm_particle_spawn(int kind, const Emitter& emitter, int offset_angle = 0, int velocity_angle = 0);
void wm_particle_size_reset(int kind);
void wm_effects_update();

const std::vector<WmParticle>& wm_particles();
