// The recipes of the limit breaks.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction glow_sweep;
RecipeFunction three_slashes;
RecipeFunction ricochet_cutter;
RecipeFunction swept_trail;
RecipeFunction fireballs;
RecipeFunction whirlwind;
RecipeFunction dash_strikes;
RecipeFunction charged_shot;
RecipeFunction flour_blast;
RecipeFunction swelling_emblem;
RecipeFunction knock_back;
RecipeFunction lock_on;
RecipeFunction volley;
RecipeFunction leaping_ray;
RecipeFunction glitter_spirals;
RecipeFunction converging_rays;
RecipeFunction twin_ribbons;
RecipeFunction triple_lightning;
RecipeFunction star_spirals;
RecipeFunction star_shower;
RecipeFunction rain_and_sky;
RecipeFunction seven_strikes;
RecipeFunction debris_ring;
RecipeFunction grass_serpent;
RecipeFunction shattering_dome;
RecipeFunction lit_explosive;
RecipeFunction six_swoops;
RecipeFunction dust_brawl;
RecipeFunction missile_rain;
RecipeFunction swirling_ribbons;
RecipeFunction rippling_picture;
RecipeFunction falling_stars;
RecipeFunction energy_rings;
RecipeFunction lava_strikes;
RecipeFunction star_sphere;
RecipeFunction thrown_dice;
RecipeFunction double_burst;
RecipeFunction water_spheres;
RecipeFunction heaving_ground;
RecipeFunction ten_strikes;
RecipeFunction rising_shape;
RecipeFunction fifteen_strikes;
RecipeFunction blast_column;
RecipeFunction charm_comet;
RecipeFunction swelling_orbs;
RecipeFunction discharge;
RecipeFunction vortex;
RecipeFunction rising_relief;
RecipeFunction falling_objects;

std::vector<Recipe> limit_recipes() {
    // clang-format off
    return {
        // folder, recipe
        {"LIMIT/LB00", glow_sweep},
        {"LIMIT/LB01", three_slashes},
        {"LIMIT/LB02", ricochet_cutter},
        {"LIMIT/LB03", swept_trail},
        {"LIMIT2/LB04", fireballs},
        {"LIMIT2/LB05", whirlwind},
        {"LIMIT/LB06", dash_strikes},
        {"LIMIT/LB07", charged_shot},
        {"LIMIT/LB08", flour_blast},
        {"LIMIT/LB09", swelling_emblem},
        {"LIMIT/LB10", knock_back},
        {"LIMIT/LB11", lock_on},
        {"LIMIT/LB12", volley},
        {"LIMIT/LB13", leaping_ray},
        {"LIMIT/LB14", glitter_spirals},
        {"LIMIT/LB15", converging_rays},
        {"LIMIT/LB16", twin_ribbons},
        {"LIMIT/LB17", triple_lightning},
        {"LIMIT/LB18", star_spirals},
        {"LIMIT/LB19", star_shower},
        {"LIMIT/LB20", rain_and_sky},
        {"LIMIT2/SAREN1", seven_strikes},
        {"LIMIT3/LB28", debris_ring},
        {"LIMIT3/LB29", grass_serpent},
        {"LIMIT3/LB30", shattering_dome},
        {"LIMIT3/LB31", lit_explosive},
        {"LIMIT3/LB32", six_swoops},
        {"LIMIT3/LB33", dust_brawl},
        {"LIMIT3/LB34", missile_rain},
        {"LIMIT3/LB35", swirling_ribbons},
        {"LIMIT3/LB36", rippling_picture},
        {"LIMIT3/LB38", falling_stars},
        {"LIMIT2/LB39", energy_rings},
        {"LIMIT3/LB40", lava_strikes},
        {"LIMIT3/LB41", star_sphere},
        {"LIMIT2/LB42", thrown_dice},
        {"LIMIT2/LB49", double_burst},
        {"LIMIT2/LB50", water_spheres},
        {"LIMIT2/LB51", heaving_ground},
        {"LIMIT2/LB52", ten_strikes},
        {"LIMIT2/LB53", rising_shape},
        {"LIMIT2/LB54", fifteen_strikes},
        {"LIMIT3/LB55", blast_column},
        {"LIMIT/LB59", charm_comet},
        {"LIMIT2/LB62", swelling_orbs},
        {"LIMIT2/LB65", discharge},
        {"LIMIT2/LB67", vortex},
        {"LIMIT2/LB69", rising_relief},
        {"LIMIT2/LB72", falling_objects},
    };
    // clang-format on
}

}  // namespace sample
