// From a battle's id and the saved game to actors that are ready to fight.
#pragma once

#include "state/save_record.h"

// The first battle of a visit, and one that follows it. False when the scene can't be read.
bool btl_battle_setup(int battle_id);
void btl_battle_wind_up();  // comes first, while the last results are played
bool btl_battle_setup_next(int battle_id);

// party_setup.cpp
void btl_party_setup();
void btl_party_setup_again();      // for the next bout of a series
void btl_series_member_restore();  // as he was before the first

// enemy_setup.cpp
void btl_enemies_setup();
void btl_enemies_start();
void btl_facing_setup();

// With BTL_MODE_KEPT_HP. The enemies' HP outlast the visit, until this battle is won or lost.
void btl_kept_hp_restore();
void btl_kept_hp_keep();
void btl_kept_hp_forget();
