// The small map's blizzard: now and then it turns the view, and the player plants poles so as not to lose the way.
#pragma once

#include "world/entities/pool.h"

constexpr int POLE_COUNT = MODEL_LAST_POLE - MODEL_FIRST_POLE + 1;

void wm_drift_reset(int next_pole);
int wm_drift_counter_get();  // the pole that is planted next

// Answers how far the view turns.
int wm_drift_step(bool walking, bool plant, WmEntity& player);
