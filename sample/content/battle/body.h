// The one figure that all people of the battlefield are made from.
#pragma once

#include "sample/content/people/people.h"

namespace sample {

enum Dress {
    LONG_HAIR = 1 << 0,
    BUN = 1 << 1,
    CURLS = 1 << 2,
    FEATHERED_CAP = 1 << 3,
    HOOD = 1 << 4,
    CIRCLET = 1 << 5,
    GLASSES = 1 << 6,
    HORNS = 1 << 7,
    ROBE = 1 << 8,
    CLOAK = 1 << 9,
    QUIVER = 1 << 10,
};

struct Appearance {
    Look look;
    int dress = 0;
    float girth = 1;
};

constexpr float ANKLE_HEIGHT = 55;
constexpr const char* GRIP = "r_grip";  // a limb without length in the weapon's hand

// 1,000 high, unlit, with the open eye as texture 0. The bones are the same for all, and so are the numbers of those
// that effects ask for: 1 the hips, 12 and 17 the hands, 16 and 23 the feet, 28 and 32 the spare ones in the hands.
Figure person_figure(const Appearance& appearance);

}  // namespace sample
