// The limit breaks.
#include "effects/programs.h"

EffectStart eff_limit28_start;
EffectStart eff_limit29_start;
EffectStart eff_limit30_start;
EffectStart eff_limit31_start;
EffectStart eff_limit32_start;
EffectStart eff_limit33_start;
EffectStart eff_limit34_start;
EffectStart eff_limit35_start;
EffectStart eff_limit37_start;
EffectStart eff_limit36_start;
EffectStart eff_limit38_start;
EffectStart eff_limit39_start;
EffectStart eff_limit40_start;
EffectStart eff_limit41_start;
EffectStart eff_limit42_start;
EffectStart eff_limit49_start;
EffectStart eff_limit50_start;
EffectStart eff_limit51_start;
EffectStart eff_limit52_start;
EffectStart eff_limit53_start;
EffectStart eff_limit54_start;
EffectStart eff_limit55_start;
EffectStart eff_limit59_start;
EffectStart eff_limit62_start;
EffectStart eff_limit72_start;
EffectStart eff_limit73_start;
EffectStart eff_limit74_start;
EffectStart eff_limit75_start;
extern EffectFiles debris_ring_files;
extern EffectFiles serpent_files;
extern EffectFiles shattering_dome_files;
extern EffectFiles lit_explosive_files;
extern EffectFiles six_swoops_files;
extern EffectFiles dust_brawl_files;
extern EffectFiles missile_rain_files;
extern EffectFiles swirling_ribbons_files;
extern EffectFiles rippling_picture_files;
extern EffectFiles falling_stars_files;
extern EffectFiles energy_rings_files;
extern EffectFiles lava_strikes_files;
extern EffectFiles star_sphere_files;
extern EffectFiles dice_files;
extern EffectFiles double_burst_files;
extern EffectFiles water_spheres_files;
extern EffectFiles heaving_ground_files;
extern EffectFiles ten_strikes_files;
extern EffectFiles rising_shape_files;
extern EffectFiles fifteen_strikes_files;
extern EffectFiles blast_column_files;
extern EffectFiles charm_comet_files;
extern EffectFiles swelling_orbs_files;
extern EffectFiles falling_objects_files;

EffectPrograms eff_limit_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"debris_ring", {limit(28)}, eff_limit28_start, &debris_ring_files},
        {"serpent", {limit(29)}, eff_limit29_start, &serpent_files},
        {"shattering_dome", {limit(30)}, eff_limit30_start, &shattering_dome_files},
        {"lit_explosive", {limit(31)}, eff_limit31_start, &lit_explosive_files},
        {"six_swoops", {limit(32)}, eff_limit32_start, &six_swoops_files},
        {"dust_brawl", {limit(33)}, eff_limit33_start, &dust_brawl_files},
        {"missile_rain", {limit(34)}, eff_limit34_start, &missile_rain_files},
        {"swirling_ribbons", {limit(35)}, eff_limit35_start, &swirling_ribbons_files},
        {"red_ribbons", {limit(37)}, eff_limit37_start, &swirling_ribbons_files},
        {"rippling_picture", {limit(36)}, eff_limit36_start, &rippling_picture_files},
        {"falling_stars", {limit(38)}, eff_limit38_start, &falling_stars_files},
        {"energy_rings", {limit(39)}, eff_limit39_start, &energy_rings_files},
        {"lava_strikes", {limit(40)}, eff_limit40_start, &lava_strikes_files},
        {"star_sphere", {limit(41)}, eff_limit41_start, &star_sphere_files},
        {"dice", {limit(42)}, eff_limit42_start, &dice_files},
        {"double_burst", {limit(49)}, eff_limit49_start, &double_burst_files},
        {"water_spheres", {limit(50)}, eff_limit50_start, &water_spheres_files},
        {"heaving_ground", {limit(51)}, eff_limit51_start, &heaving_ground_files},
        {"ten_strikes", {limit(52)}, eff_limit52_start, &ten_strikes_files},
        {"rising_shape", {limit(53)}, eff_limit53_start, &rising_shape_files},
        {"fifteen_strikes", {limit(54)}, eff_limit54_start, &fifteen_strikes_files},
        {"blast_column", {limit(55)}, eff_limit55_start, &blast_column_files},
        {"charm_comet", {limit(59)}, eff_limit59_start, &charm_comet_files},
        {"swelling_orbs", {limit(62, 63, 64, 66, 68)}, eff_limit62_start, &swelling_orbs_files},
        {"falling_anvil", {limit(72)}, eff_limit72_start, &falling_objects_files},
        {"giant_hammer", {limit(73)}, eff_limit73_start, &falling_objects_files},
        {"falling_pumpkin", {limit(74)}, eff_limit74_start, &falling_objects_files},
        {"falling_barrel", {limit(75)}, eff_limit75_start, &falling_objects_files},
    };
}
