// The sight and the guns, what they hit, and what comes of it.
#pragma once

#include "minigames/coaster/state.h"

// Moves the sight, fires on every second step of holding, and lets the charge fall or rise.
void coaster_input(CoasterState& state, uint32_t buttons_held);

// Both go by the object's instance.
bool coaster_hit_test(const CoasterState& state, const CoasterObject& object);
void coaster_cart_update(CoasterState& state, const CoasterObject& cart);  // finds the muzzles

void coaster_object_hit(CoasterState& state, CoasterObject& object);

// Spins the last thing destroyed, and lets it blink and go.
void coaster_points_model(CoasterState& state);
