// The tutorial scripts that three maps carry for the main menu to play.
#pragma once

#include "platform/bytes.h"

bool fld_tutorial_load(int map);
void fld_tutorial_free();

// From its start to the end of the map's file. Empty when the map has no file, or the file no such script.
ByteView fld_tutorial_script(int script);

// Hands that script to the menu.
void fld_tutorial_choose(int script);
