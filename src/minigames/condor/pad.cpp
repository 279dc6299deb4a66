/*
 * Turns raw buttons and mouse movement into three masks per step: what is held, what is newly
 * pressed, and what repeats. Momentary buttons are kept only in the step they go down, while a
 * mouse movement becomes direction bits with a stride. The order matters: a press is told from the
 * held mask of the step before, and the repeat timer needs both new masks.
 */
#include "minigames/condor/pad.h"

#include <cstdlib>
#include <utility>

namespace {

// The others count for one step only, however long they are down. So switch hurries the cursor for a single step.
constexpr uint32_t LASTING = CONDOR_DIRECTIONS | BUTTON_CANCEL | BUTTON_PAGE_UP | BUTTON_PAGE_DOWN;
constexpr uint32_t MOMENTARY =
    BUTTON_CONFIRM | BUTTON_MENU | BUTTON_SWITCH | BUTTON_CAMERA | BUTTON_TARGET | BUTTON_ASSIST | BUTTON_PAUSE;
constexpr uint32_t REPEATING = CONDOR_DIRECTIONS | BUTTON_CAMERA | BUTTON_TARGET | BUTTON_PAGE_UP | BUTTON_PAGE_DOWN;
constexpr int FIRST_REPEAT_DELAY = 10, REPEAT_DELAY = 3;

// Half the distance is the stride: -5 gives back with a stride of 2, while 1 halves to 0 and gives
// no direction. Without movement the stride is 1.
uint32_t mouse_direction(int moved, uint32_t back, uint32_t forward, int& stride) {
    stride = moved ? std::abs(moved) / 2 : 1;
    if (!moved || !stride) return 0;
    return moved < 0 ? back : forward;
}

void step_repeat(CondorPad& pad) {
    pad.repeat = 0;
    if (!(pad.held & REPEATING)) return;
    // The press itself counts as the first repeat. The delay drops to 9 in the same step, so the
    // next one comes ten steps later, and then one every four steps, as 3 has to fall below 0.
    if (pad.pressed & REPEATING) {
        pad.repeat_delay = FIRST_REPEAT_DELAY;
        pad.repeat = pad.pressed;
    }
    if (--pad.repeat_delay >= 0) return;
    pad.repeat_delay = REPEAT_DELAY;
    pad.repeat = pad.held & REPEATING;
}

}  // namespace

void condor_pad_step(CondorPad& pad, const CondorInput& input, uint32_t& down_before) {
    const uint32_t gone_down = input.buttons & ~std::exchange(down_before, input.buttons);
    const uint32_t held = (input.buttons & LASTING) | (gone_down & MOMENTARY) | input.mouse_buttons |
                          mouse_direction(input.mouse_moved.x, BUTTON_LEFT, BUTTON_RIGHT, pad.stride.x) |
                          mouse_direction(input.mouse_moved.y, BUTTON_UP, BUTTON_DOWN, pad.stride.y);
    pad.pressed = held & ~pad.held;
    pad.held = held;
    step_repeat(pad);
}
