// A volume, pan or pitch that glides to its target by the time that really passes.
#pragma once

#include <cstdint>

struct Transition {
    int current = 0;
    int target = current;
    int rate = 0;  // units a second
    bool on = false;
    int64_t thousandths = 0;  // of a unit, on the way to the next whole one
};

// False, and nothing changes, when the value is there already. Steps are at least 1. A glide under way turns to the new
// target without a rest, since some callers name one in every frame.
bool snd_transition_start(Transition& transition, int target, int steps);

// True when the value is to be applied anew. The first call after a start from rest only switches the transition on,
// since the time that it is given began before the start.
bool snd_transition_step(Transition& transition, int elapsed_ms);

inline bool snd_transition_done(const Transition& transition) { return transition.current == transition.target; }
