// The first joystick or game controller, shown to the game as two axes and numbered buttons.
#include <algorithm>

#include "platform/devices.h"
#include "platform/host.h"

namespace {

constexpr int32_t AXIS_MAX = 65535;
constexpr int MAX_BUTTONS = 32;

// A controller's buttons in the order that puts the default bindings where players expect them. The triggers, which
// are axes, stand in for the two that are left open.
constexpr SDL_GameControllerButton CONTROLLER_BUTTONS[] = {
    SDL_CONTROLLER_BUTTON_X,
    SDL_CONTROLLER_BUTTON_B,
    SDL_CONTROLLER_BUTTON_A,
    SDL_CONTROLLER_BUTTON_Y,
    SDL_CONTROLLER_BUTTON_LEFTSHOULDER,
    SDL_CONTROLLER_BUTTON_RIGHTSHOULDER,
    SDL_CONTROLLER_BUTTON_INVALID,
    SDL_CONTROLLER_BUTTON_INVALID,
    SDL_CONTROLLER_BUTTON_BACK,
    SDL_CONTROLLER_BUTTON_START,
    SDL_CONTROLLER_BUTTON_LEFTSTICK,
    SDL_CONTROLLER_BUTTON_RIGHTSTICK,
};
constexpr int CONTROLLER_BUTTON_COUNT = std::size(CONTROLLER_BUTTONS);
constexpr uint32_t LEFT_TRIGGER = 1 << 6, RIGHT_TRIGGER = 1 << 7;

bool started = false;
SDL_Joystick* joystick = nullptr;
SDL_GameController* controller = nullptr;  // the same device, where SDL knows its layout

int32_t axis_position(int stick, bool pad_low, bool pad_high) {
    return pad_low ? 0 : pad_high ? AXIS_MAX : stick - SDL_JOYSTICK_AXIS_MIN;
}

int button_count() {
    return controller ? CONTROLLER_BUTTON_COUNT : std::clamp(SDL_JoystickNumButtons(joystick), 0, MAX_BUTTONS);
}

JoystickPosition read_controller() {
    auto down = [](SDL_GameControllerButton button) { return SDL_GameControllerGetButton(controller, button) != 0; };
    auto axis = [](SDL_GameControllerAxis which) { return SDL_GameControllerGetAxis(controller, which); };
    uint32_t buttons = 0;
    for (int i = 0; i < CONTROLLER_BUTTON_COUNT; i++)
        if (CONTROLLER_BUTTONS[i] != SDL_CONTROLLER_BUTTON_INVALID && down(CONTROLLER_BUTTONS[i])) buttons |= 1u << i;
    if (axis(SDL_CONTROLLER_AXIS_TRIGGERLEFT) > SDL_JOYSTICK_AXIS_MAX / 2) buttons |= LEFT_TRIGGER;
    if (axis(SDL_CONTROLLER_AXIS_TRIGGERRIGHT) > SDL_JOYSTICK_AXIS_MAX / 2) buttons |= RIGHT_TRIGGER;
    return {axis_position(axis(SDL_CONTROLLER_AXIS_LEFTX), down(SDL_CONTROLLER_BUTTON_DPAD_LEFT),
                          down(SDL_CONTROLLER_BUTTON_DPAD_RIGHT)),
            axis_position(axis(SDL_CONTROLLER_AXIS_LEFTY), down(SDL_CONTROLLER_BUTTON_DPAD_UP),
                          down(SDL_CONTROLLER_BUTTON_DPAD_DOWN)),
            buttons};
}

JoystickPosition read_joystick() {
    uint32_t buttons = 0;
    for (int i = 0; i < button_count(); i++)
        if (SDL_JoystickGetButton(joystick, i)) buttons |= 1u << i;
    int hat = SDL_JoystickNumHats(joystick) > 0 ? SDL_JoystickGetHat(joystick, 0) : SDL_HAT_CENTERED;
    return {axis_position(SDL_JoystickGetAxis(joystick, 0), hat & SDL_HAT_LEFT, hat & SDL_HAT_RIGHT),
            axis_position(SDL_JoystickGetAxis(joystick, 1), hat & SDL_HAT_UP, hat & SDL_HAT_DOWN), buttons};
}

void let_go() {
    if (controller) SDL_GameControllerClose(controller);
    if (joystick) SDL_JoystickClose(joystick);
    controller = nullptr;
    joystick = nullptr;
}

bool open_first() {
    let_go();
    joystick = SDL_JoystickOpen(0);
    if (joystick && SDL_IsGameController(0)) controller = SDL_GameControllerOpen(0);
    return joystick;
}

}  // namespace

std::optional<JoystickCaps> joystick_open() {
    joystick_close();
    started = !host_runs_unseen() && SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) == 0;
    if (!started || !open_first()) return std::nullopt;
    return JoystickCaps{AXIS_MAX, AXIS_MAX, button_count()};
}

void joystick_close() {
    let_go();
    if (started) SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    started = false;
}

std::optional<JoystickPosition> joystick_position() {
    if (!started) return std::nullopt;
    SDL_JoystickUpdate();
    if (!SDL_JoystickGetAttached(joystick) && !open_first()) return std::nullopt;  // it may have come back
    return controller ? read_controller() : read_joystick();
}
