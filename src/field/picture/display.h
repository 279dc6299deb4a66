// Where and how large the field's picture of 320x224 lies on the screen, by graphics mode.
#pragma once

#include "field/globals.h"

constexpr int FIELD_PICTURE_WIDTH = 320, FIELD_PICTURE_HEIGHT = 224;

struct FieldDisplay {
    int scale;
    ScreenPoint origin;         // of the viewport; also the projection offset
    ScreenPoint size;           // of the viewport
    ScreenPoint screen_centre;  // the geometry unit's offset while no point is being projected

    const char* hand_texture;
    ScreenPoint pointer_flip;  // right of x, and above y, the pointer is mirrored
    float pointer_size, pointer_drop;
    float pointer_u, pointer_v;  // the hand's extent in its texture
};

constexpr FieldDisplay FIELD_DISPLAYS[] = {
    {1, {0, 0}, {320, 224}, {160, 120}, "hand.tim", {290, 17}, 15, 16, 0.125f, 0.934f},
    {1, {160, 120}, {320, 224}, {320, 240}, "hand.tim", {450, 137}, 15, 16, 0.125f, 0.934f},
    {2, {0, 0}, {640, 448}, {320, 240}, "hand_1.tim", {580, 34}, 31, 32, 0.125f, 0.969f},
};

// Set by fld_display_setup.
inline FieldDisplay fld_display = FIELD_DISPLAYS[2];
inline bool fld_cpu_renderer = false;
