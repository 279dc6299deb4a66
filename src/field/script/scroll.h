// The view onto the background: following the player or a script's orders, shaking, and the layers' parallax.
#pragma once

#include "field/globals.h"

struct FieldView {
    // Outcomes, for drawing
    ScreenPoint bg_offset;                 // added to every projected point
    std::array<ScreenPoint, 3> layer_pos;  // of the back and cover layers, of layer 2 and of layer 3
    ScreenPoint pointer = {FIELD_NO_POSITION, FIELD_NO_POSITION};  // on the screen

    bool scripted = false;  // else the player is followed
    ScreenPoint scroll;     // minus the point in the middle of the view
    ScreenPoint start, end;
    int16_t total = 0, step = 0;
};
inline FieldView fld_view;

void fld_view_step();  // once a frame
