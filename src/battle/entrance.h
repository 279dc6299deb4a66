// Bringing a battle onto the field: stage and models are loaded over a few frames, and everybody fades in.
#pragma once

// One frame of it, with that frame's work. True when the fight can begin.
bool btl_load_step(bool follow_on);
