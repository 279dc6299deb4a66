// Thrown weapons and coins.
#include "effects/programs.h"
#include "effects/weapons/throw.h"

EffectStart eff_weapon_start;
EffectStart eff_weapon_fixed_start;
extern EffectFiles thrown_weapon_files[];

EffectPrograms eff_weapon_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"thrown_swords",
         {weapons(0, 31), weapons(48, 61)},
         eff_weapon_start,
         &thrown_weapon_files[int(ThrownSet::Swords)]},
        {"thrown_gun_arms", {weapons(32, 47)}, eff_weapon_start, &thrown_weapon_files[int(ThrownSet::GunArms)]},
        {"thrown_rods", {weapons(62, 72)}, eff_weapon_start, &thrown_weapon_files[int(ThrownSet::Rods)]},
        {"thrown_spears", {weapons(73, 86)}, eff_weapon_start, &thrown_weapon_files[int(ThrownSet::Spears)]},
        {"thrown_stars", {weapons(87, 100)}, eff_weapon_start, &thrown_weapon_files[int(ThrownSet::Stars)]},
        {"thrown_megaphones", {weapons(101, 113)}, eff_weapon_start, &thrown_weapon_files[int(ThrownSet::Megaphones)]},
        {"thrown_guns", {weapons(114, 126)}, eff_weapon_start, &thrown_weapon_files[int(ThrownSet::Guns)]},
        {"coins", {coins()}, eff_weapon_fixed_start, &thrown_weapon_files[int(ThrownSet::Stars)]},
    };
}
