// The recipes of the spells.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction flames;
RecipeFunction ice_block;
RecipeFunction breaking_shell;

std::vector<Recipe> magic_recipes() {
    return {
        // folder, recipe
        {"MAGIC/FIRE", flames},
        {"MAGIC/FREEZE", ice_block},
        {"MAGIC/UNSHELL", breaking_shell},
    };
}

}  // namespace sample
