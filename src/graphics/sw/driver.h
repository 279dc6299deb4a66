// The software driver: it draws into a 16-bit frame of its own, and uses the display only to present that frame.
#pragma once

#include <cstdint>

#include "graphics/driver.h"

bool sw_driver_ops_fill(EngineContext& ctx);

// For those who write into the frame themselves. False when another driver is in use, or none.
bool sw_frame_buffer_get(SurfaceLock& out, const EngineContext& ctx);

// The pixels that spans and blits have covered since the scene began; 0 with another driver.
void gfx_sw_frame_counter_reset(EngineContext& ctx);
uint32_t gfx_sw_frame_counter_get(const EngineContext& ctx);
