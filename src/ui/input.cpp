/*
 * Puts the menus' questions to the engine's input, where a button or a mouse flag is enough for a
 * yes, except in the variants that end in `_only`. menu_input_take differs: it changes the input
 * that later callers see.
 */
#include "ui/input.h"

#include "engine/context.h"

bool menu_key_held(uint32_t buttons, uint32_t mouse) { return input_held(buttons) || (input_mouse_flags() & mouse); }
bool menu_key_pressed_only(uint32_t buttons) { return input_pressed(buttons) != 0; }
bool menu_key_repeat_only(uint32_t buttons) { return input_repeat(buttons) != 0; }

bool menu_key_pressed(uint32_t buttons, uint32_t mouse) {
    return input_pressed(buttons) || (input_mouse_flags() & mouse);
}

bool menu_key_repeat(uint32_t buttons, uint32_t mouse) {
    return input_repeat(buttons) || (input_mouse_repeat_flags() & mouse);
}

bool menu_key_test(uint32_t buttons, uint32_t mouse, bool repeat) {
    return repeat ? menu_key_repeat(buttons, mouse) : menu_key_pressed(buttons, mouse);
}

uint32_t menu_input_take() {
    // A second reading no longer reports what the frame's first one saw go down. A script's presses don't count.
    uint32_t pressed = menu_tutorial_running ? 0 : input_pressed(ALL_BUTTONS);
    input_map_frame(*eng_context_get());
    pressed |= input_pressed(ALL_BUTTONS);
    // Last, since both readings must be in `pressed` before the buttons are cleared for the rest
    // of the frame.
    input_override(0);
    return pressed;
}

uint32_t menu_held_mask() { return input_held(ALL_BUTTONS); }
