/*
 * Moves a leader, and those on the same spot, through a delay, a climb, an upside-down fall and a
 * landing. run() keeps one shared place and set of angles, which rise() and fall() change, and
 * writes them to the actors in every frame. From the fall on it writes to coming_down_ alone, so
 * the others keep the last place that the climb gave them.
 */
#include "effects/limits/whirlwind/lift.h"

#include "arena/action.h"
#include "effects/kit/kit.h"
#include "effects/limits/whirlwind/funnel.h"

namespace whirlwind {

Lift::Lift(int leader)
    : leader_(leader),
      rows_(eff_with_those_on_their_spots(row_bit(leader))),
      coming_down_(rows_ & ~btl_ko_mask),
      head_height_(eff_top_point(leader).y),
      at_(eff_position(leader)),
      angles_(btl_actor(leader).rotation),
      speed_(-rand_from(40, 30)),
      spin_change_(rand_from(28, 34) * (speed_ % 2 ? -1 : 1)) {
    held_.actors(coming_down_, HOLD_PLACE | HOLD_ANGLES | HOLD_FLAGS);
}

bool Lift::run(int frame) {
    constexpr int FALL = 35, LANDING = 45, CEILING = -10000;
    frame -= delay_;
    if (frame < 0) return true;
    if (frame < FALL && at_.y > CEILING) rise();
    if (frame == FALL) top_ = at_.y;
    // Ten equal steps bring the height from top_ to about 0: with top_ at -10000, frame 35 gives
    // -9000 and frame 44 gives 0.
    if (frame >= FALL) fall(top_ - top_ / 10 * (frame - FALL + 1));
    for (int row : RowsOf{frame < FALL ? rows_ : coming_down_}) {
        BattleActor& actor = btl_actor(row);
        actor.position = at_;
        actor.rotation = angles_;
        actor.flags.no_shadow = actor.flags.no_turn_marker = true;
    }
    // Must come after the loop, which would otherwise overwrite the places that give_back() has
    // just restored.
    if (frame == LANDING && coming_down_) land();
    return frame < LANDING;
}

void Lift::turn(int spin_change_growth) {
    angles_.y += spin_;
    spin_ += spin_change_;
    spin_change_ += spin_change_growth;
}

void Lift::rise() {
    at_.y += speed_;
    speed_ += speed_ / 6;
    turn(spin_change_ >> 4);
}

void Lift::fall(int height) {
    at_.y = height + head_height_;
    angles_.z = HALF_TURN;
    turn(-(spin_change_ >> 3));
}

void Lift::land() const {
    held_.give_back();
    raise_landing_dust(leader_, at_);
    eff_sound_play(166, at_.on_floor());
}

}  // namespace whirlwind
