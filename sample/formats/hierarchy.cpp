#include "sample/formats/hierarchy.h"

namespace sample {

Bytes encode_hierarchy(const std::string& name, const std::vector<HierarchyBone>& bones) {
    std::string text = ":HEADER_BLOCK 2\r\n:SKELETON " + name + "\r\n:BONES " + std::to_string(bones.size()) + "\r\n";
    for (const HierarchyBone& bone : bones) {
        text += "\r\n" + bone.name + "\r\n" + bone.parent + "\r\n" + std::to_string(bone.length) + "\r\n";
        text += std::to_string(bone.models.size());
        for (const std::string& model : bone.models) text += " " + model;
        text += "\r\n";
    }
    return bytes_of(text);
}

}  // namespace sample
