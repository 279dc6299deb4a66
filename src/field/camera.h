// The field's camera, the map's own or a movie's, and where it sees a point.
#pragma once

#include "field/file.h"

// The one in use.
inline FieldCamera fld_camera_record;

struct Projection {
    ScreenPoint point;  // from the middle of the background, in its pixels
    int depth;
};
Projection fld_project_point(Point16 point);

// Where a field point lies on the screen, in the screen's pixels, with the view scrolled as it is.
ScreenPoint fld_screen_point(Point16 point);
