// The parts of the module's calls that need neither textures nor devices.
#pragma once

void bmenu_state_clear();

// bmenu_frame, with the buttons from elsewhere.
void bmenu_step(void (*read_buttons)());
