// How the menus ask about the controls. `buttons` are Button bits and `mouse` MouseFlag bits. Either would answer, but
// the mouse is switched off: see input_mouse_poll.
#pragma once

#include <cstdint>

#include "engine/input.h"

constexpr uint32_t ALL_BUTTONS = 0xFFFFFFFF;

bool menu_key_held(uint32_t buttons, uint32_t mouse);
bool menu_key_pressed(uint32_t buttons, uint32_t mouse);
bool menu_key_pressed_only(uint32_t buttons);
bool menu_key_repeat(uint32_t buttons, uint32_t mouse);
bool menu_key_repeat_only(uint32_t buttons);
bool menu_key_test(uint32_t buttons, uint32_t mouse, bool repeat);

// The masks of this step of the main menu, as menu_input_frame took them.
inline uint32_t menu_buttons_pressed = 0, menu_buttons_held = 0;

// Reads the devices again and answers what was pressed, which nothing else in this frame then sees.
uint32_t menu_input_take();

// Set while a script's buttons take the place of the player's: the devices then stay unread.
inline bool menu_tutorial_running = false;

uint32_t menu_held_mask();
