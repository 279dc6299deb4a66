// The recipes of the thrown weapons.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction thrown_swords;
RecipeFunction thrown_gun_arms;
RecipeFunction thrown_rods;
RecipeFunction thrown_spears;
RecipeFunction thrown_stars;
RecipeFunction thrown_megaphones;
RecipeFunction thrown_guns;

std::vector<Recipe> weapon_recipes() {
    return {
        // folder, recipe
        {"WEAPON/SWORD", thrown_swords}, {"WEAPON/ARM", thrown_gun_arms}, {"WEAPON/ROD", thrown_rods},
        {"WEAPON/SPEAR", thrown_spears}, {"WEAPON/STAR", thrown_stars},   {"WEAPON/HORN", thrown_megaphones},
        {"WEAPON/GUN", thrown_guns},
    };
}

}  // namespace sample
