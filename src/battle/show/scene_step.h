// What every frame of a battle does, whichever phase the rules are in: stage, scripts, actors, camera and effects.
#pragma once

// The scene step, with the messages before it and the gauges' display and the top lines after it.
void btl_frame_work();

void btl_scene_step();
void btl_scene_step_reset();
