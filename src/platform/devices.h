// Keyboard, mouse and joystick: their state now, and for the first two a buffer of what happened. Main thread only.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>

constexpr uint8_t DEVICE_DOWN = 0x80;  // in a key's or a button's byte

enum class Device { Keyboard, Mouse };

enum MouseObject : uint32_t {
    MOUSE_X,
    MOUSE_Y,
    MOUSE_WHEEL,
    MOUSE_BUTTON_0,
    MOUSE_BUTTON_1,
    MOUSE_BUTTON_2,
    MOUSE_BUTTON_3
};

struct DeviceEvent {
    uint32_t object;  // a scan code or a MouseObject
    int32_t data;     // DEVICE_DOWN or 0; for an axis the way moved
    uint32_t time_ms;
    uint32_t sequence;
};

// A device answers only between these two. A full buffer drops new events.
void device_acquire(Device device, size_t buffer_size);
void device_unacquire(Device device);

std::optional<DeviceEvent> device_next_event(Device device);
int device_event_count(Device device);
int device_flush(Device device);        // answers how many were dropped
bool device_overflowed(Device device);  // since the last take or flush

using KeyboardState = std::array<uint8_t, 256>;  // by scan code
// A key that went down since the last read is held for this one, so that a slow frame loses no tap.
std::optional<KeyboardState> keyboard_state();

struct MouseState {
    int32_t x = 0, y = 0, wheel = 0;  // moved since the last read
    std::array<uint8_t, 4> buttons{};
};
std::optional<MouseState> mouse_state();

// The way in for the host's events, and for scripted play.
void keyboard_feed(uint8_t scan_code, bool down);
void mouse_feed(MouseObject object, int32_t data);

// For scripted play: the watcher runs just before each read of the keyboard's state. Null removes it.
void keyboard_watch_reads(std::function<void()> watcher);

struct JoystickCaps {
    int32_t x_max, y_max;  // the axes start at 0
    int button_count;
};
struct JoystickPosition {
    int32_t x, y;
    uint32_t buttons;  // bit 0 is button 1
};

// The first joystick or game controller; to have none is normal. A direction pad moves the axes to their ends.
std::optional<JoystickCaps> joystick_open();
void joystick_close();
std::optional<JoystickPosition> joystick_position();
