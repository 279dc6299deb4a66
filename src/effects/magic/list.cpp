// The spells by number, and the two enemy skills that share a file with some of them.
#include "effects/programs.h"

EffectStart eff_magic05_start;
EffectStart eff_magic06_start;
EffectStart eff_magic09_start;
EffectStart eff_magic10_start;
EffectStart eff_magic11_start;
EffectStart eff_magic13_start;
EffectStart eff_magic14_start;
EffectStart eff_magic15_start;
EffectStart eff_magic16_start;
EffectStart eff_magic17_start;
EffectStart eff_wall_start;
EffectStart eff_magic19_start;
EffectStart eff_magic20_start;
EffectStart eff_stop_start;
EffectStart eff_magic22_start;
EffectStart eff_magic23_start;
EffectStart eff_magic26_start;
EffectStart eff_magic27_start;
EffectStart eff_magic28_start;
EffectStart eff_magic29_start;
EffectStart eff_magic29_alt_start;
EffectStart eff_magic30_start;
EffectStart eff_magic31_start;
EffectStart eff_magic32_start;
EffectStart eff_magic32_alt_start;
EffectStart eff_magic33_start;
EffectStart eff_magic34_start;
EffectStart eff_magic35_start;
EffectStart eff_magic35_alt_start;
EffectStart eff_magic36_start;
EffectStart eff_magic37_start;
EffectStart eff_magic38_start;
EffectStart eff_magic39_start;
EffectStart eff_magic40_start;
EffectStart eff_magic41_start;
EffectStart eff_magic41_alt_start;
EffectStart eff_magic42_start;
EffectStart eff_magic43_start;
EffectStart eff_magic44_start;
EffectStart eff_magic44_alt_start;
EffectStart eff_magic45_start;
EffectStart eff_magic46_start;
EffectStart eff_magic47_start;
EffectStart eff_break_start;
EffectStart eff_magic49_start;
EffectStart eff_magic50_start;
EffectStart eff_magic51_start;
EffectStart eff_magic52_start;
EffectStart eff_magic53_start;
EffectStart eff_eskill03_start;
EffectStart eff_eskill22_start;

extern EffectFiles steadying_streaks_files;
extern EffectFiles mending_streaks_files;
extern EffectFiles shrinking_cloud_files;
extern EffectFiles frog_cloud_files;
extern EffectFiles rising_spiral_files;
extern EffectFiles seal_disc_files;
extern EffectFiles shield_dome_files;
extern EffectFiles shield_panels_files;
extern EffectFiles swelling_wall_files;
extern EffectFiles pulsing_wall_files;
extern EffectFiles closing_wall_files;
extern EffectFiles orbiting_clocks_files;
extern EffectFiles flying_dial_files;
extern EffectFiles stopped_clock_files;
extern EffectFiles breaking_shell_files;
extern EffectFiles casket_files;
extern EffectFiles whirlpool_files;
extern EffectFiles flames_files;
extern EffectFiles fire_pillar_files;
extern EffectFiles fire_blast_files;
extern EffectFiles fire_dome_files;
extern EffectFiles frost_star_files;
extern EffectFiles ice_burst_files;
extern EffectFiles ice_crystal_files;
extern EffectFiles great_crystal_files;
extern EffectFiles small_lightning_files;
extern EffectFiles lightning_files;
extern EffectFiles great_lightning_files;
extern EffectFiles lightning_storm_files;
extern EffectFiles ground_spike_files;
extern EffectFiles bursting_rock_files;
extern EffectFiles twisting_rock_files;
extern EffectFiles gas_whiff_files;
extern EffectFiles toxic_gas_files;
extern EffectFiles toxic_blob_files;
extern EffectFiles toxic_cloud_files;
extern EffectFiles small_dark_orb_files;
extern EffectFiles dark_orb_files;
extern EffectFiles dark_sphere_files;
extern EffectFiles dark_star_files;
extern EffectFiles comet_files;
extern EffectFiles comet_shower_files;
extern EffectFiles ice_block_files;
extern EffectFiles stone_swirl_files;
extern EffectFiles tornado_files;
extern EffectFiles converging_blast_files;
extern EffectFiles restoring_light_files;
extern EffectFiles whiteout_files;
extern EffectFiles sealing_shell_files;
extern EffectFiles healing_breeze_files;
extern EffectFiles dark_blast_files;

