// Plays the rules' result list entry by entry, and waits after each until everybody is idle again.
#pragma once

// One frame, with that frame's work. True when the list's end mark has been reached.
bool btl_result_player_step();

// Whether the entry being played shows an effect without its actor's script.
bool btl_result_is_effect_only();
