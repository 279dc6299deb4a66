// Thin shapes of light: rays, streaks and flares.
#pragma once

#include "sample/effects/shapes.h"

namespace sample {

// Flat in the x-y plane, from y = `from` to `to`: pointed at both ends, and brightest along its middle.
Form needle(float from, float to, float half_width, const ColourRamp& colours, float gain = 1);
Form crossed(const Form& flat);  // and again, a quarter turn about y
// The same without points, for a ray that is turned to the eye. It may widen.
Form flat_ray(float from, float to, float first_half_width, float last_half_width, const ColourRamp& colours);
Form flare(float radius, const ColourRamp& colours, float gain = 1);  // a glow with rays, in the x-y plane

// Two crossed vanes that reach up from the origin, widen, and fade towards their ends.
Form ray_of_light(float radius, float height, const ColourRamp& colours, float gain = 1);
// The same with its bright head at the origin, and its tail hanging down.
Form shooting_star(float radius, float length, const ColourRamp& colours);

}  // namespace sample
