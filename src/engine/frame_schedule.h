// Frames that fall due a period apart, however long each takes, so that small delays are made up for. What to do about
// a large one is the module's business.
#pragma once

#include "platform/clock.h"

struct FrameSchedule {
    Ticks period = 0;
    Ticks due = 0;  // of the next frame
};

// Waits for the next frame's time and moves on to the one after it. Answers by how much that time had already passed.
inline Ticks frame_schedule_wait(FrameSchedule& schedule) {
    const Ticks delay = clock_ticks() - schedule.due;
    if (delay < 0) clock_wait_until(schedule.due);
    schedule.due += schedule.period;
    return delay > 0 ? delay : 0;
}
