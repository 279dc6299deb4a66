#pragma once

#include "effects/program.h"

// A stone breaks into its twenty triangles, which spin apart and fade in 8 frames. The texture is 128 texels square.
void eff_stone_shatter(EffectTexture texture, Xyz at);
