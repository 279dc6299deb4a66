// The terrain's share of an update: streaming, showing the meshes in view, and putting everybody on the ground.
#pragma once

void wm_terrain_frame();
