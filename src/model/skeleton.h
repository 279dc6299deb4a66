// Hierarchies of bones that carry models, and the .HRC text files that describe them.
// A skeleton is loaded or filled in by hand, prepared once, and then posed (model/pose.h) any number of times.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "model/rsd.h"

constexpr int NO_PARENT_BONE = -1;

// A bone belongs to the bone that its parent name names. Where either name is empty, `parent` decides.
struct Bone {
    std::string name;
    std::string parent_name;  // "root" for a bone that hangs from the root
    int parent = 0;
    float length = 0;                    // where on its z axis its children start: negative, if it comes from a file
    std::vector<std::string> rsd_names;  // without the extension
    RsdList models;                      // null where one has not been loaded
};

struct TraversalStep {
    int bone = 0;
    bool enter = true;  // else: leave
    bool operator==(const TraversalStep&) const = default;
};

// Added to the root and to every bone while posing.
struct SkeletonPoseOffset {
    bool enabled = true;
    Vec3 rotation = {}, translation = {};
};

// Flags of the load options that only posing reads, beside LOAD_DRAW_WHEN_POSED and LOAD_VERTEX_LIGHTING.
constexpr uint32_t LOAD_KEEP_ROOT_ANIMATION = 0x400;   // in Skeleton::root_animation_matrix
constexpr uint32_t LOAD_KEEP_ROOT_PLACEMENT = 0x800;   // in Skeleton::root_placement_matrix
constexpr uint32_t LOAD_KEEP_BONE_POSITIONS = 0x2000;  // in AnimTransform::bone_positions
constexpr uint32_t LOAD_KEEP_BONE_MATRICES = 0x4000;   // in AnimTransform::bone_matrices

struct Skeleton {
    bool draw = true;    // off: posing draws nothing
    bool trace = false;  // preparing writes the tree to the debugger output
    uint32_t flags = 0;  // of the load options
    std::vector<Bone> bones;
    int root_count = 0;
    std::vector<TraversalStep> traversal;  // depth first
    MATRIX root_animation_matrix, root_placement_matrix;
    std::optional<SkeletonPoseOffset> pose_offset;
};

std::unique_ptr<Skeleton> plyp_skeleton_create(int bone_count);

// Null for a file that is missing or has no bones. Fewer than it states will do. An empty folder is the current one.
std::unique_ptr<Skeleton> plyp_skeleton_load(const FileOpenOptions& options, std::string_view folder,
                                             std::string_view name);
std::unique_ptr<Skeleton> plyp_skeleton_load_file(std::string_view folder, std::string_view name);

// Scales the bones, works out the traversal and loads the bones' models. False for bones that hang from themselves.
bool plyp_skeleton_prepare(std::string_view folder, Skeleton& skeleton, const RsdLoadOptions& options,
                           EngineContext& ctx);

void plyp_skeleton_scale_lengths(float factor, Skeleton& skeleton);
void plyp_skeleton_set_visible(bool visible, Skeleton* skeleton);

// On the drawables of all bone models; nothing for null.
void anm_model_for_each_drawable(const std::function<void(Drawable&)>& visit, Skeleton* skeleton);
void anm_model_draw(Skeleton* skeleton, EngineContext& ctx);                        // as last posed
void anm_model_add_colour(float red, float green, float blue, Skeleton* skeleton);  // 1 is full brightness
void anm_model_restore_colours(Skeleton* skeleton);
void anm_model_save_colours(Skeleton* skeleton);
void anm_model_set_colour_effect(const MeshEffect& effect, Skeleton* skeleton);
