// The ways in which a defeated actor leaves the field.
#pragma once

// A type that has no effect leaves the actor standing.
void bas_death_effect_start(int row, int type, bool with_sound);
void bas_death_effect_own(int row);  // of the type that its model or the rules have given it
void bas_death_if_down(int row);     // ... if the hit that it is reacting to has felled it

// The spinning rise without its red: for one who departs rather than falls.
void bas_death_fade(int row);

bool btl_deaths_running();
