// Holds a frame loop at 60 logic steps a second.
#pragma once

#include "engine/frame_schedule.h"

inline FrameSchedule menu_schedule_from_now() { return {.period = TICKS_PER_SECOND / 60, .due = clock_ticks()}; }

// Waits for the next frame's time. True when the delays have added up to a whole frame, which an extra step can make
// up for; whether the caller runs one or not, no whole frame stays owed.
inline bool menu_frame_pacing(FrameSchedule& schedule) {
    const Ticks frames_lost = frame_schedule_wait(schedule) / schedule.period;
    schedule.due += frames_lost * schedule.period;
    return frames_lost > 0;
}
