/*
 * Draws one line a frame along local +z, both ends closing evenly on the centre, to a tenth of
 * their distance in frame 9.
 */
#include "effects/limits/shared/rushing_lines.h"

#include "effects/kit/pen.h"

bool RushingLine::run(int frame) const {
    constexpr int LIFE = 10, HEAD_REACH = 2000;
    const auto point = [&](int distance) { return Xyz(0, 0, distance * (LIFE - frame) / LIFE); };
    Pen({.at = centre, .angles = angles}).line({point(reach), 0}, {point(HEAD_REACH), colour});
    return frame + 1 < LIFE;
}
