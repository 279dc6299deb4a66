// The spells and skills that bring a creature.
#include "effects/programs.h"

EffectPrograms eff_creature_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
    };
}
