// A model that faces the eye, flares up and is gone again within a few frames.
#pragma once

#include "effects/draw.h"
#include "effects/kit/over_floor.h"
#include "effects/kit/ramp.h"
#include "effects/kit/timeline.h"

// Its size in each frame of its life, in 4096ths.
inline constexpr Ramp LONG_WINK = {{0, 512}, {1, 1280}, {2, 4096}, {3, 1024}, {4, 256}};
inline constexpr Ramp SHORT_WINK = {{0, 2560}, {1, 4096}, {2, 1024}};

inline void eff_wink(const ModelLook& look, Xyz at, int size, const Ramp& shares = LONG_WINK) {
    constexpr int RADIUS = 800;
    eff_show(shares.key_count, [=](Frame frame) {
        const int scale = size * shares(frame) / PSX_ONE;
        eff_draw_model({look}, eff_over_floor(eff_point_matrix(at, scale, -scale / 16), RADIUS));
    });
}
