#include "battle/pacer.h"

#include "engine/frame_schedule.h"

namespace {

constexpr Ticks PERIOD = TICKS_PER_SECOND / 15;

FrameSchedule schedule = {.period = PERIOD};
bool late = false;

}  // namespace

void btl_pacer_reset() {
    schedule.due = clock_ticks() + PERIOD;
    late = false;
}

bool btl_frame_is_late() { return late; }

void btl_frame_limit() { late = frame_schedule_wait(schedule) > 0; }

void btl_pace_undrawn_step() {
    late = false;
    // What one extra step can't make up for is given up.
    if (frame_schedule_wait(schedule) > PERIOD) btl_pacer_reset();
}
