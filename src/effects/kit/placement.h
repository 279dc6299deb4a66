// Where and how something is drawn. The defaults put it upright at the origin of battle space.
//
//     {.at = point, .angles = {0, turn, 0}, .scale = 2048}                      in the world
//     {.at = point.on_floor(), .scale = size, .facing = Facing::Floor}          flat on the floor
//     eff_point_matrix(point, size, -300)                                       facing the eye, a little nearer
//     {.at = {0, 0, -800}, .in = on_bone(row, WEAPON_BONE)}                     on a bone
//     {.at = {0, 0, 4096}, .in = in_camera()}                                   in camera space
//     {.at = point, .in = in_frame(matrix)}                                     in a show's own frame
#pragma once

#include "effects/space.h"

// The space in which a position and angles are given.
struct Space {
    enum class Base { World, Camera, Bone };
    Base base = Base::World;
    int row = 0, bone = 0;
    std::optional<MATRIX> frame = {};  // within the base
};

constexpr Space in_camera() { return {Space::Base::Camera}; }
constexpr Space on_bone(int row, int bone) { return {Space::Base::Bone, row, bone}; }  // it follows the bone
Space in_frame(const PsxMatrix& to_battle_space);
Space in_view(const PsxMatrix& to_camera_space);

enum class Facing {
    Free,   // turned within its space
    Floor,  // ... and then a quarter about x, which lays the x-y plane flat
    Eye,    // turned against the screen; of its space it takes only the position
};

constexpr int MIRROR_X = 1, MIRROR_Y = 2, MIRROR_Z = 4;

struct Placement {
    Xyz at = {};
    Xyz angles = {};
    Scale scale = {};
    Order order = Order::Yxz;
    Facing facing = Facing::Free;
    int push = 0;    // along the line of sight: below 0 towards the eye
    Xyz nudge = {};  // then by this, in camera space
    int mirror = 0;  // MIRROR_*, of its own axes
    Space in = {};
};

inline Placement eff_point_matrix(Xyz point, Scale scale = {}, int push = 0, Xyz angles = {}) {
    return {.at = point, .angles = angles, .scale = scale, .facing = Facing::Eye, .push = push};
}

// The space of something that is placed, for its parts.
Space inside(const Placement& placement);

MATRIX eff_view_matrix(const Placement& placement);       // to camera space, in the graphics' row form
Xyz eff_world_point(const Space& space, Xyz point = {});  // to battle space
