// Shapes that are put together from the stock, and that several recipes need.
#pragma once

#include "sample/effects/shapes.h"

namespace sample {

// For what is solid: from this colour's shade to its gleam.
ColourRamp painted(uint32_t colour);

Form from_both_sides(Form shape);
// So many copies, evenly turned about the y axis, or about z.
Form wheel_of(int count, const std::function<Form(int number)>& spoke);
Form rosette_of(int count, const std::function<Form(int number)>& spoke);
// Spikes that stand out from the origin in all directions, `style.height` long at most.
Form burr(int count, const FormStyle& style);
// A solid sheet, sharp at its outline, which runs round the origin in the x-y plane.
Form plate(const std::vector<Triple>& outline, float thickness, const ColourRamp& colours);
Form solid_ball(Triple centre, Triple radii, const ColourRamp& colours, int sides = 8);
Form solid_rod(Triple from, Triple to, float from_radius, float to_radius, const ColourRamp& colours, int sides = 6);
// Arms of light on the floor that wind outwards from `style.inner`, and rise by `style.height`.
Form whirl(int arms, float turns, const FormStyle& style);
// Before `textured`, whose reach is then that of one cell: moves on by so many cells.
Form in_cell(Form shape, float u, float v);

}  // namespace sample
