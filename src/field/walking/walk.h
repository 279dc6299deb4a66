// One frame of a model's way over the floor: round walls and other people, and for the player past lines and exits.
#pragma once

#include "field/globals.h"

// The buttons, not a script, move this model.
inline bool fent_is_steered(const FieldModel& model) { return &model == &fld_player() && !fld.control_lock; }

// Moves the model along its `move_direction`, which a wall may turn. False when it had to stay.
bool fent_walk_step(FieldModel& model);

// Points the model at its target. False when it has arrived, or is within its stop distance.
bool fent_move_to_step(FieldModel& model);
