// How people move, with each kind of weapon.
#pragma once

#include "sample/content/battle/moves.h"
#include "sample/content/battle/styles.h"

namespace sample {

// The poses of any person_figure(), one for each frame.
std::vector<Pose> person_move(const Figure& figure, FightingStyle style, Move move);

}  // namespace sample
