// One update of the world map, and the steps by which a visit opens, pauses for the menu and ends.
#pragma once

#include <cstdint>

enum class UpdateOutcome { Stay, Left, Failed };

// Sets the map up first if need be. Failed: it can't be played, and a sentence has said why.
UpdateOutcome wm_update();

void wm_open_menu();
void wm_go_down();
void wm_go_up();
void wm_leave_to_field(int entry);
void wm_reenter_at(int entry);
void wm_leave_to_battle(uint32_t battle_word);
