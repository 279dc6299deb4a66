// Runs the byte code that tells an actor what to do: animations to play, and commands between them.
#pragma once

// One frame of the row's script: the commands up to the next animation or wait, and a step of the animation.
void btl_anim_script_run(int row);
