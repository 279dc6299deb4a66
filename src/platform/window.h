// The one window: its messages, its cursor, and the pictures shown in it. For the main thread only.
// The game always thinks that it has the whole screen. What the player gets is this layer's own setting:
//
//     [Window]
//     Display = "window"      or "fullscreen" for the whole desktop, or "none" to run unseen
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

inline constexpr const char* KEY_WINDOW = "Window";

enum MessageKind : uint32_t {
    WM_MOVE = 1,      // b: x and y
    WM_SIZE,          // a: SIZE_*; b: width and height
    WM_PAINT,         //
    WM_CLOSE,         //
    WM_QUIT,          // a: exit code
    WM_ACTIVATEAPP,   // a: 1 when the window gains the focus
    WM_KEYDOWN,       // a: virtual key
    WM_KEYUP,         // a: virtual key
    WM_CHAR,          // a: character
    WM_TIMER,         //
    WM_DEVICECHANGE,  //

    // b: x and y in the game's pixels
    WM_MOUSEMOVE = 0x200,
    WM_LBUTTONDOWN,
    WM_LBUTTONUP,
    WM_LBUTTONDBLCLK,
    WM_RBUTTONDOWN,
    WM_RBUTTONUP,
    WM_RBUTTONDBLCLK,
    WM_MBUTTONDOWN,
    WM_MBUTTONUP,
    WM_MBUTTONDBLCLK,
};

enum : uint32_t { SIZE_RESTORED, SIZE_MINIMIZED };
enum VirtualKey : uint32_t { VK_SHIFT = 0x10, VK_CONTROL = 0x11, VK_Q = 0x51, VK_F1 = 0x70 };

// Where `b` carries two numbers, the first is its low half.
struct WindowMessage {
    MessageKind kind;
    uint32_t a = 0;
    uint32_t b = 0;
};

constexpr uint32_t message_pair(int first, int second) {
    return static_cast<uint16_t>(first) | uint32_t{static_cast<uint16_t>(second)} << 16;
}

struct WindowDesc {
    int width = 0;  // of the game's picture; the window scales it and keeps its shape
    int height = 0;
    std::string title;
    bool opengl = false;
    void (*procedure)(const WindowMessage&) = nullptr;
};

// Sends WM_MOVE and WM_SIZE before it returns.
bool window_open(const WindowDesc& desc);
void window_close();

// Never blocks. Mouse moves in a row come as one.
std::optional<WindowMessage> window_next_message();
bool window_has_message();
void window_wait_message();                      // until one is there; leaves it waiting
void window_send(const WindowMessage& message);  // runs the procedure at once
void window_post(const WindowMessage& message);  // queues it

// Counts up and down and answers the new count; the cursor is seen while it isn't negative.
int window_cursor_show(bool on);

constexpr int MESSAGE_BOX_OK = 1, MESSAGE_BOX_CANCEL = 2;

// Waits for the person where there is a display, also before the window exists. Answers the button.
int window_message_box(const std::string& text, const std::string& caption);

struct DisplayMode {
    int width;
    int height;
    int depth;
};
DisplayMode window_desktop_mode();

// A finished picture in 5-6-5; `pitch` counts pixels.
struct Frame565 {
    const uint16_t* pixels;
    int width;
    int height;
    int pitch;
};

// Shows the picture, and waits so that there are never more than 60 a second. Does neither without an open window.
void window_present(const Frame565& frame);

// For scripted play: the watcher sees every picture that is shown. Null removes it.
void window_watch_frames(std::function<void(const Frame565&)> watcher);
