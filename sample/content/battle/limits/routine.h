// A limit's animation, as moves placed at the frames of its show:
//
//     routine.raise(12).swing(17, 22).hold(36).rest(44);
//
// It begins in the style's ready stance, and each move starts from where the last one ended. Frames must rise.
#pragma once

#include "sample/battle_figure.h"
#include "sample/content/battle/styles.h"

namespace sample {

struct Routine {
    explicit Routine(const Style& style);

    // What all moves are made of: to be in a stance at a frame. Its travel and spin count from the figure's own.
    Routine& reach(int frame, Stance stance);
    Routine& hold(int until);
    Routine& rest(int frame);  // ready again, as the script's next animation expects

    // These have arrived at `frame`.
    Routine& crouch(int frame, float depth = 90);
    Routine& raise(int frame);                          // the weapon, straight up
    Routine& point(int frame, float degrees_down = 0);  // the weapon, ahead with both hands
    Routine& call(int frame);                           // the free hand, to the sky

    // These are drawn back at `from` and land at `blow`.
    Routine& swing(int from, int blow);                  // the style's own blow
    Routine& slash(int from, int blow, float side = 1);  // level, from the right; with -1 from the left
    Routine& thrust(int from, int blow);
    Routine& kick(int from, int blow);
    Routine& stamp(int from, int blow);
    Routine& toss(int from, int blow);  // with the free hand

    Routine& recoil(int frame, float force = 1);  // a jolt that is over in the next frame
    // Leaves the ground at `from`, is wound up at the top, and lands `ahead` further on.
    Routine& leap(int from, int landing, float height, float ahead = 0);
    Routine& run(int from, int until, float ahead);
    Routine& whirl(int from, int until, int turns);  // with the weapon held out

    // One for each frame, from 0 to the last that was named.
    std::vector<Stance> stances() const;

    Style style;
    Point3 travel = {}, spin = {};  // how far the figure has been carried and turned so far
    std::vector<KeyPosture<Stance>> keys;
};

}  // namespace sample
