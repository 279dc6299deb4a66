// The enemies' attacks.
#include "effects/programs.h"

EffectPrograms eff_enemy_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
    };
}
