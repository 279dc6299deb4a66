// Clouds overhead, and other wide things of light.
#pragma once

#include "sample/effects/folder.h"

namespace sample {

// Clouds that wind about the middle of their picture.
Art whirling_clouds(ArtStyle style);
// Clouds whose picture comes so many times along either side.
Art fine_clouds(const ArtStyle& style, int times);
// Level, with the whole of a picture laid over the square of that reach.
Form seen_from_below(Form shape, const std::string& page, float reach);
// Streaks along the y axis from `top` to `bottom`, which die away towards the ends as far as `fading` says.
Form streaky_tube(float radius, float top, float bottom, const ColourRamp& colours, float gain, float fading = 1);

}  // namespace sample
