// Encoder of .HRC hierarchies.
#pragma once

#include <string>

#include "sample/formats/bytes.h"

namespace sample {

// A bone runs along its own -z axis, and its children start at its end.
struct HierarchyBone {
    std::string name;
    std::string parent = "root";
    float length = 0;
    std::vector<std::string> models = {};  // descriptions, without the extension
};

Bytes encode_hierarchy(const std::string& name, const std::vector<HierarchyBone>& bones);

}  // namespace sample
