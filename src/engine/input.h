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

constexpr uint32_t DIRECTION_BUTTONS = BUTTON_UP | BUTTON_DOWN | BUTTON_LEFT | BUTTON_RIGHT;

// What can hold a button down. Any other code is no source.
enum InputSource : uint32_t {
    SOURCE_NONE = 0,
    SOURCE_LAST_KEY = 221,      // from 1: scan codes
    SOURCE_MOUSE_BUTTON = 223,  // the first of three
    SOURCE_JOYSTICK_UP = 227,
    SOURCE_JOYSTICK_DOWN,
    SOURCE_JOYSTICK_LEFT,
    SOURCE_JOYSTICK_RIGHT,
    SOURCE_JOYSTICK_BUTTON = 235,  // the first of ten
};

// Three rows with a source for each button bit.
using ButtonMap = std::array<std::array<uint32_t, 25>, 3>;

void input_start(EngineContext& ctx);
void input_stop();

// Every module calls this once a frame.
void input_map_frame(EngineContext& ctx);

uint32_t input_held(uint32_t mask);
uint32_t input_pressed(uint32_t mask);
uint32_t input_repeat(uint32_t mask);  // the held ones, in frames where the auto-repeat fired

// Until the next input_map_frame just these buttons count as held, pressed and repeating. A button that stays down on
// its device is not pressed anew afterwards.
void input_override(uint32_t buttons);

constexpr int REPEAT_DELAY_MS = 200, REPEAT_INTERVAL_MS = 50;  // the usual pace
void input_set_repeat(int first_delay_ms, int interval_ms);    // interval 0: off
struct RepeatTiming {
    int first_delay_ms = 0;
    int interval_ms = 0;
};
RepeatTiming input_get_repeat();
void input_repeat_reset();  // off
void input_clear_repeat_timer();

// The devices as this frame's masks saw them.
bool input_key_down(uint32_t scan_code);
bool input_mouse_button(uint32_t source);

// The first source that has become active; SOURCE_NONE when there is none. Nothing calls it: the screen that asks for a
// key reads the devices in its own way (menu/screens/config_keys.cpp).
uint32_t input_first_source();

struct MousePosition {
    int x = 0, y = 0;
};
const MousePosition& input_mouse_position();
void input_set_mouse_position(int x, int y);

enum MouseFlag : uint32_t {
    MOUSE_FLAG_UP = 1,
    MOUSE_FLAG_DOWN = 2,
    MOUSE_FLAG_RIGHT = 4,
    MOUSE_FLAG_LEFT = 8,
    MOUSE_FLAG_BUTTON_0 = 0x10,
    MOUSE_FLAG_BUTTON_1 = 0x20,
    MOUSE_FLAG_BUTTON_2 = 0x40,
};
// Turns the buffered mouse events into flags. Nothing calls it, so the flags stay 0 and the menus don't know the mouse.
// One call anywhere would switch it on in all of them.
uint32_t input_mouse_poll();
uint32_t input_mouse_flags();
uint32_t input_mouse_repeat_flags();  // the directions that fired under auto-repeat in the last poll

ButtonMap& input_button_map();
void input_bind(int row, uint32_t button, uint32_t source);
void input_bind_defaults();
void input_bind_keypad();
void input_bind_joystick();
