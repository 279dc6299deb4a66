// The limit breaks.
#include "effects/programs.h"

// EffectStart names a function type, so each of these lines declares a function and not a
// variable. The definitions look like void eff_limit13_start(const Cast& cast). They have to stand
// outside any namespace and take the same parameter, or the table below will refer to a function
// that the linker cannot find.
EffectStart eff_limit00_start;
EffectStart eff_limit01_start;
EffectStart eff_limit02_start;
EffectStart eff_limit03_start;
EffectStart eff_limit04_start;
EffectStart eff_limit05_start;
EffectStart eff_limit06_start;
EffectStart eff_limit07_start;
EffectStart eff_limit08_start;
EffectStart eff_limit09_start;
EffectStart eff_limit10_start;
EffectStart eff_limit11_start;
EffectStart eff_limit12_start;
// This one does nothing when the cast has no targets, so a started effect need not show anything.
EffectStart eff_limit13_start;
EffectStart eff_limit14_start;
EffectStart eff_limit15_start;
EffectStart eff_limit16_start;
EffectStart eff_limit17_start;
EffectStart eff_limit18_start;
EffectStart eff_limit19_start;
EffectStart eff_limit20_start;
EffectStart eff_limit21_start;
// One function serves the seven rows made with limit_stage(), 0 to 6. The rows differ in name and
// action but not in start or files, so the choice between the strikes has to be made behind this
// function and not in the table.
EffectStart eff_limit21_stage_dispatch;
// The numbers are those passed to limit() and they have gaps. No row has 22 to 27, 43 to 48, 56 to
// 58, 60, 61, 70, 71 or 76. A missing number here is therefore not enough to show that a
// declaration was forgotten; compare it with the table.
EffectStart eff_limit28_start;
EffectStart eff_limit29_start;
EffectStart eff_limit30_start;
EffectStart eff_limit31_start;
EffectStart eff_limit32_start;
EffectStart eff_limit33_start;
EffectStart eff_limit34_start;
EffectStart eff_limit35_start;
EffectStart eff_limit36_start;
EffectStart eff_limit37_start;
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
// Stands for five actions, 62, 63, 64, 66 and 68, which is why those last four have no start of
// their own. 65 and 67 lie between them but have separate effects, so the five cannot be written
// as a range.
EffectStart eff_limit62_start;
EffectStart eff_limit65_start;
EffectStart eff_limit67_start;
EffectStart eff_limit69_start;
EffectStart eff_limit72_start;
EffectStart eff_limit73_start;
EffectStart eff_limit74_start;
EffectStart eff_limit75_start;
EffectStart eff_limit77_start;
EffectStart eff_limit78_start;
EffectStart eff_limit79_start;

// Each of these is defined beside its effect, as leaping_ray_files is in leaping_ray.cpp, and must
// be a global there: inside an unnamed namespace it would not link. Only their addresses are taken
// here, so it does not matter in which order the globals of different source files are
// constructed. They are sorted by name, unlike the table, which goes mostly by number.
extern EffectFiles blast_column_files;
extern EffectFiles blast_files;
extern EffectFiles charged_shot_files;
extern EffectFiles charm_comet_files;
extern EffectFiles converging_rays_files;
extern EffectFiles dash_strikes_files;
extern EffectFiles debris_ring_files;
extern EffectFiles dice_files;
extern EffectFiles discharge_files;
extern EffectFiles double_burst_files;
extern EffectFiles dust_brawl_files;
extern EffectFiles energy_rings_files;
// Shared by four effects, 72 to 75, each with a start of its own. A change to the order of its
// entries touches all four.
extern EffectFiles falling_objects_files;
extern EffectFiles falling_stars_files;
extern EffectFiles fifteen_strikes_files;
extern EffectFiles fireballs_files;
extern EffectFiles glitter_spirals_files;
extern EffectFiles glow_sweep_files;
extern EffectFiles heaving_ground_files;
extern EffectFiles knock_back_files;
extern EffectFiles lava_strikes_files;
extern EffectFiles leaping_ray_files;
extern EffectFiles lit_explosive_files;
extern EffectFiles lock_on_files;
extern EffectFiles missile_rain_files;
extern EffectFiles rain_and_sky_files;
// Used by both ricochet_cutter and ricochet, numbers 2 and 79, which stand at opposite ends of the
// table.
extern EffectFiles ricochet_cutter_files;
extern EffectFiles rippling_picture_files;
// Serves rising_relief and relief_shots, 69 and 78.
extern EffectFiles rising_relief_files;
extern EffectFiles rising_shape_files;
extern EffectFiles serpent_files;
// Eight rows point here: the whole effect, number 21, and its seven single strikes.
extern EffectFiles seven_strikes_files;
extern EffectFiles shattering_dome_files;
extern EffectFiles six_swoops_files;
extern EffectFiles star_shower_files;
extern EffectFiles star_sphere_files;
extern EffectFiles star_spirals_files;
extern EffectFiles swelling_emblem_files;
extern EffectFiles swelling_orbs_files;
extern EffectFiles swept_trail_files;
// Also holds what red_ribbons draws with, as there is no separate set of files for number 37.
extern EffectFiles swirling_ribbons_files;
extern EffectFiles ten_strikes_files;
extern EffectFiles three_slashes_files;
extern EffectFiles triple_lightning_files;
extern EffectFiles twin_ribbons_files;
extern EffectFiles volley_files;
extern EffectFiles vortex_files;
extern EffectFiles water_spheres_files;
// Shared by whirlwind and whirlwind_fall, 5 and 77.
extern EffectFiles whirlwind_files;

