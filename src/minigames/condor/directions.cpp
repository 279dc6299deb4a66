/*
 * Turns the way between two places into a step, a step into a heading and a heading back into a
 * step, and carries a step over into whole units and a fraction.
 */
#include "minigames/condor/directions.h"

#include <algorithm>
#include <cstdlib>

#include "model/fixed.h"

CondorPoint condor_step_toward(CondorPoint from, CondorPoint to) {
    const int across = std::abs(to.x - from.x), down = std::abs(to.y - from.y);
    auto share = [](int smaller, int larger) {
        // The zero case also avoids 0 / 0 when both places are the same. For 30 across and 100
        // down the smaller part is 30 * 256 / 100 = 76.
        return smaller ? std::max(smaller * CONDOR_WHOLE_STEP / larger, 1) : 1;
    };
    const CondorPoint size = across < down ? CondorPoint{share(across, down), CONDOR_WHOLE_STEP}
                                           : CondorPoint{CONDOR_WHOLE_STEP, share(down, across)};
    return {to.x < from.x ? -size.x : size.x, to.y < from.y ? -size.y : size.y};
}

int condor_step_heading(CondorPoint step) {
    const int x = std::abs(step.x), y = std::abs(step.y);
    if (step.x >= 0 && step.y >= 0) return condor_wrap_heading(x == CONDOR_WHOLE_STEP ? 3072 + 2 * y : 4096 - 2 * x);
    if (step.y >= 0) return y == CONDOR_WHOLE_STEP ? 2 * x : 1024 - 2 * y;
    if (step.x >= 0) return y == CONDOR_WHOLE_STEP ? 2048 + 2 * x : 3072 - 2 * y;
    return x == CONDOR_WHOLE_STEP ? 1024 + 2 * y : 2048 - 2 * x;
}

CondorPoint condor_heading_step(int heading) {
    constexpr int WHOLE = CONDOR_WHOLE_STEP;
    // Heading 3944 lies in octant 7 with gone = 180 and left = 75, so its step is {75, 256}.
    const int gone = (heading & 0x1FF) >> 1, left = WHOLE - 1 - gone;
    const CondorPoint octants[] = {{-gone, WHOLE}, {-WHOLE, left}, {-WHOLE, -gone}, {-left, -WHOLE},
                                   {gone, -WHOLE}, {WHOLE, -left}, {WHOLE, gone},   {left, WHOLE}};
    return octants[condor_wrap_heading(heading) >> 9];
}

CondorPoint condor_heading_vector(int heading, int length) {
    return {-length * psx_sin(heading) >> 12, length * psx_cos(heading) >> 12};
}

void condor_add_step(int step, int& whole, int& fraction) {
    const int sum = fraction + step;
    // The shift rounds down, which keeps the fraction within 0 to 255 for negative steps too: 10 -
    // 76 = -66 gives whole -1 and fraction 190.
    whole += sum >> 8;
    fraction = sum & 0xFF;
}
