// Holds a frame loop at 60 logic steps a second. Steps fall due a period apart, so small delays are made up for.
#pragma once

#include "platform/clock.h"

constexpr Ticks MENU_FRAME_TIME = TICKS_PER_SECOND / 60;

struct MenuPacer {
    Ticks due = clock_ticks();  // of the next frame
};

// Waits for the next frame's time. True when the delays have added up to a whole frame, which an extra step can make
// up for; whether the caller runs one or not, no whole frame stays owed.
bool menu_frame_pacing(MenuPacer& pacer);
