// Shapes and looks that the recipes of several limits share.
#pragma once

#include "sample/effects/folder.h"

namespace sample {

// Two crossed vanes that reach up from the origin, widen, and fade towards their ends.
Form ray_of_light(float radius, float height, const ColourRamp& colours, float gain = 1);
// The same with its bright head at the origin, and its tail hanging down.
Form shooting_star(float radius, float length, const ColourRamp& colours);
// The dome of which limits 32 and 55 make a column: its rings lie close where that is drawn out most.
Form blast_dome(const ColourRamp& colours);
// Eight frames of an explosion that hides what is behind it.
Art opaque_blast(int texels);
// A heart, a clover leaf or whatever `inside` says, with a bright rim and a glow. It answers how far inside a texel is.
Art glowing_sign(const ArtStyle& style, const std::function<float(const Texel&)>& inside);

}  // namespace sample
