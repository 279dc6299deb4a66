// Timed turns of a model, as the turning opcodes and the party's walks start and await them.
#pragma once

#include "field/globals.h"

enum TurnWay { TURN_RISING, TURN_FALLING, TURN_SHORTEST, TURN_AS_GIVEN };

void fld_turn_start(FieldModel& model, int direction, int way, int frames, int curve);

// True once, when the turn has ended.
bool fld_turn_done(FieldModel& model);

uint8_t fld_direction_between(const FieldModel& from, const FieldModel& to);
