// The spells and skills that bring a creature.
#include "effects/programs.h"

EffectStart eff_magic12_start;
EffectStart eff_eskill18_start;
EffectStart eff_magic24_start;
EffectStart eff_magic08_start;
EffectStart eff_eskill05_start;
EffectStart eff_magic07_start;
EffectStart eff_enemy144_start;
EffectStart eff_eskill21_start;
EffectStart eff_eskill20_start;
extern EffectFiles hopper_files;
extern EffectFiles reaper_files;
extern EffectFiles light_figure_files;
extern EffectFiles roulette_files;

EffectPrograms eff_creature_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"hopper", {magic(12), item(29)}, eff_magic12_start, &hopper_files, {"HOPPER"}},
        {"pouncing_hopper", {skill(18)}, eff_eskill18_start, &hopper_files, {"HOPPER"}},
        {"reaper", {magic(24), item(24), limit(61)}, eff_magic24_start, &reaper_files, {"REAPER"}},
        {"light_figure", {magic(8)}, eff_magic08_start, &light_figure_files, {"SERAPH"}},
        {"falling_light_figure", {skill(5)}, eff_eskill05_start, &light_figure_files, {"SERAPH"}},
        {"dipping_figure", {magic(7)}, eff_magic07_start, nullptr, {"SERAPH"}},
        {"enemy_dipping_figure", {enemy(144)}, eff_enemy144_start, nullptr, {"SERAPH"}},
        {"roulette", {skill(21)}, eff_eskill21_start, &roulette_files, {"IMP"}},
        {"dooming_imp", {skill(20)}, eff_eskill20_start, nullptr, {"IMP"}},
    };
}
