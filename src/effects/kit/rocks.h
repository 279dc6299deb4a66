// A piece that tumbles through the air, bounces and fades, with its shadow. A task, which also fits into a Swarm.
#pragma once

#include "effects/kit/particles.h"

struct Rock {
    ModelLook look = {};
    ModelLook fading = {};  // a blended copy
    Xyz at = {}, velocity = {};
    int gravity = 50;  // above 0, so that it comes down
    Xyz angles = {}, spin = {};
    int scale = PSX_ONE;
    int bounces = 1;  // after so many it fades,
    int fade_frames = 8;
    int shadow_scale = 0;  // of SHADOW_MODEL; 0: it has none
    Bounce bounce = {1024, 2048};
    Space in = {};

    int faded = 0;
    bool run(int frame);
};

// A stone that bounces twice.
inline Rock eff_bouncing_model_task(ModelLook look, ModelLook fading, Xyz at, Xyz velocity, Xyz spin, int scale) {
    return {.look = look, .fading = fading, .at = at, .velocity = velocity, .spin = spin, .scale = scale, .bounces = 2};
}

// On the floor under a point. Black cannot darken, so it fades by shrinking.
void eff_draw_shadow(Xyz point, int scale, Fade fade = {0}, const Space& in = {});