// Builds the table afresh on each call and returns it by value. The rows hold pointers to
// functions and to global file sets, so a copy stays good after the call. To add an effect,
// declare its start and its files above and add a row here; a start without a row is not reached
// through this table.
EffectPrograms eff_limit_programs() {
    using namespace action_ids;
    // Take the row of leaping_ray: limit(13) is the action it answers to, eff_limit13_start is
    // what runs, and leaping_ray_files is what it draws with. limit() also takes several numbers,
    // as in the row of swelling_orbs. No row gives a creature, so that last field keeps its
    // default. Since the fields are matched by position, none before it can be left out.
    return {
        // name, actions, start, files, creature
        {"glow_sweep", {limit(0)}, eff_limit00_start, &glow_sweep_files},
        {"three_slashes", {limit(1)}, eff_limit01_start, &three_slashes_files},
        {"ricochet_cutter", {limit(2)}, eff_limit02_start, &ricochet_cutter_files},
        {"swept_trail", {limit(3)}, eff_limit03_start, &swept_trail_files},
        {"fireballs", {limit(4)}, eff_limit04_start, &fireballs_files},
        {"whirlwind", {limit(5)}, eff_limit05_start, &whirlwind_files},
        {"dash_strikes", {limit(6)}, eff_limit06_start, &dash_strikes_files},
        {"charged_shot", {limit(7)}, eff_limit07_start, &charged_shot_files},
        {"blast", {limit(8)}, eff_limit08_start, &blast_files},
        {"swelling_emblem", {limit(9)}, eff_limit09_start, &swelling_emblem_files},
        {"knock_back", {limit(10)}, eff_limit10_start, &knock_back_files},
        {"lock_on", {limit(11)}, eff_limit11_start, &lock_on_files},
        {"volley", {limit(12)}, eff_limit12_start, &volley_files},
        {"leaping_ray", {limit(13)}, eff_limit13_start, &leaping_ray_files},
        {"glitter_spirals", {limit(14)}, eff_limit14_start, &glitter_spirals_files},
        {"converging_rays", {limit(15)}, eff_limit15_start, &converging_rays_files},
        {"twin_ribbons", {limit(16)}, eff_limit16_start, &twin_ribbons_files},
        {"triple_lightning", {limit(17)}, eff_limit17_start, &triple_lightning_files},
        {"star_spirals", {limit(18)}, eff_limit18_start, &star_spirals_files},
        {"star_shower", {limit(19)}, eff_limit19_start, &star_shower_files},
        {"rain_and_sky", {limit(20)}, eff_limit20_start, &rain_and_sky_files},
        {"seven_strikes", {limit(21)}, eff_limit21_start, &seven_strikes_files},
        {"strike_quick_hands", {limit_stage(0)}, eff_limit21_stage_dispatch, &seven_strikes_files},
        {"strike_cartwheel", {limit_stage(1)}, eff_limit21_stage_dispatch, &seven_strikes_files},
        {"strike_low_sweep", {limit_stage(2)}, eff_limit21_stage_dispatch, &seven_strikes_files},
        {"strike_throw_down", {limit_stage(3)}, eff_limit21_stage_dispatch, &seven_strikes_files},
        {"strike_wellspring", {limit_stage(4)}, eff_limit21_stage_dispatch, &seven_strikes_files},
        {"strike_dive", {limit_stage(5)}, eff_limit21_stage_dispatch, &seven_strikes_files},
        {"strike_eruption", {limit_stage(6)}, eff_limit21_stage_dispatch, &seven_strikes_files},
        {"debris_ring", {limit(28)}, eff_limit28_start, &debris_ring_files},
        {"serpent", {limit(29)}, eff_limit29_start, &serpent_files},
        {"shattering_dome", {limit(30)}, eff_limit30_start, &shattering_dome_files},
        {"lit_explosive", {limit(31)}, eff_limit31_start, &lit_explosive_files},
        {"six_swoops", {limit(32)}, eff_limit32_start, &six_swoops_files},
        {"dust_brawl", {limit(33)}, eff_limit33_start, &dust_brawl_files},
        {"missile_rain", {limit(34)}, eff_limit34_start, &missile_rain_files},
        {"swirling_ribbons", {limit(35)}, eff_limit35_start, &swirling_ribbons_files},
        {"rippling_picture", {limit(36)}, eff_limit36_start, &rippling_picture_files},
        {"red_ribbons", {limit(37)}, eff_limit37_start, &swirling_ribbons_files},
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
        {"discharge", {limit(65)}, eff_limit65_start, &discharge_files},
        {"vortex", {limit(67)}, eff_limit67_start, &vortex_files},
        {"rising_relief", {limit(69)}, eff_limit69_start, &rising_relief_files},
        {"falling_anvil", {limit(72)}, eff_limit72_start, &falling_objects_files},
        {"giant_hammer", {limit(73)}, eff_limit73_start, &falling_objects_files},
        {"falling_pumpkin", {limit(74)}, eff_limit74_start, &falling_objects_files},
        {"falling_barrel", {limit(75)}, eff_limit75_start, &falling_objects_files},
        {"whirlwind_fall", {limit(77)}, eff_limit77_start, &whirlwind_files},
        {"relief_shots", {limit(78)}, eff_limit78_start, &rising_relief_files},
        {"ricochet", {limit(79)}, eff_limit79_start, &ricochet_cutter_files},
    };
}
