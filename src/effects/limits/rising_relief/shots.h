// What comes out of the crag. These are tasks of the main pool; `base` leads from the crag's space to the field.
#pragma once

#include "effects/program.h"
#include "effects/space.h"

namespace rising_relief {

void glint_in_hollows(const PsxMatrix& base);
void launch_shots(const PsxMatrix& base);

}  // namespace rising_relief
