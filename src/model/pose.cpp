/*
 * Turns one animation frame into matrices for a skeleton's bones. The root matrix is made first
 * and placed in the scene, then the skeleton's traversal is walked with a matrix stack, so that a
 * bone is multiplied onto the matrix of the bone it hangs from. The results go to the drawables,
 * to their lights and, if asked for, to the caller's arrays. Module-wide flags steer the root, the
 * placement and the model matrix, so they have to be set before posing or building.
 */
#include "model/pose.h"

#include "graphics/draw.h"
#include "graphics/state.h"

namespace {

// Shared by all posing. Prebuilt frame matrices have the root flags baked in, but placement and
// the model matrix still follow the current value.
uint32_t anm_flags = ANM_FLAGS_DEFAULT;

// Matrices act on row vectors, so the translation is row 3.
Vec3 translation_of(const MATRIX& matrix) { return {matrix[3][0], matrix[3][1], matrix[3][2]}; }

Vec3 negated_by_flags(const Vec3& v, uint32_t x_flag, uint32_t y_flag, uint32_t z_flag) {
    return {anm_flags & x_flag ? -v.x : v.x, anm_flags & y_flag ? -v.y : v.y, anm_flags & z_flag ? -v.z : v.z};
}

// A file may name an axis that isn't one.
float angle_about(Axis axis, const Vec3& angles) {
    return axis == Axis::X ? angles.x : axis == Axis::Y ? angles.y : axis == Axis::Z ? angles.z : 0;
}

// Each new rotation goes in as the left factor, so a row vector meets the last axis of the order
// first. With all angles zero the default MATRIX comes back untouched, and the code relies on that
// being the identity.
MATRIX rotation_in_order(const RotationOrder& order, const Vec3& angles) {
    MATRIX matrix;
    for (Axis axis : order) {
        float angle = angle_about(axis, angles);
        if (angle != 0) mat_mul3(mat_rotation(axis, angle), matrix, matrix);
    }
    return matrix;
}

// An absent or disabled offset becomes a default one, so callers can add it without testing.
SkeletonPoseOffset pose_offset_of(const Skeleton& skeleton) {
    return skeleton.pose_offset && skeleton.pose_offset->enabled ? *skeleton.pose_offset : SkeletonPoseOffset{};
}

MATRIX anm_root_matrix(const AnimFrame& frame, const RotationOrder& order, const Skeleton& skeleton) {
    if (!frame.matrices.empty()) return frame.matrices[0];

    const SkeletonPoseOffset offset = pose_offset_of(skeleton);
    MATRIX matrix;
    if (anm_flags & ANM_ROOT_ROTATION) {
        // The rotation offset is added before the signs change and is negated with the angles. The
        // translation offset below is added afterwards, keeps its sign, and counts even without
        // ANM_ROOT_TRANSLATION.
        Vec3 angles = frame.root.rotation + offset.rotation;
        matrix = rotation_in_order(
            order, negated_by_flags(angles, ANM_NEGATE_ANGLE_X, ANM_NEGATE_ANGLE_Y, ANM_NEGATE_ANGLE_Z));
    }
    Vec3 translation;
    if (anm_flags & ANM_ROOT_TRANSLATION)
        translation = negated_by_flags(frame.root.translation, ANM_NEGATE_X, ANM_NEGATE_Y, ANM_NEGATE_Z);
    mat_set_translation(translation + offset.translation, matrix);
    return matrix;
}

// Within its parent.
MATRIX anm_bone_matrix(size_t bone, const AnimFrame& frame, const RotationOrder& order, const Skeleton& skeleton) {
    // Entry 0 is the root's, so bone n is at n + 1.
    if (bone + 1 < frame.matrices.size()) return frame.matrices[bone + 1];

    const SkeletonPoseOffset offset = pose_offset_of(skeleton);
    Vec3 angles = bone < frame.bone_rotations.size() ? frame.bone_rotations[bone] : Vec3{};
    MATRIX matrix = rotation_in_order(order, angles + offset.rotation);
    // A bone starts at the end of its parent, along the parent's z: a parent of length 30 gives
    // (0, 0, 30) plus the offset. A parent index outside the list marks a bone without a parent,
    // which gets no translation, not even the offset.
    if (size_t parent = skeleton.bones[bone].parent; parent < skeleton.bones.size())
        mat_set_translation(Vec3{0, 0, skeleton.bones[parent].length} + offset.translation, matrix);
    return matrix;
}

// The scale works on the model's own axes, before the rotation, while the translation is scaled
// component by component. Row 3 is read after mat_mul3, which must therefore leave it alone.
void scale_root(const Vec3& scale, MATRIX& root) {
    if (scale == Vec3{1, 1, 1}) return;
    mat_mul3(mat_scale(scale), root, root);
    mat_set_translation({root[3][0] * scale.x, root[3][1] * scale.y, root[3][2] * scale.z}, root);
}

// The steps don't commute. The position is added last, so neither scale nor rotation touches it,
// except for the Y turn that ANM_TURN_POSITION asks for. The ANM_NEGATE flags have no say here.
void place_root(const AnimTransform& placement, MATRIX& root) {
    scale_root({placement.scale, placement.scale, placement.scale}, root);
    scale_root(placement.axis_scale, root);
    if (anm_flags & ANM_PLACEMENT_MATRIX) mat_post_multiply(placement.matrix, root);
    for (Axis axis : {Axis::Y, Axis::X, Axis::Z}) {
        float angle = angle_about(axis, placement.rotation);
        if (angle != 0) mat_rotate_axis_self(axis, angle, root);
    }
    Vec3 position = placement.position;
    if (anm_flags & ANM_TURN_POSITION) position = mat_rotate_row(mat_rotation_y(placement.rotation.y), position);
    mat_set_translation(translation_of(root) + position, root);
}

// The placement is const, but its span still refers to the caller's writable array. Entries beyond
// that array are dropped silently.
void report_position(size_t entry, const MATRIX& matrix, const AnimTransform* placement, const Skeleton& skeleton) {
    if (skeleton.flags & LOAD_KEEP_BONE_POSITIONS && placement && entry < placement->bone_positions.size())
        placement->bone_positions[entry] = translation_of(matrix);
}

MATRIX bone_to_world(size_t bone, const MATRIX& in_model, const AnimTransform* placement, const Skeleton& skeleton,
                     const EngineContext& ctx) {
    if (!(anm_flags & ANM_MODEL_MATRIX)) return in_model;
    MATRIX world = mat_mul_affine(in_model, ctx.gfx->model_matrix);
    if (skeleton.flags & LOAD_KEEP_BONE_MATRICES && placement && bone + 1 < placement->bone_matrices.size())
        placement->bone_matrices[bone + 1] = world;
    report_position(bone + 1, in_model, placement, skeleton);
    return world;
}

// The world matrix must be stored first, because the fog reads it back from the drawable's set.
// The lights take the matrix without the model matrix. Drawing comes last, when both are ready.
void pose_drawable(Drawable& drawable, const MATRIX& in_model, const MATRIX& world, const Skeleton& skeleton,
                   EngineContext& ctx) {
    if (drawable.matrices) gfx_set_transform(MatrixType::World, world, drawable.matrices, ctx);
    if (LightSet* lights = drawable.light_set; lights && skeleton.flags & LOAD_VERTEX_LIGHTING) {
        lights->fog.matrix = mat_set_get(MatrixType::World, drawable.matrices);
        light_set_prepare_transposed(in_model, *lights);
        gfx_light_drawable(&drawable, lights);
    }
    if (skeleton.flags & LOAD_DRAW_WHEN_POSED && skeleton.draw) gfx_draw(&drawable, ctx);
}

// The stack grows and keeps its size for later calls. Growing may move its elements, so `matrix`
// must not refer to one of them.
void put_on_stack(size_t depth, const MATRIX& matrix, std::vector<MATRIX>& stack) {
    if (depth >= stack.size()) stack.resize(depth + 1);
    stack[depth] = matrix;
}

}  // namespace

