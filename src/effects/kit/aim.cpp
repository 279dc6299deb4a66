#include "effects/kit/aim.h"

int Aim::scale_for(int model_length) const { return int(int64_t{length()} * PSX_ONE / std::max(model_length, 1)); }

int Aim::facing() const { return psx_atan2(from.x - to.x, from.z - to.z); }

Xyz Aim::angles() const { return {psx_atan2(to.y - from.y, eff_length((to - from).on_floor())), facing(), 0}; }

Space Aim::space(Xyz own_axis) const {
    Xyz axis;
    const int angle = eff_vector_angle_axis(own_axis, to - from, axis);
    // Straight back, any axis across will do.
    if (axis == Xyz{}) axis = own_axis.y == 0 ? Xyz(0, PSX_ONE, 0) : Xyz(PSX_ONE, 0, 0);
    PsxMatrix turn = eff_matrix_axis_angle(angle, axis);
    return in_frame(psx_trans_matrix(turn, from));
}

Space eff_line_of_fire(Xyz from, Xyz direction) {
    PsxMatrix matrix = eff_matrix_from_direction(direction);
    return in_frame(psx_trans_matrix(matrix, from));
}
