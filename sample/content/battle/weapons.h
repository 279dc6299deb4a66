// What people and the strawman hold. A weapon points from its grip, at the origin, along -z; its edge is below.
#pragma once

#include "sample/formats/polygons.h"

namespace sample {

constexpr int BLADE_LENGTH = 800;

// The one that the character begins with is the first.
std::vector<Mesh> weapons_of(int character);
Mesh scythe();

}  // namespace sample
