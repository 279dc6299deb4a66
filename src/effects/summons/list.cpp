// The summons.
#include "effects/programs.h"

EffectPrograms eff_summon_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
    };
}
