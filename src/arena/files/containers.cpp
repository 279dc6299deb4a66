#include "arena/files/containers.h"

#include "arena/files/amp.h"
#include "arena/files/conversion.h"
#include "arena/files/lmd_textures.h"
#include "engine/log.h"

namespace {

constexpr uint32_t SEMI_TRANSPARENT_PART = 0x80000000;  // in a stage's offsets

// A model's blobs: skeleton, data block, the body's animations, the weapons', and then picture and weapons in an order
// that goes by its kind.
constexpr int SKELETON_BLOB = 0, DATA_BLOB = 1, FIRST_ANIMATION_BLOB = 2;
constexpr int ARMED_ENEMY_BLOBS = 36;

struct Blob {
    ByteView bytes;  // empty when its offsets make no sense
    bool semi_transparent = false;
};

struct B3dContainer {
    std::string name;
    Bytes file;
    std::vector<Blob> blobs;

    int count() const { return int(blobs.size()); }
};

// Without blobs when it is missing.
B3dContainer load_container(std::string_view name, bool word_offsets = false) {
    B3dContainer container = {std::string(name), file_load_whole(name).value_or(Bytes{})};
    ByteReader in(container.file);
    const uint32_t count = in.u32();
    if (!in.has(count, sizeof(uint32_t))) return container;

    std::vector<size_t> offsets;
    for (uint32_t i = 0; i < count; i++) {
        const uint32_t word = in.u32();
        offsets.push_back(size_t(word & ~SEMI_TRANSPARENT_PART) * (word_offsets ? sizeof word : 1));
        container.blobs.push_back({.semi_transparent = (word & SEMI_TRANSPARENT_PART) != 0});
    }
    offsets.push_back(container.file.size());
    for (uint32_t i = 0; i < count; i++)
        container.blobs[i].bytes = ByteReader(container.file, offsets[i]).bytes(offsets[i + 1] - offsets[i]);
    return container;
}

std::nullptr_t refuse(const B3dContainer& container) {
    b3d_log_unusable(container.name);
    return nullptr;
}

std::unique_ptr<TimImage> load_picture(ByteView blob, const B3dContainer& container, const RsdLoadOptions& options) {
    const std::string name = file_name_with_ext("TIM", container.name);
    std::unique_ptr<TimImage> picture = file_save(name, blob) ? tim_load_file(name) : nullptr;
    if (!picture) return refuse(container);
    picture->conversion_flags = options.tim_flags;
    picture->move_transparent = true;
    return picture;
}

// What all the meshes of one container share.
struct MeshMaker {
    const B3dContainer& container;
    const B3dLoadOptions& options;
    LmdContext context = {};
    B3dTextures textures = {};
};

std::optional<LmdMesh> collect_mesh(ByteView block, MeshMaker& maker) {
    std::optional<LmdMesh> mesh = b3d_lmd_parse(block);
    if (mesh)
        lmd_textures_collect(*mesh, maker.context);
    else
        refuse(maker.container);
    return mesh;
}

// The textures are read back, so that the model is the one that its files will give.
void make_textures(TimImage& picture, MeshMaker& maker) {
    const std::string& name = maker.container.name;
    maker.textures = lmd_textures_extract(maker.context, picture, name);
    if (!maker.options.convert) return;
    b3d_textures_save(maker.textures, name);
    maker.textures = b3d_textures_load(int(maker.textures.size()), {}, name);
}

std::unique_ptr<RsdModel> b3d_lmd_model_load(const std::optional<LmdMesh>& mesh, const std::string& file,
                                             const RsdLoadOptions& options, const MeshMaker& maker) {
    if (!mesh) return nullptr;
    std::unique_ptr<PolygonModel> polygons = b3d_lmd_build(*mesh, &maker.context);
    if (maker.options.convert) plyp_save_merged(file, *polygons);
    return b3d_part_model_load(std::move(polygons), maker.textures, options);
}

struct MdlSkeleton {
    std::vector<B3dBone> bones;                  // none: a model in one piece
    std::vector<std::optional<LmdMesh>> meshes;  // one for each bone, or that piece
};

// After the count comes a record for the root, whose part only a model in one piece uses, and one for each bone.
std::optional<MdlSkeleton> collect_skeleton(ByteView blob, MeshMaker& maker) {
    ByteReader in(blob);
    const int32_t count = in.s32();
    in.skip(4);
    std::vector<uint32_t> offsets = {in.u32()};
    if (count > B3D_BONES_MAX) return {};

    MdlSkeleton mdl;
    if (count > 0) offsets.clear();
    for (int i = 0; i < count; i++) {
        mdl.bones.push_back({.parent = in.s16() - 1, .length = float(in.s16())});
        mdl.bones.back().has_part = offsets.emplace_back(in.u32()) != 0;
    }
    if (!in.ok()) return {};
    for (uint32_t offset : offsets)
        mdl.meshes.push_back(offset ? collect_mesh(blob.subspan(std::min<size_t>(offset, blob.size())), maker)
                                    : std::nullopt);
    return mdl;
}

std::unique_ptr<Skeleton> b3d_skeleton_load(const MdlSkeleton& mdl, std::optional<int> weapon, const MeshMaker& maker) {
    RsdLoadOptions options = maker.options.parts;
    if (weapon) options.blend_mode = BlendMode::Keep;
    const std::string& stem = maker.container.name;
    const auto part = [&](int bone) {
        const std::string file = weapon ? b3d_weapon_part_name(*weapon, stem) : b3d_part_name(bone, stem);
        return b3d_lmd_model_load(mdl.meshes[bone], file, options, maker);
    };
    return b3d_skeleton_build(mdl.bones, part, options);
}

// The first `body_count` blobs move `entries` each, the others a weapon.
Animations load_animations(std::span<const Blob> blobs, int body_count, int entries, const B3dContainer& container,
                           const B3dLoadOptions& options) {
    Animations animations;
    std::vector<AmpRecord> records;
    for (const Blob& blob : blobs) {
        const int moved = std::ssize(animations) < body_count ? entries : 1;
        const ByteView stream = amp_stream(blob.bytes, container.file);
        const auto& animation = animations.emplace_back(amp_animation_build(options.negate_y, moved, stream));
        if (!animation && !blob.bytes.empty()) refuse(container);
        records.push_back(animation ? AmpRecord{moved, animation->frame_count(), blob.bytes} : AmpRecord{});
    }
    if (options.convert) amp_file_save(records, container.name);
    return animations;
}

// Which blob is what.
struct ModelLayout {
    bool has_data = true;
    int body_animations = 0, weapon_animations = 0;
    std::optional<int> picture = {};
    int first_weapon = 0, weapon_count = 0;
};

std::unique_ptr<B3dModel> load_model(const ModelLayout& layout, const B3dContainer& container,
                                     const B3dLoadOptions& options) {
    const std::vector<Blob>& blobs = container.blobs;
    std::unique_ptr<TimImage> picture;
    if (layout.picture) picture = load_picture(blobs[*layout.picture].bytes, container, options.parts);
    if (layout.picture && !picture) return nullptr;

    // Body and weapons share the textures' numbers, so all are collected before any is built.
    MeshMaker maker = {container, options};
    const std::optional<MdlSkeleton> body = collect_skeleton(blobs[SKELETON_BLOB].bytes, maker);
    if (!body) return refuse(container);
    std::vector<std::optional<MdlSkeleton>> weapons;
    for (int i = 0; layout.weapon_animations > 0 && i < layout.weapon_count; i++)
        weapons.push_back(collect_skeleton(blobs[layout.first_weapon + i].bytes, maker));
    if (picture) make_textures(*picture, maker);

    auto model = std::make_unique<B3dModel>();
    model->skeleton = b3d_skeleton_load(*body, std::nullopt, maker);
    if (!b3d_skeleton_is_whole(*model->skeleton)) refuse(container);
    model->weapons.resize(layout.weapon_count);
    for (int i = 0; i < std::ssize(weapons); i++)
        if (weapons[i]) model->weapons[i] = b3d_skeleton_load(*weapons[i], i, maker);

    if (layout.has_data) {
        const ByteView block = blobs[DATA_BLOB].bytes;
        model->data = b3d_data_parse({block.begin(), block.end()}, b3d_block_kind(options.kind), container.name);
        if (options.convert) b3d_data_save(block, container.name);
    }
    const int first_animation = layout.has_data ? FIRST_ANIMATION_BLOB : DATA_BLOB;
    const int entries = options.single_bone_animations ? 1 : int(model->skeleton->bones.size()) + 1;
    model->animations =
        load_animations(std::span(blobs).subspan(first_animation, layout.body_animations + layout.weapon_animations),
                        layout.body_animations, entries, container, options);

    if (options.convert)
        b3d_desc_save({.kind = options.kind == B3D_KIND_PLAYER ? B3D_KIND_PLAYER : B3D_KIND_ENEMY,
                       .has_data = layout.has_data,
                       .has_skeleton = true,
                       .bones = body->bones,
                       .texture_count = int(maker.textures.size()),
                       .body_animations = layout.body_animations,
                       .first_weapon_blob = FIRST_ANIMATION_BLOB + layout.body_animations,
                       .weapon_count = layout.weapon_count,
                       .weapon_animations = layout.weapon_animations},
                      container.name);
    return model;
}

}  // namespace

