// The recipes of the items.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction smoke_screen;
RecipeFunction echo_swarm;
RecipeFunction thrown_greens;

std::vector<Recipe> item_recipes() {
    return {
        // folder, recipe
        {"ITEM/SMOKE", smoke_screen},
        {"ITEM/ECHO", echo_swarm},
        {"ITEM/GREENS", thrown_greens},
    };
}

}  // namespace sample
