// The interpreter: starts a map's scripts, turns events into script starts, and gives every entity its turn.
#pragma once

#include "field/globals.h"
#include "field/script/opcodes.h"

// Starts the loaded map's scripts afresh: runs each entity's script 0 up to its first return. What follows that
// return is the entity's base script.
void fld_script_start();

void fld_script_frame();

// Runs one instruction of the current entity.
Turn fld_script_step();

// Starts a script for an event. False when the entity already runs at that level or a more urgent one.
bool fld_script_request(int entity, int level, int script);

// Makes `level` ready for a script that starts there, now or later, and answers the script's position.
uint16_t fld_script_prepare(int entity, int level, int script);

// Puts the entity's running script aside for one at a more urgent level.
void fld_script_interrupt(int entity, int level, int script);
