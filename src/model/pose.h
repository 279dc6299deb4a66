// Posing: one frame of an animation gives each bone model of a skeleton its world matrix. As far as the skeleton's
// flags say so, the models are lit and drawn on the way.
#pragma once

#include <span>

#include "model/animation.h"
#include "model/skeleton.h"

// How all posing goes; each module sets its own choice when it starts.
constexpr uint32_t ANM_ROOT_ROTATION = 0x1;
constexpr uint32_t ANM_NEGATE_ANGLE_X = 0x2, ANM_NEGATE_ANGLE_Y = 0x4, ANM_NEGATE_ANGLE_Z = 0x8;
constexpr uint32_t ANM_ROOT_TRANSLATION = 0x10;
constexpr uint32_t ANM_NEGATE_X = 0x20, ANM_NEGATE_Y = 0x40, ANM_NEGATE_Z = 0x80;
constexpr uint32_t ANM_TURN_POSITION = 0x400;      // the placement's position turns with its Y angle
constexpr uint32_t ANM_PLACEMENT_MATRIX = 0x4000;  // AnimTransform::matrix counts
constexpr uint32_t ANM_MODEL_MATRIX = 0x8000;      // bones are multiplied by the context's model matrix

constexpr uint32_t ANM_FLAGS_DEFAULT = ANM_ROOT_ROTATION | ANM_NEGATE_ANGLE_X | ANM_NEGATE_ANGLE_Z |
                                       ANM_ROOT_TRANSLATION | ANM_NEGATE_X | ANM_NEGATE_Y | ANM_MODEL_MATRIX;
// The field's and the world map's, and the battle's.
constexpr uint32_t ANM_FLAGS_FIELD = ANM_ROOT_ROTATION | ANM_ROOT_TRANSLATION | ANM_NEGATE_Y | ANM_PLACEMENT_MATRIX;
constexpr uint32_t ANM_FLAGS_BATTLE = ANM_ROOT_ROTATION | ANM_ROOT_TRANSLATION | ANM_NEGATE_Y | ANM_MODEL_MATRIX;

void anm_set_rotation_flags(uint32_t flags);
uint32_t anm_get_rotation_flags();

constexpr uint32_t TRANSFORM_SCALED = 0x40;  // AnimTransform::flags

// Where an animated model stands. It is scaled, multiplied by `matrix`, turned about Y, X and Z, and then moved.
struct AnimTransform {
    uint32_t flags = 0;
    Vec3 position = {};
    Vec3 rotation = {};
    Vec3 axis_scale = {1, 1, 1};
    float scale = 1;
    MATRIX matrix = {};

    // The caller's arrays, which posing fills as far as they reach: entry 0 is the root's, entry n + 1 bone n's.
    // Bones are written only under ANM_MODEL_MATRIX, and the root has no matrix. The matrices include the model
    // matrix, the positions don't.
    std::span<Vec3> bone_positions = {};
    std::span<MATRIX> bone_matrices = {};
};

// False, and nothing happens, without an animation or a skeleton, or for a frame that the animation lacks.
// The placement may be null. Bones that the animation lacks are not turned.
bool anm_draw_pose(int frame, const Animation* animation, const AnimTransform* placement, Skeleton* skeleton,
                   EngineContext& ctx);

// Works out the matrices of all frames, once. From then on posing takes those, whatever happens to angles and flags.
void anm_build_frame_matrices(Animation& animation, Skeleton& skeleton);
