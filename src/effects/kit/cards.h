// A card flips up at the attacker and rises away, floats before the eye and turns over, and is thrown from there at the
// target, which shows a mark in frame 82. It takes 93 frames and posts no hit.
#pragma once

#include "effects/program.h"

// A card lies in the x-z plane.
struct CardThrow {
    ModelLook card;
    ModelLook fading = {};  // in its place while the thrown card fades
    int attacker = 0, target = 0;
};
void eff_card_director_task(const CardThrow& cards);
