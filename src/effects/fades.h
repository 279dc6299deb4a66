// The flash over the whole view and the fade of the stage. All programs share the one task of each.
#pragma once

#include "effects/point.h"

// The view grows white over `frames`, from nothing, and stays so until it is told to fade back. It holds the action
// open.
void eff_flash_fade_start(int frames);
void eff_flash_fade_back(int frames);
int eff_flash_level();  // 0 to 255

// Takes eff_stage_fade_level to `level`. It is ignored while another such fade runs, but the colour is not.
void eff_stage_fade(int level, int frames);
void eff_stage_fade(int level, int frames, Rgb colour);
// At once, for a program that gives the level frame by frame.
void eff_stage_fade_set(int level, Rgb colour);
