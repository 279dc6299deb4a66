// The car on its rails, and places along paths.
#pragma once

#include "minigames/coaster/state.h"

constexpr int COASTER_EYE_HEIGHT = -100;

struct CoasterRailFrame {
    PsxVector point;
    PsxSVector angles;
};

// Between the rails and `height` below them. Both answer nothing beyond the last point.
std::optional<CoasterRailFrame> coaster_rail_frame(CoasterState& state, uint32_t position, int height);
std::optional<PsxVector> coaster_path_point(const CoasterPath& path, uint32_t position);

// Moves the car, lets the slope change its speed, and sets the camera.
void coaster_ride_step(CoasterState& state);
