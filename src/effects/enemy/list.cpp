// The enemies' attacks.
#include "effects/programs.h"

EffectStart eff_enemy42_start;
EffectStart eff_enemy43_start;
EffectStart eff_enemy46_start;
EffectStart eff_enemy47_start;
EffectStart eff_enemy48_start;
EffectStart eff_enemy49_start;
EffectStart eff_enemy50_start;
EffectStart eff_enemy51_start;
EffectStart eff_enemy52_start;
EffectStart eff_enemy53_start;
EffectStart eff_enemy54_start;
EffectStart eff_enemy55_start;
EffectStart eff_enemy69_start;
EffectStart eff_enemy72_start;
EffectStart eff_enemy73_start;
EffectStart eff_enemy74_start;
EffectStart eff_enemy87_start;
EffectStart eff_enemy101_start;
EffectStart eff_enemy105_start;
EffectStart eff_enemy106_start;
EffectStart eff_enemy107_start;
EffectStart eff_enemy109_start;
EffectStart eff_enemy110_start;
EffectStart eff_enemy111_start;
EffectStart eff_enemy112_start;
EffectStart eff_enemy117_start;
EffectStart eff_enemy120_start;
EffectStart eff_enemy126_start;
EffectStart eff_enemy127_start;
EffectStart eff_enemy128_start;
EffectStart eff_enemy129_start;
EffectStart eff_enemy130_start;
EffectStart eff_enemy132_start;
EffectStart eff_enemy137_start;
EffectStart eff_enemy140_start;
EffectStart eff_enemy141_start;
EffectStart eff_enemy142_start;
EffectStart eff_enemy145_start;
EffectStart eff_enemy146_start;
EffectStart eff_enemy152_start;
EffectStart eff_enemy153_start;
EffectStart eff_enemy154_start;
EffectStart eff_enemy155_start;
EffectStart eff_enemy156_start;
EffectStart eff_enemy125_start;
EffectStart eff_enemy143_start;
EffectStart eff_enemy149_start;
EffectStart eff_enemy150_start;
EffectStart eff_enemy151_start;
void eff_enemy143_make_room();
extern EffectFiles blue_card_files;
extern EffectFiles blue_notes_files;
extern EffectFiles changing_beams_files;
extern EffectFiles charged_laser_files;
extern EffectFiles coin_card_files;
extern EffectFiles cold_ball_files;
extern EffectFiles creature_card_files;
extern EffectFiles dice_card_files;
extern EffectFiles dome_volley_files;
extern EffectFiles drop_spray_files;
extern EffectFiles electric_blast_files;
extern EffectFiles explosion_card_files;
extern EffectFiles fiery_blast_files;
extern EffectFiles flat_beam_files;
extern EffectFiles flood_wave_files;
extern EffectFiles flying_fist_files;
extern EffectFiles flying_shield_files;
extern EffectFiles great_ball_files;
extern EffectFiles great_shot_files;
extern EffectFiles green_card_files;
extern EffectFiles green_notes_files;
extern EffectFiles hole_card_files;
extern EffectFiles lasting_volley_files;
extern EffectFiles lightning_ball_files;
extern EffectFiles mark_card_files;
extern EffectFiles missile_files;
extern EffectFiles orange_ball_files;
extern EffectFiles orb_barrage_files;
extern EffectFiles powder_files;
extern EffectFiles quake_card_files;
extern EffectFiles red_ball_files;
extern EffectFiles sand_band_files;
extern EffectFiles sign_card_files;
extern EffectFiles slashes_files;
extern EffectFiles spread_beam_files;
extern EffectFiles stone_beams_files;
extern EffectFiles thrown_stone_files;
extern EffectFiles twin_missiles_files;
extern EffectFiles upheaval_files;
extern EffectFiles water_jet_files;
extern EffectFiles strafing_files;
extern EffectFiles burrowers_files;
extern EffectFiles sand_pit_files;
extern EffectFiles swelling_sun_files;

