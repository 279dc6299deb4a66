// How the two sides stand to each other, for the rules, the scripts and the menu alike.
#pragma once

#include "state/battle_formation.h"

// The party stands on both sides of the enemies.
constexpr bool layout_is_surrounding(int layout) {
    return layout >= LAYOUT_SURROUNDING && layout <= LAYOUT_SURROUNDING_MIRRORED && layout != LAYOUT_SURROUNDED;
}

// The three of `btl_masks.groups`.
enum : int { NEAR_FLANK, MIDDLE_GROUP, FAR_FLANK, GROUP_COUNT };
