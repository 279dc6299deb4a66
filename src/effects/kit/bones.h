// Where a bone was when it was last drawn, for what stays behind when the bone and the camera move on.
#pragma once

#include "arena/actor.h"
#include "effects/space.h"

// To battle space.
inline PsxMatrix eff_bone_in_world(int row, int bone) {
    return eff_matrix_relative(psx_matrix_from_float_transposed(btl_actor(row).pose.parent),
                               btl_actor_bone_matrix(row, bone));
}
