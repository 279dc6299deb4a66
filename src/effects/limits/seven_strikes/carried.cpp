#include "effects/limits/seven_strikes/carried.h"

#include "effects/kit/actors.h"
#include "effects/space.h"

namespace seven_strikes {
namespace {

// Only these two flags are given back, since a target may begin to die while it is carried.
std::shared_ptr<void> take_marks_from(RowMask rows) {
    std::array<ActorFlags, BATTLE_ROWS> found;
    for (int row : RowsOf{rows}) {
        ActorFlags& flags = btl_actor(row).flags;
        found[row] = flags;
        flags.no_shadow = flags.no_turn_marker = true;
    }
    return {nullptr, [=](void*) {
                for (int row : RowsOf{rows}) {
                    btl_actor(row).flags.no_shadow = found[row].no_shadow;
                    btl_actor(row).flags.no_turn_marker = found[row].no_turn_marker;
                }
            }};
}

}  // namespace

Carried::Carried(int target)
    : home(eff_position(target)),
      home_angles(btl_actor(target).rotation),
      top(eff_part_point(target, ROOT_PART).y),
      bottom(top),
      rows_(eff_with_those_on_their_spots(row_bit(target))),
      marks_(take_marks_from(rows_)) {
    held_.actors(rows_, HOLD_PLACE | HOLD_ANGLES);
    for (int row : RowsOf{rows_}) {
        for (int part = 0; part < eff_part_count(row); part++) {
            top = std::min(top, eff_part_point(row, part).y);
            bottom = std::max(bottom, eff_part_point(row, part).y);
        }
    }
}

void Carried::put(Xyz place, Xyz angles) const {
    for (int row : RowsOf{rows_}) {
        btl_actor(row).position = place;
        btl_actor(row).rotation = angles;
    }
}

void Carried::hang(Xyz point, Xyz place, Xyz angles) const {
    const Xyz own = eff_turned(point - home, -home_angles);
    // An actor is turned about y first, so its x and z are those of the field.
    put(place - eff_turned(eff_turned(own, {0, angles.y, 0}), angles.with_y(0), Order::Zyx), angles);
}

}  // namespace seven_strikes
