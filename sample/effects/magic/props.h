// Shapes that the spells have, and the enemies' cards too.
#pragma once

#include "sample/effects/figures.h"

namespace sample {

// One great tooth among smaller ones that lean outwards.
Form crag(float radius, float height, const ColourRamp& colours);

// In the x-y plane. The face shows its hours on both sides, and the hand points at twelve.
Form clock_face(float radius, float depth, uint32_t face, const ColourRamp& rim);
Form clock_hand(float length, float thickness, uint32_t colour);

}  // namespace sample