std::unique_ptr<B3dModel> b3d_char_load(const B3dLoadOptions& options, std::string_view name) {
    const auto folder = b3d_battle_folder_enter();
    const B3dContainer container = load_container(name);
    const int picture = container.count() - B3D_WEAPONS_MAX - 1;
    const int weapon_animations = picture - FIRST_ANIMATION_BLOB - PARTY_BODY_ANIMATIONS;
    if (weapon_animations < 0) return refuse(container);
    return load_model({true, PARTY_BODY_ANIMATIONS, weapon_animations, picture, picture + 1, B3D_WEAPONS_MAX},
                      container, options);
}

std::unique_ptr<B3dModel> b3d_enemy_load(const B3dLoadOptions& options, std::string_view name) {
    const auto folder = b3d_battle_folder_enter();
    const B3dContainer container = load_container(name, options.word_offsets);
    const int last = container.count() - 1;
    if (last < (options.word_offsets ? DATA_BLOB : FIRST_ANIMATION_BLOB)) return refuse(container);

    ModelLayout layout = {.body_animations = last - FIRST_ANIMATION_BLOB, .picture = last};
    if (options.word_offsets)
        layout = {.has_data = false, .body_animations = 1};
    else if (container.count() == ARMED_ENEMY_BLOBS && !options.no_enemy_weapon)
        layout = {true, ENEMY_BODY_ANIMATIONS, ENEMY_BODY_ANIMATIONS, last, last - 1, 1};
    return load_model(layout, container, options);
}

