// The party's location, on its way into and out of the saved game.
#pragma once

#include "state/played_game.h"

// Stores the world map when that is the next mode, else the field.
void app_location_store(const FieldPlace& player);

// Also sets the next mode to the module in which the game was saved.
void app_location_restore();

void app_location_new_game();
