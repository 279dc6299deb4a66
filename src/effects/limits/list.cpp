// The limit breaks.
#include "effects/programs.h"

EffectPrograms eff_limit_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
    };
}
