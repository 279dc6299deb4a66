// Holds the battle at 15 logic steps a second. A late frame is followed by one step that isn't drawn.
#pragma once

void btl_pacer_reset();
bool btl_frame_is_late();

// Both sleep until their step is due.
void btl_frame_limit();
void btl_pace_undrawn_step();
