// The glow at an actor's feet before it casts. Nobody waits for it.
#pragma once

// Scripts hold these numbers; any other starts nothing.
enum CastingGlow : int { GLOW_RIPPLES, GLOW_COLUMNS, GLOW_INRUSH, GLOW_RIPPLES_AND_SPARKLES };

void eff_magic_limit_load();
void eff_magic_limit_start(int row, int look);
