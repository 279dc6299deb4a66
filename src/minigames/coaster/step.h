// A ride from step to step. It needs no window and no clock, only psx_set_column_vector_mode(false).
#pragma once

#include "minigames/coaster/state.h"

constexpr int COASTER_STEPS_PER_SECOND = 60;

// `data` must outlive the ride.
CoasterState coaster_reset(const CoasterData& data, const CoasterView& view);

void coaster_step(CoasterState& state, uint32_t buttons_held, uint32_t now_ms);
bool coaster_is_over(const CoasterState& state);
