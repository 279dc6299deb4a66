// The recipes of the limit breaks.
#include "sample/effects/folder.h"

namespace sample {

std::vector<Recipe> limit_recipes() {
    return {
        // folder, recipe
    };
}

}  // namespace sample
