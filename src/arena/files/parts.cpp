#include "arena/files/parts.h"

#include <cmath>

#include "engine/context.h"
#include "graphics/texture.h"

namespace {

constexpr size_t BONE_SIZE = 12;
constexpr int ANIMATIONS_MAX = 256;         // a script names one by a byte
constexpr int UNMAPPED_TEXTURES_MAX = 100;  // two digits name one; the battle's archive has room for fewer

// Each kind leaves some of the counts unused, and those may hold anything.
int read_count(int most, ByteReader& in) { return int(std::min(in.u32(), uint32_t(most))); }

B3dDesc read_desc(int most_textures, ByteReader& in) {
    B3dDesc desc;
    desc.kind = B3dModelKind(read_count(B3D_KIND_PLAYER, in));
    desc.has_data = in.u32() != 0;
    desc.has_skeleton = in.u32() != 0;
    const int bone_count = read_count(B3D_BONES_MAX, in);
    in.skip(4);
    desc.part_count = read_count(B3D_PARTS_MAX, in);
    desc.texture_count = read_count(most_textures, in);
    desc.body_animations = read_count(ANIMATIONS_MAX, in);
    desc.first_weapon_blob = in.s32();
    desc.weapon_count = read_count(B3D_WEAPONS_MAX, in);
    desc.weapon_animations = read_count(ANIMATIONS_MAX, in);
    in.skip(8);
    while (std::ssize(desc.bones) < bone_count && in.has(BONE_SIZE)) {
        const int parent = in.s32();
        const float length = in.f32();  // only its children need it
        desc.bones.push_back({parent, std::isfinite(length) ? length : 0, in.s32() > 0});
    }
    return desc;
}

}  // namespace

std::optional<B3dDesc> b3d_desc_load(const FileOpenOptions& file, std::string_view stem) {
    const std::string name = b3d_desc_name(stem);
    const Bytes bytes = file_load(file, name).value_or(Bytes{});
    ByteReader in(bytes);
    B3dDesc desc = read_desc(file.name_hook ? B3D_TEXTURES_MAX : UNMAPPED_TEXTURES_MAX, in);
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
        skeleton->bones[i].parent = bones[i].parent;
        skeleton->bones[i].length = bones[i].length;
    }
    plyp_skeleton_prepare("", *skeleton, options, *eng_context_get());
    // Posing follows the traversal. A part that it doesn't reach would be drawn at the camera.
    for (int i = 0; i < std::ssize(bones); i++)
        if (bones[i].has_part && std::ranges::count(skeleton->traversal, TraversalStep{i}) > 0)
            skeleton->bones[i].models.push_back(part_of(i));
    return skeleton;
}

bool b3d_skeleton_is_whole(const Skeleton& skeleton) {
    return skeleton.traversal.size() == 2 * skeleton.bones.size();  // each is entered and left
}
