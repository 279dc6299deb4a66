// A vortex opens in the floor among the targets for 70 frames, and motes stream into it. From frame 20 on it swallows
// some of them, who leave the field without a hit. So name only those whom the action takes out of the fight: not
// somebody of stone, say, whom it catches but can't fell.
#pragma once

#include "effects/program.h"

struct Vortex {
    SpriteLook disc;  // colours 2 to 15 of its palette are rotated, a step in each frame
    SpriteLook rim;
    ModelLook swirl;
    EffectTexture motes;  // their cell lies at u = 128, in palette row 2
    int scale = 9472;
    int reach = 5000;  // from how far the motes come
    int mote_frames = 27;
};
constexpr int VORTEX_SWALLOWS_AT = 20, VORTEX_HAS_SWALLOWED_AT = 50;

void eff_vortex(const Vortex& vortex, RowMask targets, RowMask swallowed);
