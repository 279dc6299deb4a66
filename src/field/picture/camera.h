// The field's camera, the map's own or a movie's, and where it sees a point.
#pragma once

#include "engine/context.h"
#include "field/file.h"
#include "graphics/matrix.h"
#include "model/fixed_matrix.h"

// The one in use.
inline FieldCamera fld_camera_record;
PsxMatrix fld_camera_matrix();

// The same for column vectors: 4096 is 1.0, and the translation stands in the fourth column.
inline MATRIX fld_camera_view;

// Takes the loaded map's own camera into use.
void fld_camera_reset(EngineContext& ctx);

// Once a frame: follows a playing movie's camera, and returns to the map's afterwards.
void fld_movie_camera_sync();

struct Projection {
    ScreenPoint point;  // from the middle of the background, in its pixels
    int depth;
};
Projection fld_project_point(Point16 point);

// Where a field point lies on the screen, in the screen's pixels, with the view scrolled as it is.
ScreenPoint fld_screen_point(Point16 point);
