// The way of the roulette's pointer.
#pragma once

#include <vector>

#include "state/battle_rows.h"

struct RouletteStep {
    int frame, row;
};

// From candidate to candidate, starting anywhere and slowing down, until it stands on the target. That always counts as
// a candidate.
std::vector<RouletteStep> eff_roulette_steps(RowMask candidates, int target);
