// Thin shapes and sprites of light that several limits have.
#pragma once

#include "sample/effects/folder.h"

namespace sample {

// Flat in the x-y plane, from y = `from` to `to`: pointed at both ends, and brightest along its middle.
Form needle(float from, float to, float half_width, const ColourRamp& colours, float gain = 1);
Form crossed(const Form& flat);  // and again, a quarter turn about y
// The same without points, for a ray that is turned to the eye. It may widen.
Form flat_ray(float from, float to, float first_half_width, float last_half_width, const ColourRamp& colours,
              float gain = 1);
Form flare(float radius, const ColourRamp& colours, float gain = 1);  // a glow with rays, in the x-y plane

Art upright_line(ArtStyle style);  // pointed at both ends, and shorter in each further frame
Art five_points(ArtStyle style);   // a solid star in a glow

// A table with one frame for each look.
void add_variants(EffectFolder& folder, const std::string& table, const std::string& page,
                  const std::vector<Art>& looks);
// For an air band: slanting wisps on the lower half of the page.
void paint_air(Page& page, const ColourRamp& colours, float gain);

}  // namespace sample
