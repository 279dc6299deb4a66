// Thrown weapons and coins.
#include "effects/programs.h"

EffectPrograms eff_weapon_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
    };
}
