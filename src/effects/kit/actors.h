// What programs ask about an actor. All points are in battle space.
#pragma once

#include "arena/actor.h"
#include "effects/point.h"

Xyz eff_position(int row);  // of its feet
int eff_facing(int row);
Xyz eff_special_point(int row, int special);  // SPECIAL_*
Xyz eff_hit_point(int row);                   // its anchor part, at which everything aims
Xyz eff_top_point(int row);
Xyz eff_part_point(int row, int part);
int eff_part_count(int row);  // at least 1

int eff_size(int row);                             // its radius at scale 4096
int eff_capped_size(int row, int more, int most);  // that + `more`, but at most `most`
int eff_actor_scaled_size(int row);                // 16 times its radius as it is drawn

// The step of that length in the direction in which it looks, and the point so far in front of its hit point.
Xyz eff_ahead(int row, int distance);
Xyz eff_in_front(int row, int distance);
