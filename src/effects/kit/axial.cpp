#include "effects/kit/axial.h"

#include "arena/camera/view.h"

Space eff_axial_space(Xyz at, Xyz y_axis, int push) {
    const Xyz y = eff_rotate(btl_camera_matrix, eff_with_length(y_axis));
    PsxMatrix view = eff_matrix({}, eff_point_to_camera(at, push));
    view.m[1] = int16_t(y.x);
    view.m[4] = int16_t(y.y);
    view.m[7] = int16_t(y.z);
    eff_matrix_orthonormalise(view);
    return in_view(view);
}
