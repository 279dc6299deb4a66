// What the player's place and buttons set off: talks, the scripts' lines, exits, and the background's triggers. These
// only raise flags and requests; the interpreter and the driver act on them.
#pragma once

#include "field/globals.h"

// Once a frame, in this order.
void fent_lines_frame_check();
void fent_talk_check();

// For each step that the player tries, before it is taken. `wanted` has fraction bits.
bool fent_lines_move_check(Point32 wanted);  // true when a line of mode 1 is near
void fent_gateways_check(Point32 wanted);
void fent_triggers_check();

void fent_lines_touch_clear();

// At a fresh start: every door as it is with nobody near.
void fent_triggers_init();
