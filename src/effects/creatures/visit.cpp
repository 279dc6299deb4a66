#include "effects/creatures/visit.h"

#include "effects/creature.h"

Xyz visit_point(RowMask targets) {
    if (eff_mask_count(targets) != 1) return Xyz(eff_targets_centre(targets)).with_y(-1568);
    const int row = *RowsOf{targets};
    return eff_hit_point(row).with_y(eff_top_point(row).y - 448);
}

void visit_start(const Visit& visit, const Cast& cast) {
    constexpr int STEP = 42, SUNK = 15 * STEP;
    const Xyz top = visit_point(cast.targets) - Xyz(0, 672, 0);
    const Ramp depth = {{1, 0},
                        {16, SUNK},
                        {visit.rises - 1, SUNK},
                        {visit.is_risen, SUNK - STEP * (visit.is_risen + 1 - visit.rises)}};
    eff_timeline(visit.frames, [=](Frame frame) {
        if (frame.at(1)) eff_creature_show(top, (eff_facing(cast.attacker) + HALF_TURN) % PSX_TURN);
        if (frame > 1) btl_actor(SPECIAL_ROW).position = top + Xyz(0, depth(frame), 0);
        if (frame.at(visit.leaves)) eff_creature_hide();
        if (frame.at(visit.hit)) eff_hit_all(cast.targets);
    });
}

Hop visit_hop(Xyz from, int angle) {
    return {from, eff_on_ring(angle, rand_from(2688, 448) / 16, -rand_from(250, 60)), -from.y / 24};
}
