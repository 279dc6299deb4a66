// The tutorial player: a script that presses buttons and shows messages, so that the main menu demonstrates itself.
#pragma once

#include <cstdint>

#include "platform/bytes.h"

void menu_tutorial_start(ByteView script);  // keeps a copy

// Once in each step of the main menu: the script's button takes the place of the player's, and the masks are copied.
void menu_input_frame();
