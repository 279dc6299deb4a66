// The battle's messages, which wait their turn for the line at the top of the view.
#pragma once

// A duration of 0 is the player's own. The 65th message is dropped.
void eff_msg_queue_push(int id, int delay, int duration, bool cue);
void eff_msg_queue_frame();

int eff_msg_default_duration();  // in frames, by the player's setting
