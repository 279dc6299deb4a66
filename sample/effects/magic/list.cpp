// The recipes of the spells.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction flames;
RecipeFunction ice_block;
RecipeFunction breaking_shell;
RecipeFunction small_lightning;
RecipeFunction lightning;
RecipeFunction great_lightning;
RecipeFunction lightning_storm;
RecipeFunction fire_pillar;
RecipeFunction fire_blast;
RecipeFunction fire_dome;
RecipeFunction frost_star;
RecipeFunction ice_burst;
RecipeFunction ice_crystal;
RecipeFunction great_crystal;
RecipeFunction ground_spike;
RecipeFunction bursting_rock;
RecipeFunction twisting_rock;
RecipeFunction gas_whiff;
RecipeFunction toxic_gas;
RecipeFunction toxic_blob;
RecipeFunction toxic_cloud;
RecipeFunction small_dark_orb;
RecipeFunction dark_orb;
RecipeFunction dark_sphere;
RecipeFunction dark_star;
RecipeFunction comet;
RecipeFunction stone_swirl;
RecipeFunction tornado;
RecipeFunction converging_blast;
RecipeFunction dark_blast;
RecipeFunction restoring_light;
RecipeFunction whiteout;
RecipeFunction sealing_shell;
RecipeFunction steadying_streaks;
RecipeFunction mending_streaks;
RecipeFunction healing_breeze;
RecipeFunction rising_spiral;
RecipeFunction seal_disc;
RecipeFunction shield_dome;
RecipeFunction shield_panels;
RecipeFunction swelling_wall;
RecipeFunction pulsing_wall;
RecipeFunction closing_wall;
RecipeFunction orbiting_clocks;
RecipeFunction flying_dial;
RecipeFunction stopped_clock;
RecipeFunction casket;
RecipeFunction whirlpool;

std::vector<Recipe> magic_recipes() {
    return {
        // folder, recipe
        {"MAGIC/FIRE", flames},
        {"MAGIC/FREEZE", ice_block},
        {"MAGIC/UNSHELL", breaking_shell},
        {"MAGIC/THUNDER", small_lightning},
        {"MAGIC/THUNDER2", lightning},
        {"MAGIC/THUNDER3", great_lightning},
        {"MAGIC/THUNDER4", lightning_storm},
        {"MAGIC/FIRE2", fire_pillar},
        {"MAGIC/FIRE3", fire_blast},
        {"MAGIC/FIRE4", fire_dome},
        {"MAGIC/RIME", frost_star},
        {"MAGIC/SLEET", ice_burst},
        {"MAGIC/FLOE", ice_crystal},
        {"MAGIC/FLOE2", great_crystal},
        {"MAGIC/SPUR", ground_spike},
        {"MAGIC/HEAVE", bursting_rock},
        {"MAGIC/CRAG", twisting_rock},
        {"MAGIC/BIO", gas_whiff},
        {"MAGIC/BIO2", toxic_gas},
        {"MAGIC/BIO3", toxic_blob},
        {"MAGIC/BIO4", toxic_cloud},
        {"MAGIC/BURDEN", small_dark_orb},
        {"MAGIC/CRUSH", dark_orb},
        {"MAGIC/ABYSS", dark_sphere},
        {"MAGIC/ABYSS2", dark_star},
        {"MAGIC/COMET", comet},
        {"MAGIC/COMET2", comet},
        {"MAGIC/BREAK", stone_swirl},
        {"MAGIC/TORNADO", tornado},
        {"MAGIC/SUNBURST", converging_blast},
        {"BLUE/NIGHT", dark_blast},
        {"MAGIC/FULL", restoring_light},
        {"MAGIC/DAYBREAK", whiteout},
        {"MAGIC/COCOON", sealing_shell},
        {"MAGIC/STEADY", steadying_streaks},
        {"MAGIC/REZIST", mending_streaks},
        {"BLUE/BREEZE", healing_breeze},
        {"MAGIC/LULL", rising_spiral},
        {"MAGIC/HUSH", seal_disc},
        {"MAGIC/FRENZY", shield_dome},
        {"MAGIC/PANELS", shield_panels},
        {"MAGIC/VEIL", swelling_wall},
        {"MAGIC/MIRROR", pulsing_wall},
        {"MAGIC/WALL", closing_wall},
        {"MAGIC/HASTEN", orbiting_clocks},
        {"MAGIC/DAWDLE", flying_dial},
        {"MAGIC/STOP", stopped_clock},
        {"MAGIC/UNDO", casket},
        {"MAGIC/ENGULF", whirlpool},
    };
}

}  // namespace sample
