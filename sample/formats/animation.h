// Encoder of .A animations.
#pragma once

#include "sample/formats/polygons.h"

namespace sample {

// Rotations are degrees about x, y and z.
struct Keyframe {
    Point3 root_rotation = {};
    Point3 root_translation = {};  // y is up here: the field and the battle negate it
    std::vector<Point3> bone_rotations = {};
};

// `order` names the axes (0 x, 1 y, 2 z); a point is turned about the last one first.
Bytes encode_animation(const std::vector<Keyframe>& frames, std::array<uint8_t, 3> order = {1, 0, 2});

}  // namespace sample
