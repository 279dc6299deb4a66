// Small tasks that work on an actor, for scripts, statuses and programs.
#pragma once

#include "effects/point.h"

// Follow the actor's shown statuses; nothing happens when it looks right already.
void eff_actor_small_update(int row);
void eff_actor_transform_update(int row);  // into the frog, or back

// Adds `step` to the actor's scale in each of 16 frames.
void eff_actor_scale_start(int row, int step);

// A band that the line from a bone to `length` along its -z sweeps for some frames. Each piece of it fades by
// colour / `fade_frames` in a frame. A smooth trail has two pieces to a frame.
void eff_bone_trail_start(int row, int bone, int length, Rgb colour, int fade_frames, int frames, bool smooth = true);
