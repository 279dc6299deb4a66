// What the recipes of several limits share.
#pragma once

#include "sample/effects/folder.h"

namespace sample {

// The dome of which limits 32 and 55 make a column: its rings lie close where that is drawn out most.
Form blast_dome(const ColourRamp& colours);

// For an air band: slanting wisps on the lower half of the page.
void paint_air(Page& page, const ColourRamp& colours, float gain);

}  // namespace sample
