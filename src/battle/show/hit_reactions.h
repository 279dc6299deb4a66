// What a hit brings about when it lands: its number, sound and mark, and the target's flinch or fall.
#pragma once

// Acts on all that the effects and scripts have posted since the last frame.
void btl_hit_events_handle();

// Only the number of the row's hit, after some frames: for a script that is itself the reaction.
void btl_hit_number_after(int delay, int row);
