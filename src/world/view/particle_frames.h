// What each kind of particle looks like: a run of frames, which are cells of the sheet "dfx".
#pragma once

#include <array>
#include <cstdint>

#include "graphics/render_state.h"

enum ParticleKind : uint8_t {
    PARTICLE_SPRAY_LEFT = 0,
    PARTICLE_SPRAY_RIGHT = 1,
    PARTICLE_LEFT_FOOTPRINT = 2,
    PARTICLE_RIGHT_FOOTPRINT = 3,
    PARTICLE_BIRD_FOOTPRINT = 4,
    PARTICLE_SNOW_CLOD = 5,
    PARTICLE_CLOD = 6,
    PARTICLE_GROWING_RING = 7,
    PARTICLE_DUST = 8,
    PARTICLE_BOAT_WAKE = 9,
    PARTICLE_LEAVES = 10,
    PARTICLE_RIPPLE = 12,
    PARTICLE_SPLASH = 13,
    PARTICLE_MANY_LEAVES = 14,
    PARTICLE_WHEEL_SPLASH = 15,
    PARTICLE_WHEEL_DUST = 16,
    PARTICLE_BUBBLES = 17,
    PARTICLE_SHIP_WAKE = 18,
    PARTICLE_FIRST_SIGN = 20,  // four signs over somebody's head
    PARTICLE_RISING_SIGN = 23,
    PARTICLE_FIRST_BURST = 28,  // eight
    PARTICLE_RIGHT_JET = 36,    // three of each
    PARTICLE_LEFT_JET = 39,
    PARTICLE_STERN_JET = 42,
    PARTICLE_SUBMARINE_WAKE = 45,  // four
    PARTICLE_DEBRIS = 49,
    PARTICLE_VAPOUR = 50,  // six
    PARTICLE_SMOKE = 56,
    PARTICLE_PULSING_GLOW = 57,
    PARTICLE_STEADY_GLOW = 58,
    PARTICLE_KIND_COUNT,
};

// What a particle does in each update that it spends on a frame.
enum class ParticleMode : uint8_t { Plain, FadeOut, Grow, FadeInAndOut, Jump, FadeFast, Fade, Loop };

struct WmParticleFrame {
    bool first = false;  // of its run
    uint8_t length = 1;  // updates
    ParticleMode mode = ParticleMode::Plain;
    BlendMode blend = BlendMode::Half;
    uint8_t size = 0;  // in units of 16; growing changes it for all particles on this frame
    uint8_t column = 0, row = 0;
};

constexpr int PARTICLE_CELL = 16;  // texels
using ParticleFrames = std::array<WmParticleFrame, 140>;

ParticleFrames wm_particle_frames();
int wm_particle_first_frame(int kind);
bool wm_particle_is_flat(int kind);  // it lies on the ground; the others face the camera
