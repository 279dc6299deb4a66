// What is seen of the whirlwind. It runs out by itself, whatever becomes of those that it carries.
#pragma once

#include "effects/program.h"

namespace whirlwind {

enum Entry { FUNNEL, DUST, FLASH, GLINT, FIRST_ROCK, FIRST_FADING_ROCK = FIRST_ROCK + 3 };

// In the second pool: the funnel, with the rocks and the dust that it throws up.
void raise_funnel(Xyz from, Xyz towards);
void raise_landing_dust(int row, Xyz at);

}  // namespace whirlwind

extern EffectFiles whirlwind_files;
