// The whirlwind carries a target up, with those on its spot, and lets them fall head first. They are put back when this
// goes, but for the defeated: those stay up.
#pragma once

#include "effects/kit/chance.h"
#include "effects/kit/held.h"

namespace whirlwind {

class Lift {
public:
    explicit Lift(int leader);
    RowMask rows() const { return rows_; }
    bool run(int frame);

private:
    void turn(int spin_change_growth);
    void rise();
    void fall(int height);
    void land() const;

    Held held_;
    int leader_;
    RowMask rows_, coming_down_;
    int head_height_;
    Xyz at_, angles_;
    int speed_, spin_change_, spin_ = 0, top_ = 0;
    int delay_ = rand_from(1, 7);
};

}  // namespace whirlwind
