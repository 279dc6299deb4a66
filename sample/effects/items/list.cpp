// The recipes of the items.
#include "sample/effects/folder.h"

namespace sample {

std::vector<Recipe> item_recipes() {
    return {
        // folder, recipe
    };
}

}  // namespace sample
