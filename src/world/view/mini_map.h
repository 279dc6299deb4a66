// The map in the corner, or large: with the player, the vehicles and the direction of the view.
#pragma once

enum MapMode { MAP_SMALL, MAP_LARGE, MAP_OFF };  // 3 is off too

void wm_map_reset();
int wm_map_mode();
void wm_map_mode_set(int mode);
void wm_map_mode_next();
void wm_map_mode_restore();  // a large map that was opened in the airship closes again
void wm_map_draw();
