/*
 * Reshapes a dome into a column point by point, by the share given.
 */
#include "effects/limits/shared/blast_shapes.h"

#include <algorithm>
#include <cmath>

#include "effects/kit/morph.h"

void eff_blast_morph(const ModelLook& dome, int share) {
    constexpr float DOME_HEIGHT = 2078, COLUMN_HEIGHT = 15612;
    eff_morph(dome, [=](Xyz own) {
        // Halfway up, the waist is 1 - 1.3 * 0.25 = 0.675, while base and top keep their width.
        const float up = std::clamp(float(-own.y) / DOME_HEIGHT, 0.0f, 1.0f), waist = 1 - 1.3f * up * (1 - up);
        const Xyz in_column = eff_xyz(own.floats() * waist).with_y(-int(COLUMN_HEIGHT * std::pow(up, 2.7f)));
        return eff_mix(own, in_column, share);
    });
}
