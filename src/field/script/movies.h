// The movies that field scripts ask for by number, and the camera files that go with them.
#pragma once

#include "field/file.h"

// The open movie runs in a loop, as a moving picture under the field's own background.
inline bool fld_movie_loops = false;

// Once a frame: serves the requests to open, play and close a movie, and closes one that has ended.
void movie_field_step();

void movie_close_field();

// The camera of the movie's current frame; all zero when there is none.
FieldCamera movie_camera_step();
