// A rectangle of a sheet on the screen. It is laid out once, for all three graphics modes.
#pragma once

#include "engine/config.h"
#include "minigames/submarine/view/batches.h"

struct SubHudSprite {
    int x, y;           // from the display's centre, in pixels of 640 x 480
    int width, height;  // these four in texels of the small sheet
    int u, v;
    int palette = 0;
    float depth = 0.01f;
};

// A little below the middle of the picture.
struct SubScreenPoint {
    int x, y;
};
SubScreenPoint submarine_screen_centre(int graphics_mode);

// Texel for pixel. At 640 x 480 it is cut in pieces where it crosses from one page to the next.
void submarine_draw_sprite(const SubHudSprite& sprite, const SubSheet& sheet,
                           const CornerColours& colours = 0x80FFFFFF);

void submarine_flush_sheet(const SubSheet& sheet, EngineContext& ctx);
