// Holds a module to a frame rate. A late frame is followed by one that is shorter by as much, so that time isn't lost.
// No module uses it: they go by frame_schedule.h.
//
//     FrameLimiter pace = {.period = TICKS_PER_SECOND / 30};
//     pace.frame_start = clock_ticks();
//     ... the frame ...
//     app_frame_limit(pace);
#pragma once

#include "platform/clock.h"

struct FrameLimiter {
    Ticks period = 0;
    Ticks frame_start = 0;
    Ticks debt = 0;  // above 0: the last frame was this much behind
};

void app_frame_limit(FrameLimiter& limiter);
