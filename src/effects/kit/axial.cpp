#include "effects/kit/axial.h"

#include <cmath>

#include "arena/camera/view.h"

Space eff_axial_space(Xyz at, Xyz y_axis, int push) {
    const Vec3 y = eff_rotate(btl_camera_matrix, eff_with_length(y_axis)).floats() * (1.0f / PSX_ONE);
    const float seen = std::hypot(y.x, y.y);
    const Vec3 x = seen > 0 ? Vec3{y.y / seen, -y.x / seen, 0} : Vec3{1, 0, 0};
    const Vec3 z = eff_cross(x, y), place = eff_point_to_camera(at, push).floats();
    const MATRIX frame = {{{x.x, x.y, x.z, 0}, {y.x, y.y, y.z, 0}, {z.x, z.y, z.z, 0}, {place.x, place.y, place.z, 1}}};
    return {.base = Space::Base::Camera, .frame = frame};
}
