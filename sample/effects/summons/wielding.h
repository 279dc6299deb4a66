// For creatures that swing a weapon with the right arm of a giant (bodies.h).
#pragma once

#include "sample/effects/summons/bodies.h"

namespace sample {

// The limb "grip", at the hand and without length, so that it has the figure's own axes. Answers where it is.
Point3 add_grip(Figure& figure);

// From the hand along `way`, with its hilt and guard.
void add_sword(MeshGroup& group, Point3 hand, Point3 way, float length, Colour steel, Colour trim);

struct Swing {
    int frame;
    Point3 hand;  // from the shoulder, in lengths of the arm
    Point3 way;   // where the weapon points
    Pose body = {};
};
// Eased from swing to swing. `own_way` is where the weapon points in the figure at rest.
Pose wielding(const Figure& figure, Point3 own_way, const std::vector<Swing>& swings, int frame,
              const std::string& prefix = "");

}  // namespace sample
