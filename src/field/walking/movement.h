// Moves every model by one frame: turns, slides, the player's steps, scripted walks, jumps and climbs.
#pragma once

#include <cstdint>

void fent_update_all(uint32_t held);

// At a fresh start: puts the player at the saved place, or in the middle of the saved triangle.
void fent_player_place();
