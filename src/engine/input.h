// The player's controls as one mask of pad buttons, made once a frame from keyboard, mouse and joystick.
#pragma once

#include <array>
#include <cstdint>

struct EngineContext;

enum Button : uint32_t {
    BUTTON_CAMERA = 0x1,
    BUTTON_TARGET = 0x2,
    BUTTON_PAGE_UP = 0x4,
    BUTTON_PAGE_DOWN = 0x8,
    BUTTON_MENU = 0x10,
    BUTTON_CONFIRM = 0x20,
    BUTTON_CANCEL = 0x40,
    BUTTON_SWITCH = 0x80,
    BUTTON_ASSIST = 0x100,
    BUTTON_PAUSE = 0x800,
    BUTTON_UP = 0x1000,
    BUTTON_RIGHT = 0x2000,
    BUTTON_DOWN = 0x4000,
    BUTTON_LEFT = 0x8000,

    // Keys of the program beside the pad
    BUTTON_ESCAPE = 1 << 16,
    BUTTON_CURSOR_UP = 1 << 17,
    BUTTON_CURSOR_DOWN = 1 << 18,
    BUTTON_CURSOR_LEFT = 1 << 19,
    BUTTON_CURSOR_RIGHT = 1 << 20,
    BUTTON_ENTER = 1 << 21,
    BUTTON_MOUSE = 1 << 22,
    BUTTON_JOYSTICK_1 = 1 << 23,
    BUTTON_JOYSTICK_3 = 1 << 24,
};

// For each button bit, up to three sources: scan codes 1-221, mouse buttons 223-225, the joystick's directions 227-230
// and its buttons 235-244. Any other code is no source.
using ButtonMap = std::array<std::array<uint32_t, 25>, 3>;

void input_start(EngineContext& ctx);
void input_stop();

// Every module calls this once a frame.
void input_map_frame(EngineContext& ctx);

uint32_t input_held(uint32_t mask);
uint32_t input_pressed(uint32_t mask);
uint32_t input_repeat(uint32_t mask);  // the held ones, in frames where the auto-repeat fired

void input_set_repeat(int first_delay_ms, int interval_ms);  // interval 0: off

ButtonMap& input_button_map();
void input_bind(int row, uint32_t button, uint32_t source);
void input_bind_defaults();
void input_bind_keypad();
void input_bind_joystick();
