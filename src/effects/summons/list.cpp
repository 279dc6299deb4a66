// The summons.
#include "effects/programs.h"

// Ties action ids to effect programs: a row of the table joins a name, its actions, the function
// that starts the show, the show's files and, where one is given, a creature. The starts and file
// sets are defined beside their shows, so they are declared here first. EffectStart is a function
// type, so such a line declares a function, and its definition must match it: void, taking a const
// Cast&, and outside any unnamed namespace.
EffectStart eff_summon00_start;
EffectStart eff_summon01_start;
EffectStart eff_summon02_start;
EffectStart eff_summon03_start;
EffectStart eff_summon04_start;
EffectStart eff_summon05_start;
EffectStart eff_summon06_start;
EffectStart eff_summon07_start;
EffectStart eff_summon08_start;
EffectStart eff_summon09_start;
EffectStart eff_summon10_start;
EffectStart eff_summon11_start;
EffectStart eff_summon12_start;
EffectStart eff_summon13_start;
EffectStart eff_summon14_start;
EffectStart eff_summon15_start;
EffectStart eff_summon16_start;
EffectStart eff_summon17_start;
EffectStart eff_boss_summon_start;
// Without extern these would be definitions, and would clash with the ones beside the shows. They
// are sorted by name and the starts by number, so the order here pairs nothing; the table does.
extern EffectFiles boss_breakup_files;
extern EffectFiles crater_gate_files;
extern EffectFiles falling_bird_files;
extern EffectFiles fire_dive_files;
extern EffectFiles fire_wings_files;
extern EffectFiles glutton_whirlwind_files;
extern EffectFiles great_wave_files;
extern EffectFiles lifted_floor_files;
extern EffectFiles lightning_cage_files;
extern EffectFiles lightning_rock_files;
extern EffectFiles ray_from_space_files;
extern EffectFiles running_bird_files;
extern EffectFiles scorching_beams_files;
extern EffectFiles sky_breath_files;
extern EffectFiles snow_and_ice_files;
extern EffectFiles spear_rider_files;
extern EffectFiles sword_rider_files;
extern EffectFiles thirteen_strikes_files;
extern EffectFiles tipping_slab_files;

// The rows point at the global file sets and don't copy them.
EffectPrograms eff_summon_programs() {
    using namespace action_ids;
    // A start and a file set have the same type in every row, so the compiler won't notice a
    // mix-up. Keep the numbers in step: summon(14) goes with eff_summon14_start and
    // ray_from_space_files. Two rows, thirteen_strikes and boss_breakup, leave the creature at its
    // default.
    return {
        // name, actions, start, files, creature
        {"running_bird", {summon(0)}, eff_summon00_start, &running_bird_files, {"RUNNER", BlendMode::None}},
        {"snow_and_ice", {summon(1)}, eff_summon01_start, &snow_and_ice_files, {"FROSTQ"}},
        {"fire_dive", {summon(2)}, eff_summon02_start, &fire_dive_files, {"SALAMAND"}},
        {"lightning_rock", {summon(3)}, eff_summon03_start, &lightning_rock_files, {"RUMBLE"}},
        {"tipping_slab", {summon(4)}, eff_summon04_start, &tipping_slab_files, {"DELVER"}},
        {"sword_rider", {summon(5)}, eff_summon05_start, &sword_rider_files, {"SWORDMAN"}},
        {"great_wave", {summon(6)}, eff_summon06_start, &great_wave_files, {"TIDEWORM"}},
        {"sky_breath", {summon(7)}, eff_summon07_start, &sky_breath_files, {"SKYDRAKE"}},
        {"lightning_cage", {summon(8)}, eff_summon08_start, &lightning_cage_files, {"SMITH"}},
        {"scorching_beams", {summon(9)}, eff_summon09_start, &scorching_beams_files, {"IRONKEEP"}},
        {"fire_wings", {summon(10)}, eff_summon10_start, &fire_wings_files, {"FIREBIRD"}},
        {"lifted_floor", {summon(11)}, eff_summon11_start, &lifted_floor_files, {"HIDRAKE"}},
        {"crater_gate", {summon(12)}, eff_summon12_start, &crater_gate_files, {"ASHCOOK"}},
        {"glutton_whirlwind", {summon(13)}, eff_summon13_start, &glutton_whirlwind_files, {"GLUTTON"}},
        {"ray_from_space", {summon(14)}, eff_summon14_start, &ray_from_space_files, {"STARDRAK"}},
        {"thirteen_strikes", {summon(15)}, eff_summon15_start, &thirteen_strikes_files},
        {"falling_bird", {summon(16)}, eff_summon16_start, &falling_bird_files, {"PLUMPER"}},
        {"spear_rider", {summon(17)}, eff_summon17_start, &spear_rider_files, {"SPEARMAN"}},
        {"boss_breakup", {enemy(147)}, eff_boss_summon_start, &boss_breakup_files},
    };
}
