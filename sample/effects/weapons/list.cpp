// The recipes of the thrown weapons.
#include "sample/effects/folder.h"

namespace sample {

std::vector<Recipe> weapon_recipes() {
    return {
        // folder, recipe
    };
}

}  // namespace sample
