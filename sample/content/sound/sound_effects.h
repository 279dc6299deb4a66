// The sample game's sound effects.
#pragma once

#include "sample/content/sound/instrument.h"

namespace sample {

struct SoundEffect {
    int id;  // 1 to 750
    Notes notes;
    bool operator==(const SoundEffect&) const = default;
};

std::vector<SoundEffect> sound_effects();

// Throws for an id that is given twice or that the bank has no place for.
std::map<int, Sound> play_effects(const std::vector<SoundEffect>& effects);

// The bank and the wave songs. Of `more`, each number counts once, and only where sound_effects() lacks it.
struct Game;
void add_sounds(Game& game, const std::vector<SoundEffect>& more);

}  // namespace sample