EffectPrograms eff_magic_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"steadying_streaks", {magic(5), item(52)}, eff_magic05_start, &steadying_streaks_files},
        {"mending_streaks", {magic(6), item(19)}, eff_magic06_start, &mending_streaks_files},
        {"shrinking_cloud", {magic(9), item(11, 51)}, eff_magic09_start, &shrinking_cloud_files},
        {"frog_cloud", {magic(10), item(10, 50)}, eff_magic10_start, &frog_cloud_files},
        {"rising_spiral", {magic(11), item(26)}, eff_magic11_start, &rising_spiral_files},
        {"seal_disc", {magic(13), item(27)}, eff_magic13_start, &seal_disc_files},
        {"shield_dome", {magic(14), item(28)}, eff_magic14_start, &shield_dome_files},
        {"shield_panels", {magic(15), item(44)}, eff_magic15_start, &shield_panels_files},
        {"swelling_wall", {magic(16), item(45)}, eff_magic16_start, &swelling_wall_files},
        {"pulsing_wall", {magic(17), item(46)}, eff_magic17_start, &pulsing_wall_files},
        {"closing_wall", {magic(18)}, eff_wall_start, &closing_wall_files},
        {"orbiting_clocks", {magic(19), item(17)}, eff_magic19_start, &orbiting_clocks_files},
        {"flying_dial", {magic(20), item(25)}, eff_magic20_start, &flying_dial_files},
        {"stopped_clock", {magic(21), item(23)}, eff_stop_start, &stopped_clock_files},
        {"breaking_shell", {magic(22)}, eff_magic22_start, &breaking_shell_files},
        {"casket", {magic(23), item(47)}, eff_magic23_start, &casket_files},
        {"whirlpool", {magic(26)}, eff_magic26_start, &whirlpool_files},
        {"flames", {magic(27), item(53), enemy(30, 41, 45)}, eff_magic27_start, &flames_files},
        {"fire_pillar", {magic(28), item(30)}, eff_magic28_start, &fire_pillar_files},
        {"fire_blast", {magic(29)}, eff_magic29_start, &fire_blast_files},
        {"fire_dome", {magic_on_several(29), item(31)}, eff_magic29_alt_start, &fire_dome_files},
        {"frost_star", {magic(30)}, eff_magic30_start, &frost_star_files},
        {"ice_burst", {magic(31), item(32)}, eff_magic31_start, &ice_burst_files},
        {"ice_crystal", {magic(32), item(33)}, eff_magic32_start, &ice_crystal_files},
        {"great_crystal", {magic_on_several(32)}, eff_magic32_alt_start, &great_crystal_files},
        {"small_lightning", {magic(33)}, eff_magic33_start, &small_lightning_files},
        {"lightning", {magic(34), item(34), enemy(136)}, eff_magic34_start, &lightning_files},
        {"great_lightning", {magic(35)}, eff_magic35_start, &great_lightning_files},
        {"lightning_storm", {magic_on_several(35), item(35)}, eff_magic35_alt_start, &lightning_storm_files},
        {"ground_spike", {magic(36), enemy(133)}, eff_magic36_start, &ground_spike_files},
        {"bursting_rock", {magic(37), item(36), enemy(134)}, eff_magic37_start, &bursting_rock_files},
        {"twisting_rock", {magic(38), item(37), enemy(135)}, eff_magic38_start, &twisting_rock_files},
        {"gas_whiff", {magic(39)}, eff_magic39_start, &gas_whiff_files},
        {"toxic_gas", {magic(40), item(38)}, eff_magic40_start, &toxic_gas_files},
        {"toxic_blob", {magic(41)}, eff_magic41_start, &toxic_blob_files},
        {"toxic_cloud", {magic_on_several(41), item(39)}, eff_magic41_alt_start, &toxic_cloud_files},
        {"small_dark_orb", {magic(42), item(56, 58)}, eff_magic42_start, &small_dark_orb_files},
        {"dark_orb", {magic(43), item(57)}, eff_magic43_start, &dark_orb_files},
        {"dark_sphere", {magic(44)}, eff_magic44_start, &dark_sphere_files},
        {"dark_star", {magic_on_several(44)}, eff_magic44_alt_start, &dark_star_files},
        {"comet", {magic(45)}, eff_magic45_start, &comet_files},
        {"comet_shower", {magic(46), item(40), limit(76)}, eff_magic46_start, &comet_shower_files},
        {"ice_block", {magic(47)}, eff_magic47_start, &ice_block_files},
        {"stone_swirl", {magic(48), item(43)}, eff_break_start, &stone_swirl_files},
        {"tornado", {magic(49)}, eff_magic49_start, &tornado_files},
        {"converging_blast", {magic(50)}, eff_magic50_start, &converging_blast_files},
        {"restoring_light", {magic(51)}, eff_magic51_start, &restoring_light_files},
        {"whiteout", {magic(52)}, eff_magic52_start, &whiteout_files},
        {"sealing_shell", {magic(53)}, eff_magic53_start, &sealing_shell_files},
        {"healing_breeze", {skill(3)}, eff_eskill03_start, &healing_breeze_files},
        {"dark_blast", {skill(22)}, eff_eskill22_start, &dark_blast_files},
    };
}
