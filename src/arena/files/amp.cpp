#include "arena/files/amp.h"

#include "arena/files/names.h"
#include "model/fixed.h"

namespace {

constexpr int ANGLE_BITS = 12, TRANSLATION_BITS = 16, SHORT_TRANSLATION_BITS = 7;
constexpr int CLASS_BITS = 3, CLASS_MINUS_ONE = 0, CLASS_FULL_WIDTH = 7;
// In bytes, with every difference in its longest form.
constexpr size_t LONGEST_FRAME = 3 * (1 + TRANSLATION_BITS + AMP_ENTRIES_MAX * (1 + CLASS_BITS + ANGLE_BITS)) / 8 + 1;
constexpr RotationOrder ROTATION_ORDER = {Axis::Y, Axis::X, Axis::Z};

// Most significant bit first.
struct BitReader {
    ByteReader bytes;
    uint8_t byte = 0;
    int bits_left = 0;
};

int read_unsigned(BitReader& in, int width) {
    int value = 0;
    for (int i = 0; i < width; i++) {
        if (in.bits_left == 0) {
            in.byte = in.bytes.u8();
            in.bits_left = 8;
        }
        value = value << 1 | (in.byte >> --in.bits_left & 1);
    }
    return value;
}

int amp_read_bits(BitReader& in, int width) {
    const int value = read_unsigned(in, width), sign = 1 << (width - 1);
    return (value ^ sign) - sign;
}

int amp_read_root_delta(BitReader& in) {
    return amp_read_bits(in, read_unsigned(in, 1) ? TRANSLATION_BITS : SHORT_TRANSLATION_BITS);
}

// In the stream's own steps. A class leaves out the values that the narrower ones have.
int amp_read_rot_delta(BitReader& in, int angle_width) {
    if (!read_unsigned(in, 1)) return 0;
    const int width = read_unsigned(in, CLASS_BITS);
    if (width == CLASS_MINUS_ONE) return -1;
    if (width == CLASS_FULL_WIDTH) return amp_read_bits(in, angle_width);
    const int value = amp_read_bits(in, width), skipped = 1 << (width - 1);
    return value < 0 ? value - skipped : value + skipped;
}

using Triple = std::array<int16_t, 3>;  // sums wrap

struct AmpFrameState {
    Triple translation = {};
    std::vector<Triple> rotations;
};

void amp_frame_decode(bool is_first, int shift, BitReader& in, AmpFrameState& state) {
    const int angle_width = ANGLE_BITS - shift;
    for (int16_t& value : state.translation)
        value += is_first ? amp_read_bits(in, TRANSLATION_BITS) : amp_read_root_delta(in);
    for (Triple& rotation : state.rotations)
        for (int16_t& angle : rotation)
            angle += (is_first ? amp_read_bits(in, angle_width) : amp_read_rot_delta(in, angle_width)) << shift;
}

Vec3 degrees_of(const Triple& angles) {
    const auto degrees = [](int angle) { return psx_degrees(angle < 0 ? angle + PSX_TURN : angle); };
    return {degrees(angles[0]), degrees(angles[1]), degrees(angles[2])};
}

AnimFrame frame_of(const AmpFrameState& state, bool negate_y) {
    const auto [x, y, z] = state.translation;
    AnimFrame frame = {.root = {degrees_of(state.rotations[0]), {float(x), float(negate_y ? -y : y), float(z)}}};
    frame.bone_rotations.resize(state.rotations.size() - 1);
    std::transform(state.rotations.begin() + 1, state.rotations.end(), frame.bone_rotations.begin(), degrees_of);
    return frame;
}

}  // namespace

ByteView amp_stream(ByteView block, ByteView file) {
    if (block.empty()) return {};
    const ByteView rest = file.subspan(block.data() - file.data());
    return rest.first(std::min(rest.size(), block.size() + LONGEST_FRAME));
}

std::unique_ptr<Animation> amp_animation_build(bool negate_y, int entries, ByteView stream, int frame_limit) {
    ByteReader head(stream);
    head.skip(2);
    const size_t length = head.u16();
    const int shift = head.u8();
    if (entries < 1 || entries > AMP_ENTRIES_MAX || shift >= ANGLE_BITS) return nullptr;

    auto animation = anm_create(0, entries - 1, ROTATION_ORDER);
    BitReader in = {ByteReader(head.bytes(head.remaining()))};
    AmpFrameState state = {.rotations = std::vector<Triple>(entries)};
    while (animation->frame_count() < frame_limit) {
        amp_frame_decode(animation->frames.empty(), shift, in, state);
        if (!in.bytes.ok()) break;
        animation->frames.push_back(frame_of(state, negate_y));
        if (in.bytes.position() >= length) break;
    }
    return animation->frames.empty() ? nullptr : std::move(animation);
}

void amp_file_load(bool negate_y, std::span<std::unique_ptr<Animation>> out, const FileOpenOptions& file,
                   std::string_view stem) {
    const std::string name = b3d_anim_file_name(stem);
    const Bytes bytes = file_load(file, name).value_or(Bytes{});
    ByteReader in(bytes);
    const size_t count = std::min<size_t>(in.u32(), out.size());
    bool sound = true;
    for (std::unique_ptr<Animation>& animation : out.first(count)) {
        const int32_t entries = in.s32(), frames = in.s32();
        const ByteView block = in.bytes(in.u32());
        if (block.empty()) continue;  // a place that is not used
        animation = amp_animation_build(negate_y, entries, amp_stream(block, bytes), frames);
        sound &= animation != nullptr;
    }
    if (!sound || !in.ok()) b3d_log_unusable(name);
}
