// One colour behind all else, for a show that has hidden the stage.
#pragma once

#include "arena/screen.h"
#include "effects/kit/pen.h"

// If it is narrower than the view, it lies in the middle.
inline void eff_draw_plain_sky(Rgb colour, int width = BTL_VIEW_WIDTH) {
    constexpr float FURTHEST_DEPTH = 0.99999f;
    Pen::on_screen({.blend = Blend::Opaque}, {.depth = FURTHEST_DEPTH})
        .rectangle((BTL_VIEW_WIDTH - width) / 2, 0, width, BTL_VIEW_HEIGHT, colour);
}
