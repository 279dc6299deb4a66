// The three devices below the button mask. A device that is missing or not acquired answers nothing.
#pragma once

#include <array>
#include <optional>

#include "platform/devices.h"

void input_create();  // acquires keyboard and mouse and looks for the joystick
void input_destroy();

inline void input_keyboard_acquire() { device_acquire(Device::Keyboard, 32); }
inline void input_keyboard_unacquire() { device_unacquire(Device::Keyboard); }
inline std::optional<KeyboardState> input_keyboard_state() { return keyboard_state(); }
inline std::optional<DeviceEvent> input_keyboard_next_event() { return device_next_event(Device::Keyboard); }
inline int input_keyboard_flush() { return device_flush(Device::Keyboard); }
inline bool input_keyboard_overflowed() { return device_overflowed(Device::Keyboard); }
inline int input_keyboard_event_count() { return device_event_count(Device::Keyboard); }

inline void input_mouse_acquire() { device_acquire(Device::Mouse, 64); }
inline void input_mouse_unacquire() { device_unacquire(Device::Mouse); }
inline std::optional<MouseState> input_mouse_state() { return mouse_state(); }
inline std::optional<DeviceEvent> input_mouse_next_event() { return device_next_event(Device::Mouse); }
inline int input_mouse_flush() { return device_flush(Device::Mouse); }
inline bool input_mouse_overflowed() { return device_overflowed(Device::Mouse); }
inline int input_mouse_event_count() { return device_event_count(Device::Mouse); }

struct JoystickState {
    int32_t x = 0, y = 0;
    bool up = false, down = false, left = false, right = false;
    std::array<bool, 16> buttons{};
};

bool input_joystick_init();
std::optional<JoystickState> input_joystick_state();
int input_joystick_buttons_count();
