// Who gives off which particles: by moving over some kind of ground, or because the script says so.
#pragma once

#include "world/entities/pool.h"

void wm_trails_reset();

void wm_entity_trail(const WmEntity& entity);  // once an update for each that is posed
void wm_effect_board(const WmEntity& airship);
void wm_effect_scripted(const WmEntity& entity, int effect);

// Two slots repeat a scripted effect for as long as their entity exists. A period of 0 stops one.
void wm_emitter_set(int slot, int model, int effect, int period);
void wm_emitters_step();
