// The enemy skills.
#include "effects/programs.h"

EffectPrograms eff_skill_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
    };
}
