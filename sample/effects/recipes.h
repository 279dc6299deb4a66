// The data of all effects.
#pragma once

#include "sample/content/sound/sound_effects.h"
#include "sample/game.h"

namespace sample {

// Makes every recipe's folder of "magic.lgp", and answers the sounds that the recipes ask for.
std::vector<SoundEffect> add_effect_folders(Game& game);
void add_effect_sheets(Game& game);

}  // namespace sample
