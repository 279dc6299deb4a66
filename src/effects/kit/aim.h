// From one point of battle space to another: for beams and shots.
//
//     const Aim aim = {eff_special_point(attacker, SPECIAL_MOUTH), eff_hit_point(target)};
//     eff_draw_model({beam}, {.scale = {4096, aim.scale_for(2667), 4096}, .in = aim.space({0, -1, 0})});
#pragma once

#include "effects/kit/placement.h"

struct Aim {
    Xyz from, to;

    int length() const { return eff_length(to - from); }
    int scale_for(int model_length) const;  // at which a model of that length just reaches
    Xyz step(int frames) const { return (to - from) / frames; }
    Xyz velocity(int speed) const { return eff_with_length(to - from, speed); }
    Xyz at(int frame, int frames) const { return from + (to - from).scaled(frame, frames); }
    // Of a throw that arrives after so many steps of eff_fly.
    Xyz thrown(int frames, int gravity) const { return step(frames) - Xyz(0, gravity * (frames - 1) / 2, 0); }

    int facing() const;  // of an actor that looks that way
    Xyz angles() const;  // that turn -z that way, without a roll
    // At `from`, and turned the shortest way so that `own_axis` points at `to`.
    Space space(Xyz own_axis = {0, 0, -1}) const;
};

// A space at `from`, whose z axis lies along the direction and whose x axis is level.
Space eff_line_of_fire(Xyz from, Xyz direction);
inline Space eff_line_of_fire(const Aim& aim) { return eff_line_of_fire(aim.from, aim.to - aim.from); }
