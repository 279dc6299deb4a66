// The recipes of the summons.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction falling_bird;
RecipeFunction snow_and_ice;
RecipeFunction frost_queen_creature;
RecipeFunction fire_dive;
RecipeFunction salamander_creature;
RecipeFunction lightning_cage;
RecipeFunction storm_smith_creature;
RecipeFunction fire_wings;
RecipeFunction fire_bird_creature;
RecipeFunction moorfowl_creatures;
RecipeFunction running_bird;

std::vector<Recipe> summon_recipes() {
    return {
        // folder, recipe
        {"LIMIT", frost_queen_creature},  {"SUMMON/SNOWICE", snow_and_ice},  {"LIMIT", salamander_creature},
        {"SUMMON/FIREDIVE", fire_dive},   {"LIMIT", storm_smith_creature},   {"SUMMON/CAGE", lightning_cage},
        {"LIMIT", fire_bird_creature},    {"SUMMON/FIREWING", fire_wings},   {"LIMIT", moorfowl_creatures},
        {"SUMMON/ZANDREL", running_bird}, {"SUMMON/ZANDREL2", falling_bird},
    };
}

}  // namespace sample
