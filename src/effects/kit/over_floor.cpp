#include "effects/kit/over_floor.h"

#include <algorithm>

Placement eff_over_floor(const Placement& placement, int radius) {
    constexpr float NEAREST = 0.25f;  // of its distance
    const MATRIX view = eff_view_matrix(placement);
    const Xyz middle = eff_xyz(mat_transform_row(view, Vec3{}));
    const int reach = int(int64_t{radius} * placement.scale.y / PSX_ONE);
    const int eye = eff_world_point(in_camera()).y, foot = eff_world_point(in_camera(), middle + Xyz(0, reach, 0)).y;
    if (foot <= 0 || eye >= 0) return placement;

    const float share = std::max(float(eye) / float(eye - foot), NEAREST);
    return {.in = {.base = Space::Base::Camera, .frame = mat_mul_affine(view, mat_scale({share, share, share}))}};
}
