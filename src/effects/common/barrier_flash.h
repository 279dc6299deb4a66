// A shell lights up in front of an actor for 16 frames. Nobody waits for it.
#pragma once

void eff_barrier_flash_start0(int row);  // a guard takes a blow
void eff_barrier_flash_start1(int row);  // ... or a spell
void eff_barrier_flash_start2(int row);  // the action is reflected
