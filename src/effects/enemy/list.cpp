// The enemies' attacks.
#include "effects/programs.h"

EffectStart eff_enemy125_start;
extern EffectFiles strafing_files;

EffectPrograms eff_enemy_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"strafing", {enemy(125)}, eff_enemy125_start, &strafing_files},
    };
}
