// The attacker's weapon, as it was last drawn. It points from its grip along -z.
#pragma once

#include "arena/actor.h"
#include "effects/kit/placement.h"

constexpr Space on_weapon(int row) { return on_bone(row, WEAPON_BONE); }

// In battle space, so far along the blade or barrel.
inline Xyz eff_weapon_point(int row, int along) { return eff_world_point(on_weapon(row), {0, 0, -along}); }
