/*
 * Keeps a short path of places and draws smoke on each, with the head facing along the last step.
 */
#include "effects/limits/shared/comet.h"

#include "effects/kit/aim.h"

void Comet::move_to(Xyz point) {
    // Seven places use the even smoke frames 0 to 12, so the newest gets the last of the 13.
    constexpr size_t PUFFS = 7;
    if (path.size() == PUFFS) path.erase(path.begin());
    path.push_back(point);
}

void Comet::draw(Fade fade, Rgb smoke_tint) const {
    if (path.size() < 2) return;
    const Aim last_step = {path[path.size() - 2], path.back()};
    eff_draw_model({head, fade}, {.at = last_step.to, .angles = last_step.angles(), .scale = head_scale});
    for (int n = 0; n < std::ssize(path); n++)
        eff_draw_sprite({smoke, 2 * n, smoke_tint}, eff_point_matrix(path[n], smoke_scale, -smoke_scale / 16));
}
