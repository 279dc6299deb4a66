// What the hopper and the figure of light share: a visit from above, and sparks that hop away from under it.
#pragma once

#include "effects/kit/kit.h"

// A little over the head of the one target, or over the middle of several.
Xyz visit_point(RowMask targets);

// The creature appears over that point in frame 1, facing the attacker, and sinks until frame 16.
struct Visit {
    int leaves;           // it starts to fade
    int rises, is_risen;  // the first and the last frame of its way back up
    int hit, frames;
};
void visit_start(const Visit& visit, const Cast& cast);

// A flight under a pull that weakens.
struct Hop {
    Xyz at, velocity;
    int pull = 0;

    void step() {
        eff_fly(at, velocity, {0, pull, 0});
        pull -= pull >> 4;
    }
};
// Away from the point over several targets, to land all round them.
Hop visit_hop(Xyz from, int angle);
