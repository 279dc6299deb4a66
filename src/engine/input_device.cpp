#include "engine/input_device.h"

namespace {

// How far along an axis the stick must be to count as a direction.
constexpr double AXIS_LOW = 0.35, AXIS_HIGH = 0.65;

struct Joystick {
    int32_t x_low, x_high, y_low, y_high;
    int button_count;
};
std::optional<Joystick> joystick;

int32_t threshold(double share, int32_t maximum) { return static_cast<int32_t>(share * maximum); }

}  // namespace

void input_create() {
    input_keyboard_acquire();
    input_mouse_acquire();
    input_joystick_init();
}

void input_destroy() {
    input_keyboard_unacquire();
    input_mouse_unacquire();
    joystick_close();
    joystick.reset();
}

bool input_joystick_init() {
    joystick.reset();
    if (std::optional<JoystickCaps> caps = joystick_open())
        joystick = {threshold(AXIS_LOW, caps->x_max), threshold(AXIS_HIGH, caps->x_max),
                    threshold(AXIS_LOW, caps->y_max), threshold(AXIS_HIGH, caps->y_max), caps->button_count};
    return joystick.has_value();
}

std::optional<JoystickState> input_joystick_state() {
    if (!joystick) return std::nullopt;
    std::optional<JoystickPosition> position = joystick_position();
    if (!position) return std::nullopt;
    JoystickState state{.x = position->x,
                        .y = position->y,
                        .up = (position->y < joystick->y_low),
                        .down = (position->y > joystick->y_high),
                        .left = (position->x < joystick->x_low),
                        .right = (position->x > joystick->x_high)};
    for (size_t i = 0; i < state.buttons.size(); i++) state.buttons[i] = position->buttons >> i & 1;
    return state;
}

int input_joystick_buttons_count() { return joystick ? joystick->button_count : 0; }
