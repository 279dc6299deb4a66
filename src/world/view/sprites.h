// Putting quads into batches. Nothing is put there in an update that isn't drawn.
#pragma once

#include <array>

#include "graphics/batch.h"

struct WmSprite {
    SfxBatch* batch = nullptr;
    FloatRect texels;
    CornerColours colours = {};
};

// Top left, bottom left, top right and bottom right of the picture.
using QuadCorners = std::array<Vec3, 4>;

// From pixels and a depth from 0 to 1. Either side may face the eye.
void wm_quad_draw(const QuadCorners& corners, const WmSprite& sprite);

// From points of the view, all at the depth of the nearest. It is dropped when one of them lies behind the eye.
void wm_view_quad_draw(const QuadCorners& corners, const WmSprite& sprite);

// Upright, in 320 x 240 units.
void wm_rect_draw(const FloatRect& area, float depth, const WmSprite& sprite);
