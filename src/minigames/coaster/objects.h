// The pool of objects: targets, the pieces that fly off them, the cart, and the ride's script.
#pragma once

#include "minigames/coaster/state.h"

// It gets the path and the parameters of the table's last entry, whoever spawns it. Nothing happens in a full pool.
void coaster_spawn(CoasterState& state, const PsxVector& position, int kind, int model);

// Spawns what the blocks entered bring. Then, slot by slot: the object's behaviour, its instance, its hit test.
void coaster_objects_update(CoasterState& state);

void coaster_turn(CoasterObject& object, int32_t x, int32_t y, int32_t z);
