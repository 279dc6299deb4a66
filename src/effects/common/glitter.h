// Glitter dances over each target's body, and then the target takes its hit.
#pragma once

#include "effects/draw.h"

// The strips of the first shared sheet.
constexpr SpriteLook glitter_strip(int v, int palette) { return strip(shared_sheet(1), {.v = v, .palette = palette}); }

// In all colours, with this sound on that channel: for a program that has sounds of its own on the first.
void eff_mixed_glitter(RowMask targets, int sound, int channel);
