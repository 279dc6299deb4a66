// The ground plan of the strafing fire.
#pragma once

#include <array>
#include <optional>

#include "effects/point.h"

// Where a shot from the guns in that direction, of length 4096, enters the ring in which the party stands and where it
// leaves it; nothing for one that passes it.
std::optional<std::array<Xyz, 2>> eff_enemy125_ray_circle(Xyz direction);
