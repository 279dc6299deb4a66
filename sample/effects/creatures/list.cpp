// The recipes of the spells that bring a creature.
#include "sample/effects/folder.h"

namespace sample {

std::vector<Recipe> creature_recipes() {
    return {
        // folder, recipe
    };
}

}  // namespace sample
