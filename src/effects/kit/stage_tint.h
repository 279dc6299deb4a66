// The stage takes a colour for a while, and is as before when it is over.
#pragma once

#include "effects/kit/ramp.h"
#include "effects/point.h"

// By a ramp of the fade level, as in {{0, 0}, {8, 3072}, {40, 3072}, {48, 0}}.
struct StageTint {
    Rgb colour = {};
    Ramp level = 0;
    int runs = 0;  // 0: up to the ramp's last key

    bool run(int frame) const;
};
void eff_stage_tint(const StageTint& tint);

// By eff_stage_fade: there from now on, and back as quickly from frame `back_at` on.
void eff_stage_tint(Rgb colour, int level, int frames, int back_at);
// ... or when the program's last task has ended.
void eff_stage_tint_until_alone(Rgb colour, int level, int frames);
