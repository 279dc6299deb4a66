// A limit that is played as two actions. The first leaves a Lasting show behind, and the second takes that over.
//
// Beside what Lasting asks for, the show has `bool first_half_done`, and `bool take_over(RowMask survivors)`, which
// answers false when it is too late for the show to post the second hits.
#pragma once

#include "effects/events.h"
#include "effects/kit/lasting.h"
#include "effects/kit/timeline.h"

// When nobody is left to hit, the battle aims the second half at the attacker.
inline RowMask eff_survivors(const Cast& cast) { return row_in(cast.targets, cast.attacker) ? 0 : cast.targets; }

// Holds the action open until `linger` frames after the show is gone, or `done` says so of it.
template <class Show>
void eff_wait_for_show(int linger, bool Show::*done = nullptr) {
    eff_timeline(ENDLESS, [=](Frame) mutable {
        const Show* show = Lasting<Show>::find();
        return (show && !(done && show->*done)) || linger-- > 0;
    });
}

// The show is made in frame 0, and so has its own frame 0 a frame later.
template <class Show>
void eff_first_half(const Cast& cast, int linger = 0) {
    eff_after(0, [=] {
        Lasting<Show>::start(Show(cast));
        eff_wait_for_show(linger, &Show::first_half_done);
    });
}

// Without a show to take over it only posts its hits.
template <class Show>
void eff_second_half(const Cast& cast, int linger = 0) {
    const RowMask survivors = eff_survivors(cast);
    Show* show = Lasting<Show>::claim();
    if (show && show->take_over(survivors))
        eff_wait_for_show<Show>(linger);
    else
        eff_after(0, [=] { eff_hit_all(survivors); });
}
