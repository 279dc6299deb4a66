// The reckoning of the hopper's jumps.
#pragma once

// After how many frames, 99 at most, a jump from `height` comes down on `floor`. Its pull weakens as that of a Hop.
int eff_jump_frames(int height, int speed, int pull, int floor);
