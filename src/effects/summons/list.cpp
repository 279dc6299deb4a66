// The summons.
#include "effects/programs.h"

EffectStart eff_summon00_start;
EffectStart eff_summon16_start;
extern EffectFiles falling_bird_files;
extern EffectFiles running_bird_files;

EffectPrograms eff_summon_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"running_bird", {summon(0)}, eff_summon00_start, &running_bird_files, {"RUNNER", BlendMode::None}},
        {"falling_bird", {summon(16)}, eff_summon16_start, &falling_bird_files, {"PLUMPER"}},
    };
}
