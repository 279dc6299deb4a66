// The recipes of the summons.
#include "sample/effects/folder.h"

namespace sample {

std::vector<Recipe> summon_recipes() {
    return {
        // folder, recipe
    };
}

}  // namespace sample
