// The recipes of the summons.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction rider_creatures;
RecipeFunction sword_rider;
RecipeFunction spear_rider;
RecipeFunction cloud_drake_creature;
RecipeFunction sky_breath;
RecipeFunction ash_cook_creature;
RecipeFunction crater_gate;
RecipeFunction star_drake_creature;
RecipeFunction ray_from_space;
RecipeFunction champions;
RecipeFunction thirteen_strikes;
RecipeFunction boss_breakup;
RecipeFunction falling_bird;
RecipeFunction snow_and_ice;
RecipeFunction frost_queen_creature;
RecipeFunction fire_dive;
RecipeFunction salamander_creature;
RecipeFunction lightning_cage;
RecipeFunction storm_smith_creature;
RecipeFunction lightning_rock;
RecipeFunction old_rumble_creature;
RecipeFunction tipping_slab;
RecipeFunction delver_creature;
RecipeFunction great_wave;
RecipeFunction tide_worm_creature;
RecipeFunction scorching_beams;
RecipeFunction iron_keep_creature;
RecipeFunction glutton_whirlwind;
RecipeFunction gale_glutton_creature;
RecipeFunction lifted_floor;
RecipeFunction high_drake_creature;
RecipeFunction fire_wings;
RecipeFunction fire_bird_creature;
RecipeFunction moorfowl_creatures;
RecipeFunction running_bird;

std::vector<Recipe> summon_recipes() {
    // clang-format off
    return {
        // folder, recipe
        {"LIMIT", rider_creatures},
        {"SUMMON/TOLVEK2", sword_rider},
        {"SUMMON/TOLVEK1", spear_rider},
        {"LIMIT", cloud_drake_creature},
        {"SUMMON/VESKAR", sky_breath},
        {"LIMIT", ash_cook_creature},
        {"SUMMON/GRIMSEL", crater_gate},
        {"LIMIT", star_drake_creature},
        {"SUMMON/VESKAR3", ray_from_space},
        {"SUMMON/PALDENS", champions},
        {"SUMMON/PALDENS", thirteen_strikes},
        {"SUMMON/LASTBOSS", boss_breakup},
        {"LIMIT", frost_queen_creature},
        {"SUMMON/SNOWICE", snow_and_ice},
        {"LIMIT", salamander_creature},
        {"SUMMON/FIREDIVE", fire_dive},
        {"LIMIT", storm_smith_creature},
        {"SUMMON/CAGE", lightning_cage},
        {"LIMIT", fire_bird_creature},
        {"SUMMON/FIREWING", fire_wings},
        {"LIMIT", moorfowl_creatures},
        {"SUMMON/ZANDREL", running_bird},
        {"SUMMON/ZANDREL2", falling_bird},
        {"LIMIT", old_rumble_creature},
        {"SUMMON/RUMBLE", lightning_rock},
        {"LIMIT", delver_creature},
        {"SUMMON/DELVER", tipping_slab},
        {"LIMIT", tide_worm_creature},
        {"SUMMON/TIDEWORM", great_wave},
        {"LIMIT", iron_keep_creature},
        {"SUMMON/IRONKEEP", scorching_beams},
        {"LIMIT", gale_glutton_creature},
        {"SUMMON/GLUTTON", glutton_whirlwind},
        {"LIMIT", high_drake_creature},
        {"SUMMON/VESKAR2", lifted_floor},
    };
    // clang-format on
}

}  // namespace sample
