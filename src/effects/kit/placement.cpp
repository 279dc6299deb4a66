#include "effects/kit/placement.h"

#include "arena/actor.h"
#include "arena/camera/view.h"

namespace {

constexpr float FLOOR_CLEARANCE = 12;  // or the ground would show through in places
constexpr MATRIX LAID_FLAT = {{{1, 0, 0, 0}, {0, 0, 1, 0}, {0, -1, 0, 0}, {0, 0, 0, 1}}};

MATRIX base_to_camera(const Space& space) {
    if (space.base == Space::Base::Camera) return {};
    const bool on_a_bone = space.base == Space::Base::Bone;
    return psx_matrix_to_float_transposed(on_a_bone ? btl_actor_bone_matrix(space.row, space.bone) : btl_camera_matrix);
}

MATRIX to_camera(const Space& space) {
    return space.frame ? mat_mul_affine(*space.frame, base_to_camera(space)) : base_to_camera(space);
}

// Without the position.
MATRIX own_matrix(const Placement& placement) {
    MATRIX own = eff_rotation(placement.angles, placement.order);
    const int scales[] = {placement.scale.x, placement.scale.y, placement.scale.z};
    for (int axis = 0; axis < 3; axis++) {
        const float factor = float(placement.mirror >> axis & 1 ? -scales[axis] : scales[axis]) / PSX_ONE;
        for (int column = 0; column < 3; column++) own[axis][column] *= factor;
    }
    if (placement.facing == Facing::Floor) mat_mul3(own, LAID_FLAT, own);
    return own;
}

}  // namespace

Space in_frame(const PsxMatrix& to_battle_space) { return {.frame = psx_matrix_to_float_transposed(to_battle_space)}; }

Space in_view(const PsxMatrix& to_camera_space) {
    return {.base = Space::Base::Camera, .frame = psx_matrix_to_float_transposed(to_camera_space)};
}

MATRIX eff_view_matrix(const Placement& placement) {
    const MATRIX outer = to_camera(placement.in);
    MATRIX view = own_matrix(placement);
    if (placement.facing != Facing::Eye) mat_mul3(view, outer, view);
    const Vec3 lift = {0, placement.facing == Facing::Floor ? -FLOOR_CLEARANCE : 0, 0};
    const Vec3 place = mat_transform_row(outer, placement.at.floats() + lift);
    mat_set_translation(eff_pushed(place, placement.push) + placement.nudge.floats(), view);
    return view;
}

// What depends on the camera holds for this frame only.
Space inside(const Placement& placement) {
    if (placement.facing == Facing::Eye || placement.push != 0 || placement.nudge != Xyz{})
        return {.base = Space::Base::Camera, .frame = eff_view_matrix(placement)};
    MATRIX own = own_matrix(placement);
    mat_set_translation(placement.at.floats(), own);
    Space space = placement.in;
    space.frame = space.frame ? mat_mul_affine(own, *space.frame) : own;
    return space;
}

Xyz eff_world_point(const Space& space, Xyz point) {
    if (space.base == Space::Base::World)
        return eff_xyz(mat_transform_row(space.frame.value_or(MATRIX{}), point.floats()));
    return eff_untransform(btl_camera_matrix, eff_xyz(mat_transform_row(to_camera(space), point.floats())));
}
