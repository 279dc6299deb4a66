// The models that the party can take the field in.
#pragma once

#include "sample/content/people/people.h"
#include "sample/game.h"

namespace sample {

// Each character's own, the guest's, the variants that weapons and stages ask for, and the four changed shapes;
// also the animations of their limits.
void add_party_models(Game& game);

Look fighter_look(int character);

}  // namespace sample
