#include "sample/formats/animation.h"

namespace sample {

Bytes encode_animation(const std::vector<Keyframe>& frames, std::array<uint8_t, 3> order) {
    Writer out;
    auto put = [&](const Point3& point) { out.f32(point.x).f32(point.y).f32(point.z); };
    out.u32(1).u32(frames.size()).u32(frames.empty() ? 0 : frames[0].bone_rotations.size());
    out.append(order).u8(0).fill(20);
    for (const Keyframe& frame : frames) {
        put(frame.root_rotation);
        put(frame.root_translation);
        for (const Point3& rotation : frame.bone_rotations) put(rotation);
    }
    return out.bytes;
}

}  // namespace sample
