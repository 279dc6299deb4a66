// Joins the battle's rules and the arena to the show and the menu, and finds the way out of the module.
#pragma once

#include "state/modes.h"

// Fills btl_host and btl_hooks.
void btl_host_fill();

// By the outcome in btl_flags and by where the party came from. Also counts an escape and asks for the game's end.
MainMode btl_choose_next_mode();
