// The items that have programs of their own.
#include "effects/programs.h"

EffectStart eff_smoke_start;
EffectStart eff_echo_start;
EffectStart eff_greens_start;
extern EffectFiles smoke_screen_files;
extern EffectFiles echo_swarm_files;
extern EffectFiles thrown_greens_files;

EffectPrograms eff_item_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"smoke_screen", {item(16)}, eff_smoke_start, &smoke_screen_files},
        {"echo_swarm", {item(12, 59)}, eff_echo_start, &echo_swarm_files},
        {"thrown_greens", {item(62, 63, 64, 65, 66, 67, 68, 69)}, eff_greens_start, &thrown_greens_files},
    };
}
