// Running away. Time is cut into periods; one in which the buttons were mostly held may bring the party a step nearer.
#pragma once

void btl_running_clear();
void btl_running_begin();  // with each formation
void btl_running_tick();   // while time runs
void btl_running_frame();  // while the buttons are held
