#include "sample/formats/amp.h"

#include <bit>
#include <cmath>

namespace sample {
namespace {

constexpr int ANGLE_BITS = 12;
constexpr int CLASS_MINUS_ONE = 0, CLASS_WHOLE = 7;

// The most significant bit comes first.
struct BitWriter {
    Bytes bytes;
    int count = 0;

    BitWriter& put(int value, int width) {
        for (int bit = width - 1; bit >= 0; bit--, count++) {
            if (count % 8 == 0) bytes.push_back(0);
            bytes.back() |= (value >> bit & 1) << (7 - count % 8);
        }
        return *this;
    }
};

struct StoredFrame {
    std::vector<int> place, angles;
};

StoredFrame stored(const Keyframe& frame, int angle_bits) {
    const Point3 root = frame.root_translation;
    StoredFrame out = {{int(std::lround(root.x)), int(std::lround(-root.y)), int(std::lround(root.z))}, {}};
    auto add = [&](Point3 degrees) {
        for (float angle : {degrees.x, degrees.y, degrees.z})
            out.angles.push_back(int(std::lround(angle / 360 * float(1 << angle_bits))));
    };
    add(frame.root_rotation);
    for (Point3 rotation : frame.bone_rotations) add(rotation);
    return out;
}

void put_place_step(BitWriter& out, int step) {
    const bool wide = step < -64 || step > 63;
    out.put(wide, 1).put(step, wide ? 16 : 7);
}

// Class c holds the steps of c bits that no lower class can, so their top bit need not be stored.
void put_angle_step(BitWriter& out, int step, int angle_bits) {
    const int half_turn = 1 << (angle_bits - 1);
    step = ((step + half_turn) & (2 * half_turn - 1)) - half_turn;
    out.put(step != 0, 1);
    if (step == 0) return;

    const int bits = int(std::bit_width(unsigned(step < 0 ? ~step : step)));
    if (bits == 0) {
        out.put(CLASS_MINUS_ONE, 3);
    } else if (bits < CLASS_WHOLE) {
        const int least = 1 << (bits - 1);
        out.put(bits, 3).put(step < 0 ? step + least : step - least, bits);
    } else {
        out.put(CLASS_WHOLE, 3).put(step, angle_bits);
    }
}

}  // namespace

Bytes encode_amp(const Keyframes& clip, int shift) {
    const int angle_bits = ANGLE_BITS - shift;
    BitWriter bits;
    StoredFrame last = stored(clip.at(0), angle_bits);
    for (int value : last.place) bits.put(value, 16);
    for (int value : last.angles) bits.put(value, angle_bits);

    for (const Keyframe& keyframe : std::span(clip).subspan(1)) {
        StoredFrame frame = stored(keyframe, angle_bits);
        for (size_t i = 0; i < frame.place.size(); i++) put_place_step(bits, frame.place[i] - last.place[i]);
        for (size_t i = 0; i < frame.angles.size(); i++)
            put_angle_step(bits, frame.angles[i] - last.angles.at(i), angle_bits);
        last = std::move(frame);
    }
    return Writer().u16(clip.size()).u16(bits.bytes.size()).u8(shift).append(bits.bytes).bytes;
}

Bytes encode_amp_file(const std::vector<Keyframes>& clips) {
    Writer out;
    out.u32(clips.size());
    for (const Keyframes& clip : clips) {
        const Bytes stream = encode_amp(clip);
        out.u32(clip[0].bone_rotations.size() + 1).u32(clip.size()).u32(stream.size()).append(stream);
    }
    return out.bytes;
}

}  // namespace sample
