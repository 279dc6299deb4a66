// The end of a battle: the outcome, the last poses, and what goes into the saved game.
#pragma once

// The rules raise one of these and wait until the presentation has started the music and lowered it.
inline bool btl_victory_due = false;
inline bool btl_defeat_due = false;

// A frame of it. True when it has finished.
bool btl_battle_end();

void btl_ending_clear();
