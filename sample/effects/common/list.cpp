// The recipes of what the battle itself shows, and of the programs that need no more than the shared sheets.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction hit_marks;
RecipeFunction barrier_flash;
RecipeFunction casting_glow;
RecipeFunction gun_fire;
RecipeFunction shared_sounds;
RecipeFunction limit_creatures;

std::vector<Recipe> common_recipes() {
    return {
        // folder, recipe
        {"EFFECT/HITMARK", hit_marks}, {"EFFECT/BARRIER", barrier_flash}, {"MAGIC/LIMIT", casting_glow},
        {"EFFECT", shared_sounds},     {"LIMIT", limit_creatures},        {"MAGIC/MGUN", gun_fire},
    };
}

}  // namespace sample