EffectPrograms eff_enemy_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"energy_ball_great", {enemy(141)}, eff_enemy141_start, &great_ball_files},
        {"energy_ball_orange", {enemy(69)}, eff_enemy69_start, &orange_ball_files},
        {"energy_ball_red", {enemy(109)}, eff_enemy109_start, &red_ball_files},
        {"energy_ball_cold", {enemy(110)}, eff_enemy110_start, &cold_ball_files},
        {"dome_volley", {enemy(42)}, eff_enemy42_start, &dome_volley_files},
        {"dome_volley_lasting", {enemy(101)}, eff_enemy101_start, &lasting_volley_files},
        {"missile", {enemy(107), item(55)}, eff_enemy107_start, &missile_files},
        {"missiles_twin", {enemy(105)}, eff_enemy105_start, &twin_missiles_files},
        {"lightning_ball", {enemy(43)}, eff_enemy43_start, &lightning_ball_files},
        {"flying_shield", {enemy(127)}, eff_enemy127_start, &flying_shield_files},
        {"flying_shields", {enemy(128)}, eff_enemy128_start, &flying_shield_files},
        {"flying_fist", {enemy(129)}, eff_enemy129_start, &flying_fist_files},
        {"flying_fists", {enemy(130)}, eff_enemy130_start, &flying_fist_files},
        {"field_blast_fiery", {enemy(117)}, eff_enemy117_start, &fiery_blast_files},
        {"field_blast_electric", {enemy(106), item(60)}, eff_enemy106_start, &electric_blast_files},
        {"searching_beams_stone", {enemy(87)}, eff_enemy87_start, &stone_beams_files},
        {"searching_beams_changing", {enemy(126)}, eff_enemy126_start, &changing_beams_files},
        {"notes_blue", {enemy(132)}, eff_enemy132_start, &blue_notes_files},
        {"notes_green", {enemy(137)}, eff_enemy137_start, &green_notes_files},
        {"powder", {enemy(111)}, eff_enemy111_start, &powder_files},
        {"sand_band", {enemy(112)}, eff_enemy112_start, &sand_band_files},
        {"spread_beam", {enemy(140)}, eff_enemy140_start, &spread_beam_files},
        {"flat_beam_pale", {enemy(153)}, eff_enemy153_start, &flat_beam_files},
        {"flat_beam_yellow", {enemy(156)}, eff_enemy156_start, &flat_beam_files},
        {"orb_barrage", {enemy(152)}, eff_enemy152_start, &orb_barrage_files},
        {"great_shot", {enemy(155)}, eff_enemy155_start, &great_shot_files},
        {"charged_laser", {enemy(142)}, eff_enemy142_start, &charged_laser_files},
        {"upheaval", {enemy(154)}, eff_enemy154_start, &upheaval_files},
        {"thrown_stone", {enemy(146), item(21, 22)}, eff_enemy146_start, &thrown_stone_files},
        {"drop_spray", {enemy(145)}, eff_enemy145_start, &drop_spray_files},
        {"water_jet", {enemy(74)}, eff_enemy74_start, &water_jet_files},
        {"flood_wave", {enemy(72)}, eff_enemy72_start, &flood_wave_files},
        {"flood_wave_back", {enemy(73)}, eff_enemy73_start, &flood_wave_files},
        {"slashes", {enemy(120)}, eff_enemy120_start, &slashes_files},
        {"card_mark", {enemy(46)}, eff_enemy46_start, &mark_card_files},
        {"card_green", {enemy(47)}, eff_enemy47_start, &green_card_files},
        {"card_quake", {enemy(48)}, eff_enemy48_start, &quake_card_files},
        {"card_coins", {enemy(49)}, eff_enemy49_start, &coin_card_files},
        {"card_creature", {enemy(50)}, eff_enemy50_start, &creature_card_files, {"IMP"}},
        {"card_blue", {enemy(51)}, eff_enemy51_start, &blue_card_files},
        {"card_hole", {enemy(52)}, eff_enemy52_start, &hole_card_files},
        {"card_explosion", {enemy(53)}, eff_enemy53_start, &explosion_card_files},
        {"card_dice", {enemy(54)}, eff_enemy54_start, &dice_card_files},
        {"card_sign", {enemy(55)}, eff_enemy55_start, &sign_card_files},
        {"sand_pit", {enemy(149)}, eff_enemy149_start, &sand_pit_files},
        {"burrowers_sink", {enemy(151)}, eff_enemy151_start, &burrowers_files},
        {"burrowers_rise", {enemy(150)}, eff_enemy150_start, &burrowers_files},
        {"swelling_sun", {enemy(143)}, eff_enemy143_start, &swelling_sun_files, {}, eff_enemy143_make_room},
        {"strafing", {enemy(125)}, eff_enemy125_start, &strafing_files},
    };
}
