// The tutorial scripts that three maps carry for the main menu to play.
#pragma once

bool fld_tutorial_load(int map);
void fld_tutorial_free();

// Hands that script of the map's file to the menu; none when the map has no file, or the file no such script.
void fld_tutorial_choose(int script);
