// The enemy skills.
#include "effects/programs.h"

EffectStart eff_eskill00_start;
EffectStart eff_eskill01_start;
EffectStart eff_eskill02_start;
EffectStart eff_eskill04_start;
EffectStart eff_eskill06_start;
EffectStart eff_eskill07_start;
EffectStart eff_eskill08_start;
EffectStart eff_enemy96_start;
EffectStart eff_enemy131_start;
EffectStart eff_enemy139_start;
EffectStart eff_enemy97_start;
EffectStart eff_enemy71_start;
EffectStart eff_enemy70_start;
EffectStart eff_eskill09_start;
EffectStart eff_eskill10_start;
EffectStart eff_eskill11_start;
EffectStart eff_eskill12_start;
EffectStart eff_eskill13_start;
EffectStart eff_eskill14_start;
EffectStart eff_eskill15_start;
EffectStart eff_eskill16_start;
EffectStart eff_eskill17_start;
EffectStart eff_eskill19_start;
EffectStart eff_eskill23_start;
extern EffectFiles circling_notes_files;
extern EffectFiles floor_tube_files;
extern EffectFiles hammer_files;
extern EffectFiles spark_column_files;
extern EffectFiles four_emblems_files;
extern EffectFiles wavy_picture_files;
extern EffectFiles fire_breath_files;
extern EffectFiles flame_jets_files;
extern EffectFiles homing_wisps_files;
extern EffectFiles homing_darts_files;
extern EffectFiles foul_cloud_files;
extern EffectFiles mote_whirl_files;
extern EffectFiles bubble_cloud_files;
extern EffectFiles twin_globes_files;
extern EffectFiles drifting_lights_files;
extern EffectFiles falling_weight_files;
extern EffectFiles punches_files;
extern EffectFiles dark_omen_files;
extern EffectFiles starfall_files;

EffectPrograms eff_skill_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"circling_notes", {skill(0)}, eff_eskill00_start, &circling_notes_files},
        {"floor_tube", {skill(1)}, eff_eskill01_start, &floor_tube_files},
        {"hammer", {skill(2), limit(70)}, eff_eskill02_start, &hammer_files},
        {"spark_column", {skill(4), item(9, 18)}, eff_eskill04_start, &spark_column_files},
        {"four_emblems", {skill(6)}, eff_eskill06_start, &four_emblems_files},
        {"wavy_picture", {skill(7)}, eff_eskill07_start, &wavy_picture_files},
        {"fire_breath", {skill(8), enemy(138)}, eff_eskill08_start, &fire_breath_files},
        {"cold_breath", {enemy(96)}, eff_enemy96_start, &fire_breath_files},
        {"cold_muzzle_breath", {enemy(131), item(48)}, eff_enemy131_start, &fire_breath_files},
        {"crossing_breaths", {enemy(139)}, eff_enemy139_start, &fire_breath_files},
        {"hot_and_cold_breaths", {enemy(97)}, eff_enemy97_start, &fire_breath_files},
        {"crossing_nozzles", {enemy(71)}, eff_enemy71_start, &fire_breath_files},
        {"flame_jets", {enemy(70)}, eff_enemy70_start, &flame_jets_files},
        {"homing_wisps", {skill(9)}, eff_eskill09_start, &homing_wisps_files},
        {"homing_darts", {skill(10)}, eff_eskill10_start, &homing_darts_files},
        {"foul_cloud", {skill(11), item(61)}, eff_eskill11_start, &foul_cloud_files},
        {"mote_whirl", {skill(12)}, eff_eskill12_start, &mote_whirl_files},
        {"bubble_cloud", {skill(13), item(49)}, eff_eskill13_start, &bubble_cloud_files},
        {"twin_globes", {skill(14)}, eff_eskill14_start, &twin_globes_files},
        {"drifting_lights", {skill(15)}, eff_eskill15_start, &drifting_lights_files},
        {"falling_weight", {skill(16), limit(71)}, eff_eskill16_start, &falling_weight_files},
        {"punches", {skill(17)}, eff_eskill17_start, &punches_files},
        {"dark_omen", {skill(19), limit(60)}, eff_eskill19_start, &dark_omen_files},
        {"starfall", {skill(23)}, eff_eskill23_start, &starfall_files},
    };
}
