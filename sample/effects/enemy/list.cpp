// The recipes of the enemies' attacks.
#include "sample/effects/folder.h"

namespace sample {

RecipeFunction great_ball;
RecipeFunction orange_ball;
RecipeFunction red_ball;
RecipeFunction cold_ball;
RecipeFunction dome_volley;
RecipeFunction lasting_volley;
RecipeFunction missile;
RecipeFunction twin_missiles;
RecipeFunction lightning_ball;
RecipeFunction flying_shield;
RecipeFunction flying_fist;
RecipeFunction fiery_blast;
RecipeFunction electric_blast;
RecipeFunction stone_beams;
RecipeFunction changing_beams;
RecipeFunction blue_notes;
RecipeFunction green_notes;
RecipeFunction powder;
RecipeFunction sand_band;
RecipeFunction spread_beam;
RecipeFunction flat_beam;
RecipeFunction orb_barrage;
RecipeFunction great_shot;
RecipeFunction charged_laser;
RecipeFunction upheaval;
RecipeFunction thrown_stone;
RecipeFunction drop_spray;
RecipeFunction water_jet;
RecipeFunction flood_wave;
RecipeFunction slashes;
RecipeFunction mark_card;
RecipeFunction green_card;
RecipeFunction quake_card;
RecipeFunction coin_card;
RecipeFunction creature_card;
RecipeFunction blue_card;
RecipeFunction hole_card;
RecipeFunction explosion_card;
RecipeFunction dice_card;
RecipeFunction sign_card;
RecipeFunction enemy_sounds;
RecipeFunction simple_flare;
RecipeFunction simple_embers;
RecipeFunction simple_splinters;
RecipeFunction simple_petals;
RecipeFunction simple_fountain;
RecipeFunction simple_lantern;
RecipeFunction simple_swelling;
RecipeFunction simple_spiral;
RecipeFunction simple_whirl;
RecipeFunction simple_shatter;
RecipeFunction simple_seal;
RecipeFunction sand_pit;
RecipeFunction burrowers;
RecipeFunction swelling_sun;
RecipeFunction strafing;

std::vector<Recipe> enemy_recipes() {
    return {
        // folder, recipe
        {"SPECIAL/TYOKYU", great_ball},      {"SPECIAL/HADOHO", orange_ball},
        {"SPECIAL/SYAKU", red_ball},         {"SPECIAL/RE_DO", cold_ball},
        {"SPECIAL/HADO", dome_volley},       {"SPECIAL/ENERGY", lasting_volley},
        {"SPECIAL/NAPARM", missile},         {"SPECIAL/RENMISA", twin_missiles},
        {"SPECIAL/HO_DEN", lightning_ball},  {"SPECIAL/SHIELD", flying_shield},
        {"SPECIAL/PUNCH", flying_fist},      {"SPECIAL/SAIKYO", fiery_blast},
        {"SPECIAL/S_BLESS", electric_blast}, {"SPECIAL/SEKIKA", stone_beams},
        {"SPECIAL/FROG", changing_beams},    {"SPECIAL/DAIONPA", blue_notes},
        {"SPECIAL/JAMMER2", green_notes},    {"SPECIAL/KONA", powder},
        {"SPECIAL/PINK", sand_band},         {"SPECIAL/KAKUSAN", spread_beam},
        {"WEAPON/BEAM1", flat_beam},         {"WEAPON/WEAPON3", orb_barrage},
        {"WEAPON/DIA_U", great_shot},        {"SPECIAL/LASBOSS1", charged_laser},
        {"WEAPON/WEAPON4", upheaval},        {"SPECIAL/TOSEKI", thrown_stone},
        {"SPECIAL/MAGEND", drop_spray},      {"SPECIAL/MIZUFUKI", water_jet},
        {"SPECIAL/GESUI1", flood_wave},      {"SPECIAL/KOROSI", slashes},
        {"SPECIAL/SPADE1", mark_card},       {"SPECIAL/HEART1", green_card},
        {"SPECIAL/CLUB1", quake_card},       {"SPECIAL/DIA1", coin_card},
        {"SPECIAL/JOKER1", creature_card},   {"SPECIAL/SPADE2", blue_card},
        {"SPECIAL/HEART2", hole_card},       {"SPECIAL/CLUB2", explosion_card},
        {"SPECIAL/DIA2", dice_card},         {"SPECIAL/JOKER2", sign_card},
        {"SPECIAL", enemy_sounds},           {"SPECIAL/FLARE", simple_flare},
        {"SPECIAL/EMBERS", simple_embers},   {"SPECIAL/SPLINTER", simple_splinters},
        {"SPECIAL/PETALS", simple_petals},   {"SPECIAL/FOUNTAIN", simple_fountain},
        {"SPECIAL/LANTERN", simple_lantern}, {"SPECIAL/SWELLING", simple_swelling},
        {"SPECIAL/SPIRAL", simple_spiral},   {"SPECIAL/WHIRL", simple_whirl},
        {"SPECIAL/SHATTER", simple_shatter}, {"SPECIAL/SEAL", simple_seal},
        {"WEAPON/WEAPON2", sand_pit},        {"WEAPON/WEAPON1", burrowers},
        {"WEAPON/S_NOVA", swelling_sun},     {"MAGIC/HITMARK", strafing},
    };
}

}  // namespace sample
