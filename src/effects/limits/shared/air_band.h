// A band of textured air that spins about an upright axis. A task.
#pragma once

#include "effects/kit/ramp.h"
#include "effects/kit/shapes.h"

// The lower half of a page is wrapped once round it.
EffectMesh eff_air_band_mesh(const std::vector<OutlinePoint>& outline, int sides, int palette = 0);

struct AirBand {
    EffectMesh mesh;
    EffectTexture texture;
    Xyz at;
    int life;
    Ramp turn, width, height, brightness;
    int layers = 1;  // it is drawn so many times

    bool run(int frame) const;
};
