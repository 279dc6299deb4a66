// A target that a strike carries about, together with those who share its spot. They have no shadows meanwhile, and
// are put back when the last copy of this goes.
#pragma once

#include "effects/kit/held.h"

namespace seven_strikes {

class Carried {
public:
    explicit Carried(int target);

    void put(Xyz place, Xyz angles) const;
    // So turned that what was at `point` when it was taken up comes to lie at `place`.
    void hang(Xyz point, Xyz place, Xyz angles) const;

    Xyz home, home_angles;    // as it was taken up
    int top = 0, bottom = 0;  // the heights of its highest and its lowest part then

private:
    RowMask rows_;
    Held held_;
    std::shared_ptr<void> marks_;
};

}  // namespace seven_strikes
