/*
 * Gathers the recipes of all families, makes the effect folder of each and adds its members to the
 * magic archive. On the way it notes which sounds every recipe asks for, and at the end joins
 * these into one list without repeats.
 */
#include "sample/effects/recipes.h"

#include <algorithm>

#include "sample/content/content.h"
#include "sample/effects/folder.h"
#include "sample/mistakes.h"

namespace sample {

// Each family has its list.cpp.
using Family = std::vector<Recipe>();
Family common_recipes, magic_recipes, skill_recipes, item_recipes, weapon_recipes, creature_recipes, enemy_recipes,
    limit_recipes, summon_recipes;

namespace {

// A new family must be declared above and listed here too; the order here sets the order of the
// sounds.
constexpr Family* FAMILIES[] = {common_recipes,   magic_recipes, skill_recipes, item_recipes,  weapon_recipes,
                                creature_recipes, enemy_recipes, limit_recipes, summon_recipes};

std::map<int, Notes> add_folder(Game& game, const Recipe& recipe) {
    return made_for(recipe.folder, [&] {
        EffectFolder folder(recipe.folder);
        // The recipe fills the folder, so it must run before members and sounds are read.
        recipe.make(folder);
        add_members(game, MAGIC_ARCHIVE, folder.members());
        return folder.sounds();
    });
}

}  // namespace

std::vector<SoundEffect> add_effect_folders(Game& game) {
    std::vector<Recipe> recipes;
    for (Family* family : FAMILIES) std::ranges::copy(family(), std::back_inserter(recipes));
    // Sized beforehand, so that each piece writes only to its own place and the order of the
    // recipes is kept.
    std::vector<std::map<int, Notes>> asked_for(recipes.size());
    add_pieces(game, recipes.size(),
               [&](Game& share, size_t number) { asked_for[number] = add_folder(share, recipes[number]); });

    std::vector<SoundEffect> sounds;
    // A recipe that fills several folders gives the very same sound for each.
    for (const auto& of_one_recipe : asked_for)
        for (const auto& [id, notes] : of_one_recipe)
            if (std::ranges::count(sounds, SoundEffect{id, notes}) == 0) sounds.push_back({id, notes});
    return sounds;
}

}  // namespace sample
