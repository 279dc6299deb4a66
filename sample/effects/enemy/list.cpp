// The recipes of the enemies' attacks.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction strafing;

std::vector<Recipe> enemy_recipes() {
    return {
        // folder, recipe
        {"MAGIC/HITMARK", strafing},
    };
}

}  // namespace sample
