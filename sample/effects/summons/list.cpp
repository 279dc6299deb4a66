// The recipes of the summons.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction falling_bird;
RecipeFunction moorfowl_creatures;
RecipeFunction running_bird;

std::vector<Recipe> summon_recipes() {
    return {
        // folder, recipe
        {"LIMIT", moorfowl_creatures},
        {"SUMMON/ZANDREL", running_bird},
        {"SUMMON/ZANDREL2", falling_bird},
    };
}

}  // namespace sample
