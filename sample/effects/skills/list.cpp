// The recipes of the enemy skills.
#include "sample/effects/folder.h"

namespace sample {

// RecipeFunction is a function type, so these lines declare functions defined in the other skill
// files. A definition needs the same name and parameters and must stand in `sample` itself,
// outside the unnamed namespace, or linking fails.
RecipeFunction circling_notes;
RecipeFunction floor_tube;
RecipeFunction hammer;
RecipeFunction spark_column;
RecipeFunction four_emblems;
RecipeFunction wavy_picture;
RecipeFunction fire_breath;
RecipeFunction homing_wisps;
RecipeFunction homing_darts;
RecipeFunction foul_cloud;
RecipeFunction mote_whirl;
RecipeFunction bubble_cloud;
RecipeFunction twin_globes;
RecipeFunction drifting_lights;
RecipeFunction falling_weight;
RecipeFunction punches;
RecipeFunction dark_omen;
RecipeFunction starfall;
RecipeFunction shrinking_cloud;
RecipeFunction frog_cloud;

// A row ties a folder to the recipe that fills it. A recipe may serve several folders: fire_breath
// stands here twice, which makes 21 rows from 20 recipes. A new skill needs a declaration above as
// well as its row.
std::vector<Recipe> skill_recipes() {
    return {
        // folder, recipe
        {"BLUE/SONG", circling_notes},   {"BLUE/FUSE", floor_tube},         {"BLUE/TAP", hammer},
        {"BLUE/STAND", spark_column},    {"BLUE/TOKENS", four_emblems},     {"BLUE/HAZE", wavy_picture},
        {"BLUE/BREATH", fire_breath},    {"ENEMY/JETS", fire_breath},       {"BLUE/WISPS", homing_wisps},
        {"BLUE/HORNETS", homing_darts},  {"BLUE/FOULAIR", foul_cloud},      {"BLUE/DEVIL", mote_whirl},
        {"BLUE/BUBBLES", bubble_cloud},  {"BLUE/GLOBES", twin_globes},      {"BLUE/LIGHTS", drifting_lights},
        {"BLUE/WEIGHT", falling_weight}, {"BLUE/FISTS", punches},           {"BLUE/OMEN", dark_omen},
        {"BLUE/SKYFALL", starfall},      {"MAGIC/SHRINK", shrinking_cloud}, {"MAGIC/CROAK", frog_cloud},
    };
}

}  // namespace sample
