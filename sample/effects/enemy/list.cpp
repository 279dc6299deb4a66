// The recipes of the enemies' attacks.
#include "sample/effects/folder.h"

namespace sample {

std::vector<Recipe> enemy_recipes() {
    return {
        // folder, recipe
    };
}

}  // namespace sample
