// Hearts, stars and the like as sprites.
#pragma once

#include "sample/effects/pictures.h"

namespace sample {

// Outlines lie between -1 and 1, with y down. They are above 0 within, by about the distance from their edge.
float heart_outline(float x, float y);
float bar_outline(float x, float y, float left, float top, float right, float bottom);
float note_outline(float x, float y, bool pair);  // one head with a flag, or two under a beam
float star_outline(float x, float y);             // of five points, standing on two
float disc_outline(float x, float y, float centre_x, float centre_y, float radius);

// Bright at its edge, and with a glow round it.
Art outlined(const ArtStyle& style, const std::function<float(float x, float y)>& outline);

}  // namespace sample
