// The window's message queue, and how the host's events become messages and device states.
#include <deque>

#include "platform/clock.h"
#include "platform/devices.h"
#include "platform/host.h"
#include "platform/window.h"

namespace {

constexpr int WAIT_POLL_MS = 20;
constexpr int WHEEL_NOTCH = 120;

std::deque<WindowMessage> queue;

// 0 for the keys that the game never asks about by message.
uint32_t virtual_key(const SDL_Keysym& pressed) {
    SDL_Keycode key = pressed.sym;
    // A Russian or Greek layout has no Latin letters: there the key's place tells which it is. Other layouts may have
    // the letter of that place on another key.
    if ((key < 'a' || key > 'z') && pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z) {
        const SDL_Keycode letter = 'a' + (pressed.scancode - SDL_SCANCODE_A);
        const SDL_Scancode place = SDL_GetScancodeFromKey(letter);
        if (place == SDL_SCANCODE_UNKNOWN || place == pressed.scancode) key = letter;
    }
    if (key == SDLK_LSHIFT || key == SDLK_RSHIFT) return VK_SHIFT;
    if (key == SDLK_LCTRL || key == SDLK_RCTRL) return VK_CONTROL;
    if (key >= SDLK_F1 && key <= SDLK_F12) return VK_F1 + (key - SDLK_F1);
    if (key >= 'a' && key <= 'z') return key - 'a' + 'A';
    return key <= ' ' || (key >= '0' && key <= '9') ? key : 0;
}

// 0 for a key that types nothing.
uint32_t character(const SDL_Keysym& key) {
    if (key.sym > '~') return 0;
    if (key.sym < 'a' || key.sym > 'z') return key.sym;
    if (key.mod & KMOD_CTRL) return key.sym - 'a' + 1;
    bool capital = bool(key.mod & KMOD_SHIFT) != bool(key.mod & KMOD_CAPS);
    return capital ? key.sym - 'a' + 'A' : key.sym;
}

void on_key(const SDL_KeyboardEvent& event) {
    bool down = event.type == SDL_KEYDOWN;
    keyboard_feed(host_scan_code(event.keysym.scancode), down);
    window_post({down ? WM_KEYDOWN : WM_KEYUP, virtual_key(event.keysym)});
    if (uint32_t typed = character(event.keysym); down && typed) window_post({WM_CHAR, typed});
}

void on_mouse_motion(const SDL_MouseMotionEvent& event) {
    SDL_Point from = host_picture_point(event.x - event.xrel, event.y - event.yrel);
    SDL_Point to = host_picture_point(event.x, event.y);
    const bool captured = SDL_GetRelativeMouseMode();  // the picture's edge doesn't stop it then
    mouse_feed(MOUSE_X, captured ? event.xrel : to.x - from.x);
    mouse_feed(MOUSE_Y, captured ? event.yrel : to.y - from.y);
    window_post({WM_MOUSEMOVE, 0, message_pair(to.x, to.y)});
}

void on_mouse_button(const SDL_MouseButtonEvent& event) {
    struct MouseButton {
        uint8_t host;
        MouseObject object;
        MessageKind down, up, double_click;
    };
    constexpr MouseButton BUTTONS[] = {
        {SDL_BUTTON_LEFT, MOUSE_BUTTON_0, WM_LBUTTONDOWN, WM_LBUTTONUP, WM_LBUTTONDBLCLK},
        {SDL_BUTTON_RIGHT, MOUSE_BUTTON_1, WM_RBUTTONDOWN, WM_RBUTTONUP, WM_RBUTTONDBLCLK},
        {SDL_BUTTON_MIDDLE, MOUSE_BUTTON_2, WM_MBUTTONDOWN, WM_MBUTTONUP, WM_MBUTTONDBLCLK},
    };
    bool down = event.type == SDL_MOUSEBUTTONDOWN;
    if (event.button == SDL_BUTTON_X1) mouse_feed(MOUSE_BUTTON_3, down ? DEVICE_DOWN : 0);
    for (const MouseButton& button : BUTTONS) {
        if (button.host != event.button) continue;
        mouse_feed(button.object, down ? DEVICE_DOWN : 0);
        SDL_Point at = host_picture_point(event.x, event.y);
        MessageKind press = event.clicks == 2 ? button.double_click : button.down;
        window_post({down ? press : button.up, 0, message_pair(at.x, at.y)});
    }
}

void on_window_event(const SDL_WindowEvent& event) {
    host_forget_picture();
    switch (event.event) {
    case SDL_WINDOWEVENT_MOVED: return window_post({WM_MOVE, 0, message_pair(event.data1, event.data2)});
    case SDL_WINDOWEVENT_MINIMIZED: return window_post({WM_SIZE, SIZE_MINIMIZED});
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_RESTORED: return window_post({WM_SIZE, SIZE_RESTORED, host_picture_size()});
    case SDL_WINDOWEVENT_EXPOSED: return window_post({WM_PAINT});
    case SDL_WINDOWEVENT_FOCUS_GAINED: return window_post({WM_ACTIVATEAPP, 1});
    case SDL_WINDOWEVENT_FOCUS_LOST: return window_post({WM_ACTIVATEAPP, 0});
    }
}

void on_event(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT: return window_post({WM_CLOSE});
    case SDL_WINDOWEVENT: return on_window_event(event.window);
    case SDL_KEYDOWN:
    case SDL_KEYUP: return on_key(event.key);
    case SDL_MOUSEMOTION: return on_mouse_motion(event.motion);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: return on_mouse_button(event.button);
    case SDL_MOUSEWHEEL: return mouse_feed(MOUSE_WHEEL, event.wheel.y * WHEEL_NOTCH);
    case SDL_JOYDEVICEADDED:
    case SDL_JOYDEVICEREMOVED: return window_post({WM_DEVICECHANGE});
    }
}

}  // namespace

void host_pump_events() {
    if (!SDL_WasInit(SDL_INIT_EVENTS)) return;
    SDL_PumpEvents();
    SDL_Event event;
    while (SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0) on_event(event);
}

void host_drop_messages() { queue.clear(); }

void window_post(const WindowMessage& message) {
    if (message.kind == WM_MOUSEMOVE && !queue.empty() && queue.back().kind == WM_MOUSEMOVE) queue.pop_back();
    queue.push_back(message);
}

bool window_has_message() {
    if (queue.empty()) host_pump_events();
    return !queue.empty();
}

std::optional<WindowMessage> window_next_message() {
    if (!window_has_message()) return std::nullopt;
    WindowMessage message = queue.front();
    queue.pop_front();
    return message;
}

void window_wait_message() {
    while (!window_has_message()) clock_sleep_ms(WAIT_POLL_MS);
}
