// The motion of a skeleton frame by frame, and the .A files that hold it. Angles are degrees.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/file.h"
#include "graphics/matrix.h"

// From the outermost rotation to the innermost: a point is turned about the last axis first.
using RotationOrder = std::array<Axis, 3>;

struct AnimRoot {
    Vec3 rotation = {}, translation = {};
};

struct AnimFrame {
    AnimRoot root;
    std::vector<Vec3> bone_rotations;
    std::vector<MATRIX> matrices;  // from anm_build_frame_matrices: the root's, then each bone's within its parent
};

struct Animation {
    int bone_count = 0;
    RotationOrder rotation_order = {};
    std::vector<AnimFrame> frames;

    int frame_count() const { return int(frames.size()); }
};

std::unique_ptr<Animation> anm_create(int frame_count, int bone_count, const RotationOrder& order);

// Null, without a message, for a file that is missing, cut short, of another version or without frames.
std::unique_ptr<Animation> anm_load(const FileOpenOptions& options, std::string_view path);
std::unique_ptr<Animation> anm_load_file(std::string_view path);
bool anm_save(const Animation& animation, std::string_view path);  // outside build mode: true, and nothing is written

size_t anm_data_size(const Animation& animation);  // of its frames in a file
void anm_scale_translation(float factor, Animation& animation);

// Each copies the chosen part of `values` into a frame, and ignores a frame or bone that the animation lacks.
enum class RootChannel { TranslationX, TranslationY, TranslationZ, RotationX, RotationY, RotationZ, All };
enum class Component { X, Y, Z, All };
void anm_set_root_channel(RootChannel channel, int frame, const AnimRoot& values, Animation& animation);
void anm_set_bone_rotation(Component component, int frame, int bone, const Vec3& values, Animation& animation);
