// The recipes of the spells that bring a creature.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction hopper;
RecipeFunction reaper;
RecipeFunction light_figure;
RecipeFunction roulette;
RecipeFunction visiting_creatures;

std::vector<Recipe> creature_recipes() {
    return {
        // folder, recipe
        {"MAGIC/HOPPER", hopper}, {"MAGIC/KNELL", reaper},       {"MAGIC/ROUSE", light_figure},
        {"BLUE/WHEEL", roulette}, {"LIMIT", visiting_creatures},
    };
}

}  // namespace sample
