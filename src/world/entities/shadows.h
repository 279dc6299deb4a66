// Pictures that lie on the ground.
#pragma once

#include "world/entities/pool.h"
#include "world/view/sprites.h"

// If this entity has one here. `ground` is the way from the focus to the ground below it.
void wm_shadow_draw(const WmEntity& entity, const WmVector& ground);

// The picture's top edge lies against the direction.
void wm_ground_quad(const WmVector& from_focus, int half_width, int half_depth, int direction, const WmSprite& sprite);
