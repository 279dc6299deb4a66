// Shakes the camera, to one side in odd frames and to the other in even ones, and leaves it as it was.
//
//     eff_shake({.runs = 30, .amplitude = {{20, 120}, {30, 0}}});
#pragma once

#include <functional>

#include "arena/tasks.h"
#include "effects/kit/ramp.h"
#include "effects/point.h"

enum class Shaken { ViewAcross, ViewDown, Focus, Eye, EyeAndFocus };

struct Shake {
    int runs = 1;
    Ramp amplitude = 0;
    Shaken what = Shaken::ViewAcross;
    bool one_sided = false;  // in even frames it rests
    Xyz along = {0, 1, 0};   // the axis of battle space on which the points move
};
TaskHandle<> eff_shake(const Shake& shake);

// For whatever sets the camera's points: a shake comes on top of them, whichever of the two tasks runs first.
void eff_under_shake(const std::function<void()>& set_points);