void anm_set_rotation_flags(uint32_t flags) { anm_flags = flags; }
uint32_t anm_get_rotation_flags() { return anm_flags; }

bool anm_draw_pose(int frame_number, const Animation* animation, const AnimTransform* placement, Skeleton* skeleton,
                   EngineContext& ctx) {
    if (!animation || !skeleton || frame_number < 0 || frame_number >= animation->frame_count()) return false;
    const AnimFrame& frame = animation->frames[frame_number];

    MATRIX root = anm_root_matrix(frame, animation->rotation_order, *skeleton);
    // Kept before place_root changes the root in place; the placed one is kept after it.
    if (skeleton->flags & LOAD_KEEP_ROOT_ANIMATION) skeleton->root_animation_matrix = root;
    if (placement) place_root(*placement, root);
    if (skeleton->flags & LOAD_KEEP_ROOT_PLACEMENT) skeleton->root_placement_matrix = root;
    report_position(0, root, placement, *skeleton);

    std::vector<MATRIX>& stack = ctx.gfx->matrix_stack.slots;
    size_t depth = 0;
    put_on_stack(depth, root, stack);
    // Entering a bone pushes its matrix, leaving pops it. For enter 0, enter 1, leave, enter 2 the
    // depth runs 1, 2, 1, 2, so bone 2 is multiplied by bone 0's matrix in stack[1]. Leaves must
    // never outnumber the enters before them, as the depth is unsigned.
    for (auto [bone, enter] : skeleton->traversal) {
        if (!enter) {
            depth--;
            continue;
        }
        MATRIX in_model =
            mat_mul_affine(anm_bone_matrix(bone, frame, animation->rotation_order, *skeleton), stack[depth]);
        put_on_stack(++depth, in_model, stack);
        MATRIX world = bone_to_world(bone, in_model, placement, *skeleton, ctx);
        for (auto& model : skeleton->bones[bone].models)
            if (model && model->drawable) pose_drawable(*model->drawable, in_model, world, *skeleton, ctx);
    }
    return true;
}

void anm_build_frame_matrices(Animation& animation, Skeleton& skeleton) {
    for (AnimFrame& frame : animation.frames) {
        // One frame that has matrices stands for a finished animation and ends the whole run.
        if (!frame.matrices.empty()) return;
        std::vector<MATRIX> matrices = {anm_root_matrix(frame, animation.rotation_order, skeleton)};
        // Overwritten for each frame, so the last frame's root remains.
        if (skeleton.flags & LOAD_KEEP_ROOT_ANIMATION) skeleton.root_animation_matrix = matrices[0];
        for (size_t bone = 0; bone < skeleton.bones.size(); bone++)
            matrices.push_back(anm_bone_matrix(bone, frame, animation.rotation_order, skeleton));
        frame.matrices = std::move(matrices);
    }
}
