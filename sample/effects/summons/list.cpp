// The recipes of the summons.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction moorfowl_creatures;
RecipeFunction running_bird;
RecipeFunction frost_queen_creature;
RecipeFunction snow_and_ice;
RecipeFunction salamander_creature;
RecipeFunction fire_dive;
RecipeFunction old_rumble_creature;
RecipeFunction lightning_rock;
RecipeFunction delver_creature;
RecipeFunction tipping_slab;
RecipeFunction rider_creatures;
RecipeFunction sword_rider;
RecipeFunction tide_worm_creature;
RecipeFunction great_wave;
RecipeFunction cloud_drake_creature;
RecipeFunction sky_breath;
RecipeFunction storm_smith_creature;
RecipeFunction lightning_cage;
RecipeFunction iron_keep_creature;
RecipeFunction scorching_beams;
RecipeFunction fire_bird_creature;
RecipeFunction fire_wings;
RecipeFunction high_drake_creature;
RecipeFunction lifted_floor;
RecipeFunction ash_cook_creature;
RecipeFunction crater_gate;
RecipeFunction gale_glutton_creature;
RecipeFunction glutton_whirlwind;
RecipeFunction star_drake_creature;
RecipeFunction ray_from_space;
RecipeFunction champions;
RecipeFunction thirteen_strikes;
RecipeFunction falling_bird;
RecipeFunction spear_rider;
RecipeFunction boss_breakup;

std::vector<Recipe> summon_recipes() {
    // clang-format off
    return {
        // folder, recipe
        {"LIMIT", moorfowl_creatures},
        {"SUMMON/ZANDREL", running_bird},
        {"LIMIT", frost_queen_creature},
        {"SUMMON/SNOWICE", snow_and_ice},
        {"LIMIT", salamander_creature},
        {"SUMMON/FIREDIVE", fire_dive},
        {"LIMIT", old_rumble_creature},
        {"SUMMON/RUMBLE", lightning_rock},
        {"LIMIT", delver_creature},
        {"SUMMON/DELVER", tipping_slab},
        {"LIMIT", rider_creatures},
        {"SUMMON/TOLVEK2", sword_rider},
        {"LIMIT", tide_worm_creature},
        {"SUMMON/TIDEWORM", great_wave},
        {"LIMIT", cloud_drake_creature},
        {"SUMMON/VESKAR", sky_breath},
        {"LIMIT", storm_smith_creature},
        {"SUMMON/CAGE", lightning_cage},
        {"LIMIT", iron_keep_creature},
        {"SUMMON/IRONKEEP", scorching_beams},
        {"LIMIT", fire_bird_creature},
        {"SUMMON/FIREWING", fire_wings},
        {"LIMIT", high_drake_creature},
        {"SUMMON/VESKAR2", lifted_floor},
        {"LIMIT", ash_cook_creature},
        {"SUMMON/GRIMSEL", crater_gate},
        {"LIMIT", gale_glutton_creature},
        {"SUMMON/GLUTTON", glutton_whirlwind},
        {"LIMIT", star_drake_creature},
        {"SUMMON/VESKAR3", ray_from_space},
        {"SUMMON/PALDENS", champions},
        {"SUMMON/PALDENS", thirteen_strikes},
        {"SUMMON/ZANDREL2", falling_bird},
        {"SUMMON/TOLVEK1", spear_rider},
        {"SUMMON/LASTBOSS", boss_breakup},
    };
    // clang-format on
}

}  // namespace sample
