#include "field/buttons.h"

#include "engine/input.h"
#include "state/field_words.h"

namespace {

constexpr uint32_t LATCHED_WHEN_PRESSED = BUTTON_CAMERA | BUTTON_TARGET | BUTTON_ASSIST;
constexpr uint32_t LATCHED_WHILE_HELD = BUTTON_PAGE_UP | BUTTON_PAGE_DOWN | BUTTON_MENU | BUTTON_CONFIRM |
                                        BUTTON_CANCEL | BUTTON_SWITCH | BUTTON_PAUSE | BUTTON_UP | BUTTON_RIGHT |
                                        BUTTON_DOWN | BUTTON_LEFT;

uint32_t latches = 0;

}  // namespace

uint32_t fld_input_mask(EngineContext& ctx) {
    input_map_frame(ctx);
    latches |= input_held(LATCHED_WHILE_HELD) | input_pressed(LATCHED_WHEN_PRESSED);
    for (PadWords& pad : fld_pads) {
        uint32_t before = pad.current;
        pad = {.current = latches, .previous = before, .pressed = latches & ~before, .released = before & ~latches};
    }
    return latches;
}

void fld_input_latches_clear() { latches = 0; }
