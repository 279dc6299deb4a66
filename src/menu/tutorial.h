// The tutorial player: a script that presses buttons and shows messages, so that the main menu demonstrates itself.
#pragma once

#include <cstdint>

#include "platform/bytes.h"

// While set, the menu module leaves the devices unread. The main menu sets it; the script's end clears it.
inline bool menu_tutorial_running = false;

// What the field has handed over with menu_tutorial_script_set; empty when there is none.
ByteView menu_tutorial_script();

void menu_tutorial_start(ByteView script);  // keeps a copy

// Once in each step of the main menu: the script's button takes the place of the player's, and the masks are copied.
void menu_input_frame();
