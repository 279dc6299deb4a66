#include "menu/pacing.h"

bool menu_frame_pacing(MenuPacer& pacer) {
    Ticks delay = clock_ticks() - pacer.due;
    if (delay < 0) clock_wait_until(pacer.due);
    Ticks frames_lost = delay > 0 ? delay / MENU_FRAME_TIME : 0;
    pacer.due += (1 + frames_lost) * MENU_FRAME_TIME;
    return frames_lost > 0;
}
