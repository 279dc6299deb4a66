// The recipes of the enemy skills.
#include "sample/effects/folder.h"

namespace sample {

std::vector<Recipe> skill_recipes() {
    return {
        // folder, recipe
    };
}

}  // namespace sample
