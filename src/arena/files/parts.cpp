#include "arena/files/parts.h"

#include <cmath>

#include "engine/context.h"
#include "graphics/texture.h"

namespace {

constexpr int ANIMATIONS_MAX = 256;  // a script names one by a byte

// A count outside 0 to `most` spoils the reader.
int read_count(int most, ByteReader& in) {
    const uint32_t count = in.u32();
    if (count > uint32_t(most)) in.fail();
    return in.ok() ? int(count) : 0;
}

B3dDesc read_desc(ByteReader& in) {
    B3dDesc desc;
    desc.kind = B3dModelKind(read_count(B3D_KIND_PLAYER, in));
    desc.has_data = in.u32() != 0;
    desc.has_skeleton = in.u32() != 0;
    desc.bones.resize(read_count(B3D_BONES_MAX, in));
    in.skip(4);
    desc.part_count = read_count(B3D_PARTS_MAX, in);
    desc.texture_count = read_count(B3D_TEXTURES_MAX, in);
    desc.body_animations = read_count(ANIMATIONS_MAX, in);
    desc.first_weapon_blob = in.s32();
    desc.weapon_count = read_count(B3D_WEAPONS_MAX, in);
    desc.weapon_animations = read_count(ANIMATIONS_MAX, in);
    in.skip(8);
    for (B3dBone& bone : desc.bones) {
        bone = {in.s32(), in.f32(), in.s32() > 0};
        if (!std::isfinite(bone.length)) in.fail();
    }
    return desc;
}

}  // namespace

std::optional<B3dDesc> b3d_desc_load(const FileOpenOptions& file, std::string_view stem) {
    const std::string name = b3d_desc_name(stem);
    const Bytes bytes = file_load(file, name).value_or(Bytes{});
    ByteReader in(bytes);
    B3dDesc desc = read_desc(in);
    if (in.ok()) return desc;
    b3d_log_unusable(name);
    return {};
}

B3dTextures b3d_textures_load(int count, const FileOpenOptions& file, std::string_view stem) {
    B3dTextures textures;
    for (int i = 0; i < count; i++) textures.push_back(d3d_texset_load(file, b3d_texture_name(i, stem)));
    return textures;
}

std::unique_ptr<RsdModel> b3d_part_model_load(std::unique_ptr<PolygonModel> mesh, const B3dTextures& textures,
                                              const RsdLoadOptions& options) {
    if (!mesh || mesh->polygons.empty()) return nullptr;
    auto description = std::make_unique<RsdDescription>();
    description->texture_sets = textures;
    description->mesh = std::move(mesh);
    std::unique_ptr<RsdModel> part = rsd_load(std::move(description), options, "", *eng_context_get());
    return part && part->drawable ? std::move(part) : nullptr;
}

std::unique_ptr<RsdModel> b3d_part_file_load(std::string_view name, const B3dTextures& textures,
                                             const RsdLoadOptions& options) {
    auto part = b3d_part_model_load(plyp_load(options.file, false, name), textures, options);
    if (!part) b3d_log_unusable(name);
    return part;
}

std::unique_ptr<Skeleton> b3d_skeleton_build(std::span<const B3dBone> bones, const PartSource& part_of,
                                             const RsdLoadOptions& options) {
    static constexpr B3dBone ONE_PIECE[] = {{.has_part = true}};
    if (bones.empty()) bones = ONE_PIECE;

    auto skeleton = plyp_skeleton_create(int(bones.size()));
    for (size_t i = 0; i < bones.size(); i++) {
        Bone& bone = skeleton->bones[i];
        bone.parent = bones[i].parent;
        bone.length = bones[i].length;
        if (bones[i].has_part) bone.models.push_back(part_of(int(i)));
    }
    // A bone that the walk doesn't enter and leave would never be posed.
    const bool is_tree = plyp_skeleton_prepare("", *skeleton, options, *eng_context_get()) &&
                         skeleton->traversal.size() == 2 * bones.size();
    return is_tree ? std::move(skeleton) : nullptr;
}
