// What the loaders of models and stages share: the description, the textures, and the making of parts and skeletons.
// Names are looked up in the current folder.
#pragma once

#include "arena/files/names.h"
#include "model/skeleton.h"

struct B3dBone {
    int parent = NO_PARENT_BONE;
    float length = 0;
    bool has_part = false;
};

constexpr int B3D_BONES_MAX = B3D_PARTS_MAX - 1;

// The file stem.D: what the family consists of.
struct B3dDesc {
    B3dModelKind kind = B3D_KIND_ENEMY;  // enemy, stage or player
    bool has_data = false, has_skeleton = false;
    std::vector<B3dBone> bones;  // none: a model in one piece
    int part_count = 0;          // of a stage
    int texture_count = 0;
    int body_animations = 0;
    int first_weapon_blob = 0;  // in its container; nothing goes by it
    int weapon_count = 0, weapon_animations = 0;
};

std::optional<B3dDesc> b3d_desc_load(const FileOpenOptions& file, std::string_view stem);

using B3dTextures = std::vector<std::shared_ptr<TextureSet>>;  // null where one is missing
B3dTextures b3d_textures_load(int count, const FileOpenOptions& file, std::string_view stem);

// Null for a null mesh, and for one that can't be drawn.
std::unique_ptr<RsdModel> b3d_part_model_load(std::unique_ptr<PolygonModel> mesh, const B3dTextures& textures,
                                              const RsdLoadOptions& options);
std::unique_ptr<RsdModel> b3d_part_file_load(std::string_view name, const B3dTextures& textures,
                                             const RsdLoadOptions& options);

// Without bones it has one, with part 0. A bone that doesn't hang from the root, even through others, has no part.
using PartSource = std::function<std::unique_ptr<RsdModel>(int bone)>;
std::unique_ptr<Skeleton> b3d_skeleton_build(std::span<const B3dBone> bones, const PartSource& part_of,
                                             const RsdLoadOptions& options);
bool b3d_skeleton_is_whole(const Skeleton& skeleton);  // whether all bones hang from the root
