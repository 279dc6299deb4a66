#include "sound/transition.h"

#include <algorithm>

bool snd_transition_start(Transition& transition, int target, int steps) {
    int distance = target - transition.current;
    if (distance == 0) return false;
    int rate = static_cast<int>(distance / (steps / 60.0));
    if (rate == 0) rate = distance < 0 ? -1 : 1;
    transition.target = target;
    transition.rate = rate;
    return true;
}

bool snd_transition_step(Transition& transition, int elapsed_ms) {
    if (snd_transition_done(transition)) return false;
    if (!transition.on) {
        transition.on = true;
        return false;
    }
    transition.thousandths += int64_t{std::max(elapsed_ms, 0)} * transition.rate;
    int64_t delta = transition.thousandths / 1000;
    if (delta != 0) transition.thousandths = 0;
    auto [lowest, highest] = std::minmax(transition.current, transition.target);
    transition.current = std::clamp<int64_t>(transition.current + delta, lowest, highest);
    transition.on = !snd_transition_done(transition);
    return true;
}
