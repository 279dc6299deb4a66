// The slashes and bursts that mark a blow. Nobody waits for them.
#pragma once

#include "effects/point.h"

// A style is 0 to 35 for slashes and 36 to 71 for bursts; any other shows nothing.
constexpr int HITMARK_STYLE_COUNT = 72;
constexpr int HITMARK_MIRROR = 0x100;  // added to a style

void eff_hitmark_load();
void eff_hitmark_show(int row, int style);
void eff_hitmark_at_actor(int row, int style, int scale);
void eff_hitmark_at_point(Xyz point, int style, int push);
void eff_hitmark_spawn(Xyz point, int style, int scale, int push);
