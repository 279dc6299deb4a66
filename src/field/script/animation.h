// The scripts' side of the models' animations: starting one, and what happens when it reaches its last frame.
#pragma once

#include "field/globals.h"

// Plays it from its first frame to its last.
void fld_anim_start(FieldModel& model, int animation, int speed);

// Lets it play on to the end of the animation that the scene shows.
void fld_anim_take_last_frame(FieldModel& model);

// Loops the walking or the running animation; one that is already playing goes on.
void fld_anim_walk(FieldModel& model, bool run);

// Once a frame, after the scripts.
void fld_model_anim_step();
