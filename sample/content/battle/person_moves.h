// How people move, with each kind of weapon.
#pragma once

#include "sample/content/battle/body.h"
#include "sample/content/battle/moves.h"

namespace sample {

enum class FightingStyle { Swing, Staff, Thrust, Blade, Bow, Sling, Bell };

constexpr bool strikes_from_afar(FightingStyle style) { return style >= FightingStyle::Bow; }

// The poses of any person_figure(), one for each frame.
std::vector<Pose> person_move(const Figure& figure, FightingStyle style, Move move);

// The first animation of every limit: a blow and a whirling leap. It follows MOVE_WIND_UP.
std::vector<Pose> person_flourish(const Figure& figure, FightingStyle style);

}  // namespace sample
