// The programs that need no folder.
#include "effects/programs.h"

EffectStart eff_item00_start, eff_item01_start, eff_item02_start, eff_item03_start, eff_item04_start, eff_item05_start,
    eff_item07_start, eff_item08_start, eff_magic03_start, eff_enemy94_start;
EffectStart eff_item14_start;
EffectStart eff_item15_start;
EffectStart eff_item20_start;
EffectStart eff_magic25_start;
EffectStart eff_enemy92_start;
EffectStart eff_limit56_start;
EffectStart eff_limit57_start;
EffectStart eff_limit58_start;

EffectPrograms eff_common_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"glitter_green", {item(0), magic(0)}, eff_item00_start},
        {"glitter_mint", {item(1)}, eff_item01_start},
        {"glitter_blue", {item(2), magic(1)}, eff_item02_start},
        {"glitter_violet", {item(3)}, eff_item03_start},
        {"glitter_azure", {item(4)}, eff_item04_start},
        {"glitter_rose", {item(7)}, eff_item07_start},
        {"glitter_gold", {item(13), magic(3)}, eff_magic03_start},
        {"glitter_yellow_green", {enemy(94)}, eff_enemy94_start},
        {"glitter_mixed", {item(5, 6), magic(2), enemy(148)}, eff_item05_start},
        {"glitter_wide", {item(8), magic(4)}, eff_item08_start},
        {"thrown_mark", {item(20)}, eff_item20_start},
        {"spark_burst", {item(15)}, eff_item15_start},
        {"glitter_rain", {item(14), enemy(114)}, eff_item14_start},
        {"screen_shatter", {magic(25)}, eff_magic25_start},
        {"rainbow_rings", {enemy(92)}, eff_enemy92_start},
        {"growth", {limit(56)}, eff_limit56_start},
        {"turning_creature", {limit(57)}, eff_limit57_start, nullptr, {"TURNER"}},
        {"striding_creature", {limit(58)}, eff_limit58_start, nullptr, {"STRIDER"}},
    };
}
