// Flashes at a point, and over the whole view.
#pragma once

#include "effects/kit/flash.h"
#include "effects/kit/particles.h"

// A flat model that faces the eye, and grows as it fades.
struct FlashGrowth {
    int life = 15;
    int scale = 2048, scale_step = 600;
    int fade_step = 256;
};
void eff_growing_flash(ModelLook model, Xyz at, const FlashGrowth& growth = {});

// For eff_flash.
constexpr Rgb MAGENTA_WASH = {255, 0, 255};

// The camera's focus trembles by so much.
void eff_focus_shudder(int amplitude, int runs);