// Its blobs are the data block, the parts and the picture.
std::unique_ptr<B3dStage> b3d_stage_load(int number, const B3dLoadOptions& options, std::string_view name) {
    const auto folder = b3d_battle_folder_enter();
    const B3dContainer container = load_container(name);
    const int part_count = container.count() - 2;
    if (part_count < 0 || part_count > B3D_PARTS_MAX) return refuse(container);

    const ByteView data = container.blobs.front().bytes;
    auto stage = std::make_unique<B3dStage>(B3dStage{number, {data.begin(), data.end()}});
    if (options.convert) b3d_data_save(data, name);
    const std::unique_ptr<TimImage> picture = load_picture(container.blobs.back().bytes, container, options.parts);
    if (!picture) return stage;

    const std::span<const Blob> blobs = std::span(container.blobs).subspan(1, part_count);
    MeshMaker maker = {container, options, {.widen_first = true}};
    std::vector<std::optional<LmdMesh>> meshes;
    for (const Blob& blob : blobs) meshes.push_back(collect_mesh(blob.bytes, maker));
    make_textures(*picture, maker);

    RsdLoadOptions part_options = options.parts;
    for (int i = 0; i < part_count; i++) {
        if (blobs[i].semi_transparent) part_options.blend_mode = BlendMode::Add;  // for all later parts too
        stage->parts.push_back(b3d_lmd_model_load(meshes[i], b3d_part_name(i, name), part_options, maker));
    }
    if (options.convert)
        b3d_desc_save({.kind = B3D_KIND_STAGE,
                       .has_data = true,
                       .part_count = part_count,
                       .texture_count = int(maker.textures.size())},
                      name);
    return stage;
}

void b3d_limit_anims_load(const B3dLoadOptions& options, B3dModel& model, std::string_view name) {
    constexpr int BLOBS = 2 * LIMIT_BODY_ANIMATIONS;
    const auto folder = b3d_battle_folder_enter();
    const B3dContainer container = load_container(b3d_limit_name(name));
    if (container.count() < BLOBS)
        return eng_log("ERROR: %s TOTAL LIMIT DATA %d < 16 \n", container.name.c_str(), container.count());
    if (!model.skeleton) return;
    model.limit_animations = load_animations(std::span(container.blobs).first(BLOBS), LIMIT_BODY_ANIMATIONS,
                                             int(model.skeleton->bones.size()) + 1, container, options);
}

std::vector<std::optional<LmdMesh>> b3d_container_meshes(std::string_view name) {
    const auto folder = b3d_battle_folder_enter();
    const B3dContainer container = load_container(name);
    const B3dLoadOptions options;
    MeshMaker maker = {container, options};
    std::optional<MdlSkeleton> body;
    if (container.count() > SKELETON_BLOB) body = collect_skeleton(container.blobs[SKELETON_BLOB].bytes, maker);
    if (body) return std::move(body->meshes);
    refuse(container);
    return {};
}

std::optional<LmdMesh> b3d_container_stage_part(std::string_view name, int part) {
    const auto folder = b3d_battle_folder_enter();
    const B3dContainer container = load_container(name);
    std::optional<LmdMesh> mesh;
    if (part >= 1 && part < container.count() - 1) mesh = b3d_lmd_parse(container.blobs[part].bytes);
    if (!mesh) {
        refuse(container);
        return {};
    }
    for (LmdPrimitive& primitive : mesh->primitives)
        primitive.semi_transparent = container.blobs[part].semi_transparent;
    return mesh;
}
