// The summons.
#include "effects/programs.h"

EffectStart eff_summon00_start;
EffectStart eff_summon01_start;
EffectStart eff_summon02_start;
EffectStart eff_summon08_start;
EffectStart eff_summon10_start;
EffectStart eff_summon16_start;
extern EffectFiles falling_bird_files;
extern EffectFiles fire_dive_files;
extern EffectFiles fire_wings_files;
extern EffectFiles lightning_cage_files;
extern EffectFiles snow_and_ice_files;
extern EffectFiles running_bird_files;

EffectPrograms eff_summon_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"running_bird", {summon(0)}, eff_summon00_start, &running_bird_files, {"RUNNER", BlendMode::None}},
        {"snow_and_ice", {summon(1)}, eff_summon01_start, &snow_and_ice_files, {"FROSTQ"}},
        {"fire_dive", {summon(2)}, eff_summon02_start, &fire_dive_files, {"SALAMAND"}},
        {"lightning_cage", {summon(8)}, eff_summon08_start, &lightning_cage_files, {"SMITH"}},
        {"fire_wings", {summon(10)}, eff_summon10_start, &fire_wings_files, {"FIREBIRD"}},
        {"falling_bird", {summon(16)}, eff_summon16_start, &falling_bird_files, {"PLUMPER"}},
    };
}
