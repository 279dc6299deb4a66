/*
 * Creates animations, reads and writes them as files, and edits their frames in place. anm_load
 * and anm_save spell out the same layout separately, so a change to one needs the same change in
 * the other. Every frame made by anm_create has one rotation per bone, which the loader and the
 * bone setter rely on.
 */
#include "model/animation.h"

#include "graphics/load_options.h"

namespace {

constexpr uint32_t FILE_VERSION = 1;
constexpr size_t UNUSED_HEADER_BYTES = 21;  // the byte after the rotation order, and five words

// The root's two vectors and one for each bone: at 12 bytes a vector, ten bones make 24 + 120 =
// 144 bytes.
size_t frame_size(int bone_count) { return sizeof(AnimRoot) + bone_count * sizeof(Vec3); }

// Braces evaluate their parts from left to right, which keeps the reads in file order; arguments
// in parentheses would not promise that.
Vec3 read_vector(ByteReader& in) { return {in.f32(), in.f32(), in.f32()}; }

template <class Value>
void append(const Value& value, Bytes& out) {
    for (uint8_t byte : std::bit_cast<std::array<uint8_t, sizeof(Value)>>(value)) out.push_back(byte);
}

void copy_component(Component component, const Vec3& from, Vec3& to) {
    bool all = component == Component::All;
    if (all || component == Component::X) to.x = from.x;
    if (all || component == Component::Y) to.y = from.y;
    if (all || component == Component::Z) to.z = from.z;
}

}  // namespace

std::unique_ptr<Animation> anm_create(int frame_count, int bone_count, const RotationOrder& order) {
    auto animation = std::make_unique<Animation>();
    animation->bone_count = std::max(bone_count, 0);
    animation->rotation_order = order;
    animation->frames.resize(std::max(frame_count, 0));
    for (AnimFrame& frame : animation->frames) frame.bone_rotations.resize(animation->bone_count);
    return animation;
}

std::unique_ptr<Animation> anm_load(const FileOpenOptions& options, std::string_view path) {
    std::optional<Bytes> file = file_load(options, path);
    if (!file) return nullptr;

    ByteReader in(*file);
    uint32_t version = in.u32();
    int32_t frame_count = in.s32(), bone_count = in.s32();
    RotationOrder order = {Axis(in.u8()), Axis(in.u8()), Axis(in.u8())};
    // Ends the header at 12 + 3 + 21 = 36 bytes.
    in.skip(UNUSED_HEADER_BYTES);
    // The counts are checked before they are used: a negative bone count would turn into a huge
    // frame size, and the test for enough bytes has to precede the allocation in anm_create.
    if (version != FILE_VERSION || frame_count < 1 || bone_count < 0) return nullptr;
    if (!in.has(frame_count, frame_size(bone_count))) return nullptr;

    auto animation = anm_create(frame_count, bone_count, order);
    for (AnimFrame& frame : animation->frames) {
        frame.root = {read_vector(in), read_vector(in)};
        for (Vec3& rotation : frame.bone_rotations) rotation = read_vector(in);
    }
    return animation;
}

std::unique_ptr<Animation> anm_load_file(std::string_view path) { return anm_load({}, path); }

bool anm_save(const Animation& animation, std::string_view path) {
    if (!rsd_build_mode_get()) return true;
    // anm_load refuses a file without frames, so none is written.
    if (animation.frames.empty()) return false;

    Bytes out;
    append(FILE_VERSION, out);
    append(animation.frame_count(), out);
    append(animation.bone_count, out);
    for (Axis axis : animation.rotation_order) out.push_back(uint8_t(axis));
    // The resize fills the unused header bytes with zeros.
    out.resize(out.size() + UNUSED_HEADER_BYTES);
    for (const AnimFrame& frame : animation.frames) {
        append(frame.root, out);
        for (const Vec3& rotation : frame.bone_rotations) append(rotation, out);
    }
    return file_save(path, out);
}

size_t anm_data_size(const Animation& animation) { return animation.frames.size() * frame_size(animation.bone_count); }

void anm_scale_translation(float factor, Animation& animation) {
    for (AnimFrame& frame : animation.frames) frame.root.translation = frame.root.translation * factor;
}

void anm_set_root_channel(RootChannel channel, int frame, const AnimRoot& values, Animation& animation) {
    // A negative frame becomes a huge size_t, so this one test covers both ends.
    if (size_t(frame) >= animation.frames.size()) return;
    AnimRoot& root = animation.frames[frame].root;
    if (channel == RootChannel::All)
        root = values;
    else if (channel <= RootChannel::TranslationZ)
        copy_component(Component(channel), values.translation, root.translation);
    else if (channel <= RootChannel::RotationZ)
        copy_component(Component(int(channel) - int(RootChannel::RotationX)), values.rotation, root.rotation);
}

void anm_set_bone_rotation(Component component, int frame, int bone, const Vec3& values, Animation& animation) {
    if (size_t(frame) >= animation.frames.size() || bone < 0 || bone >= animation.bone_count) return;
    copy_component(component, values, animation.frames[frame].bone_rotations[bone]);
}
