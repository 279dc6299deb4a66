// The small effects that the battle's scripts and its result player start themselves.
#pragma once

#include "effects/program.h"

// Dust, despite the first one's name: four puffs at the actor's feet in turn, one at a point, and one a while later
// beside the actor.
void eff_weapon_flash_start(int row);
void eff_splash_spawn(Xyz point, int width, int height);  // 4096 is the picture's own size
void eff_actor_splash_delayed(int row, Xyz offset, int delay, int width, int height);

// One hit every `interval` frames: on each row of the mask, lowest first, or on each entry of the target list.
void eff_hits_over_time_start(RowMask targets, int first_frame, int interval);
void eff_hit_list_over_time_start(int first_frame, int interval);

// The actor's script counts as running meanwhile.
void eff_actor_resize_start(int row, int scale, int frames);

// A thrown thing that has no show but the mark of its blow.
void eff_item20_start(const Cast& cast);
