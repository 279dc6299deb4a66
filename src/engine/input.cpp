/*
 * Turns keyboard, mouse and joystick into one mask of button bits. input_map_frame takes a
 * snapshot of the devices, looks up the sources that the map's three rows give for each bit, and
 * derives the held and pressed masks and the auto-repeat from them. The mask queries only read the
 * shared `input` state, so their answers hold until the next input_map_frame or input_override.
 * input_start creates the devices and fills the map before that. Mouse movement and clicks as
 * flags take a path of their own through input_mouse_poll, but share the repeat timer.
 */
#include "engine/input.h"

#include <algorithm>
#include <bit>
#include <cstdlib>

#include "engine/context.h"
#include "engine/input_device.h"

namespace {

constexpr uint32_t MOUSE_BUTTON_COUNT = 3, JOYSTICK_BUTTON_COUNT = 10;
// Movement of up to 15 raises no flag; from 200 on it counts as a repeat without waiting for the
// interval.
constexpr int MOUSE_MOVE_THRESHOLD = 15, MOUSE_MOVE_CAP = 200;

// Buttons are numbered from 1 here, so joystick_button(1) is SOURCE_JOYSTICK_BUTTON itself, 235,
// and joystick_button(10) is 244.
constexpr uint32_t joystick_button(uint32_t number) { return SOURCE_JOYSTICK_BUTTON + number - 1; }

// One button bit with its sources for rows 0 and 1 of the map. Either source holds the button
// down.
struct Binding {
    uint32_t button;
    uint32_t row_0, row_1;
};

// Keys go to row 0 and the joystick to row 1. The two bits without a button are listed so that
// binding the pad again also empties them.
constexpr Binding PAD_BINDINGS[] = {
    {BUTTON_CAMERA, 0x47, joystick_button(7)},     // keypad 7
    {BUTTON_TARGET, 0x4F, joystick_button(8)},     // keypad 1
    {BUTTON_PAGE_UP, 0x49, joystick_button(5)},    // keypad 9
    {BUTTON_PAGE_DOWN, 0x51, joystick_button(6)},  // keypad 3
    {BUTTON_MENU, 0x4E, joystick_button(4)},       // keypad +
    {BUTTON_CONFIRM, 0x9C, joystick_button(3)},    // keypad Enter
    {BUTTON_CANCEL, 0x52, joystick_button(2)},     // keypad 0
    {BUTTON_SWITCH, 0x53, joystick_button(1)},     // keypad .
    {BUTTON_ASSIST, 0x4A, joystick_button(9)},     // keypad -
    {1 << 9, SOURCE_NONE, SOURCE_NONE},            // two bits of the pad have no button
    {1 << 10, SOURCE_NONE, SOURCE_NONE},          {BUTTON_PAUSE, 0x4C, joystick_button(10)},  // keypad 5
    {BUTTON_UP, 0x48, SOURCE_JOYSTICK_UP},                                                    // keypad 8
    {BUTTON_RIGHT, 0x4D, SOURCE_JOYSTICK_RIGHT},                                              // keypad 6
    {BUTTON_DOWN, 0x50, SOURCE_JOYSTICK_DOWN},                                                // keypad 2
    {BUTTON_LEFT, 0x4B, SOURCE_JOYSTICK_LEFT},                                                // keypad 4
};

// A source may serve several bits: joystick button 2 is both BUTTON_ESCAPE here and BUTTON_CANCEL
// on the pad. The mouse entry uses both rows for mouse buttons, so either of the first two sets
// BUTTON_MOUSE.
constexpr Binding PROGRAM_BINDINGS[] = {
    {BUTTON_ESCAPE, 0x01, joystick_button(2)},
    {BUTTON_CURSOR_UP, 0xC8, SOURCE_JOYSTICK_UP},
    {BUTTON_CURSOR_DOWN, 0xD0, SOURCE_JOYSTICK_DOWN},
    {BUTTON_CURSOR_LEFT, 0xCB, SOURCE_JOYSTICK_LEFT},
    {BUTTON_CURSOR_RIGHT, 0xCD, SOURCE_JOYSTICK_RIGHT},
    {BUTTON_ENTER, 0x1C, SOURCE_NONE},
    {BUTTON_MOUSE, SOURCE_MOUSE_BUTTON, SOURCE_MOUSE_BUTTON + 1},
    {BUTTON_JOYSTICK_1, joystick_button(1), SOURCE_NONE},
    {BUTTON_JOYSTICK_3, joystick_button(3), SOURCE_NONE},
};

// All buttons share one timer.
struct Repeat {
    RepeatTiming timing;
    uint32_t last_ms = 0;
    int64_t elapsed_ms = 0;
    // The wait now in force: the first delay after a press, the interval after a repeat.
    int threshold_ms = 0;
    bool fired = false;
};

struct InputState {
    uint32_t held = 0, pressed = 0;
    uint32_t held_on_devices = 0;  // `held` before any override
    ButtonMap map{};
    EngineContext* ctx = nullptr;
    std::optional<MouseState> mouse;
    std::optional<KeyboardState> keyboard;
    std::optional<JoystickState> joystick;
    MousePosition cursor;
    Repeat repeat;
    uint32_t mouse_flags = 0, mouse_repeat_flags = 0;
    // Summed over several polls while auto-repeat is on, until flag_mouse_direction uses it up.
    int mouse_moved_x = 0, mouse_moved_y = 0;
} input;

bool joystick_source_active(uint32_t source) {
    if (!input.joystick) return false;
    switch (source) {
    case SOURCE_JOYSTICK_UP: return input.joystick->up;
    case SOURCE_JOYSTICK_DOWN: return input.joystick->down;
    case SOURCE_JOYSTICK_LEFT: return input.joystick->left;
    case SOURCE_JOYSTICK_RIGHT: return input.joystick->right;
    }
    // Unsigned, so a code below the first button wraps to a huge number and fails the same test as
    // one that is too high.
    uint32_t button = source - SOURCE_JOYSTICK_BUTTON;
    return button < JOYSTICK_BUTTON_COUNT && input.joystick->buttons[button];
}

bool source_active(uint32_t source) {
    // An unbound bit holds SOURCE_NONE and is looked up here as key 0, so it stays off only while
    // that entry of the keyboard state isn't down.
    if (source <= SOURCE_LAST_KEY) return input_key_down(source);
    return input_mouse_button(source) || joystick_source_active(source);
}

// The mouse reports movement, which is added to the position kept in the context. On a display 640
// wide, 630 + 50 ends at 639. The display must be at least 1 by 1, as clamp needs its limits in
// order.
void move_cursor(const MouseState& mouse, EngineContext& ctx) {
    ctx.mouse_x = std::clamp(ctx.mouse_x + mouse.x, 0, ctx.display_width - 1);
    ctx.mouse_y = std::clamp(ctx.mouse_y + mouse.y, 0, ctx.display_height - 1);
    input.cursor = {ctx.mouse_x, ctx.mouse_y};
}

// With timing 200/50, a press fires at once, holding fires again after 200 ms and then every 50 ms
// or more. Any new press starts the long delay over for all held buttons.
void step_repeat(Repeat& repeat) {
    uint32_t now = clock_ms();
    // The unsigned difference stays right when the 32-bit millisecond count wraps around.
    repeat.elapsed_ms += now - repeat.last_ms;
    repeat.last_ms = now;
    repeat.fired = input.pressed || (input.held && repeat.elapsed_ms >= repeat.threshold_ms);
    if (!repeat.fired) return;
    repeat.threshold_ms = input.pressed ? repeat.timing.first_delay_ms : repeat.timing.interval_ms;
    // Starts from 0 without carrying over what was too much: at 16 ms a frame, an interval of 50
    // fires every 64 ms.
    repeat.elapsed_ms = 0;
}

// Flags a direction once the summed movement passes the threshold. With an interval of 50, a sum
// of -20 sets `backward`, and also as a repeat if 50 ms have passed on the timer that the buttons
// use. The sum then starts over, whether or not the repeat was flagged.
void flag_mouse_direction(int& moved, MouseFlag backward, MouseFlag forward) {
    if (std::abs(moved) <= MOUSE_MOVE_THRESHOLD) return;
    MouseFlag direction = moved < 0 ? backward : forward;
    input.mouse_flags |= direction;
    int interval = input.repeat.timing.interval_ms;
    // Without auto-repeat the sum is left as it is; input_mouse_poll clears it at its next start.
    if (interval == 0) return;
    if (std::abs(moved) >= MOUSE_MOVE_CAP || input.repeat.elapsed_ms >= interval) input.mouse_repeat_flags |= direction;
    moved = 0;
}

}  // namespace

void input_start(EngineContext& ctx) {
    input.held = input.pressed = input.held_on_devices = 0;
    input.ctx = &ctx;
    input_create();
    input_bind_defaults();
    // Keeps the time before the start from counting as time that a button was held.
    input.repeat.last_ms = clock_ms();
    input.repeat.elapsed_ms = 0;
}

void input_stop() {
    input_destroy();
    // From here on input_set_mouse_position does nothing, and no pointer to the context is left
    // behind.
    input.ctx = nullptr;
}

void input_map_frame(EngineContext& ctx) {
    // The snapshots come first, because source_active reads them and not the devices.
    input.mouse = input_mouse_state();
    input.keyboard = input_keyboard_state();
    input.joystick = input_joystick_state();
    input.ctx = &ctx;
    if (input.mouse) move_cursor(*input.mouse, ctx);

    uint32_t held = 0;
    for (const auto& row : input.map)
        for (size_t bit = 0; bit < row.size(); bit++)
            if (source_active(row[bit])) held |= 1u << bit;
    // Compared with the devices' last mask, not with `held`, which input_override may have
    // changed. If 0x20 stays down through an override with 0, `held` would make it look newly
    // pressed in the next frame.
    input.pressed = held & ~input.held_on_devices;
    input.held = input.held_on_devices = held;

    // Must follow the masks, since step_repeat decides by `pressed` and `held`.
    if (input.repeat.timing.interval_ms != 0) step_repeat(input.repeat);
}

uint32_t input_held(uint32_t mask) { return input.held & mask; }
uint32_t input_pressed(uint32_t mask) { return input.pressed & mask; }

uint32_t input_repeat(uint32_t mask) {
    // With auto-repeat off this is the same as input_held, in every frame.
    return input.repeat.timing.interval_ms == 0 || input.repeat.fired ? input_held(mask) : 0;
}

void input_override(uint32_t buttons) {
    input.held = input.pressed = buttons;
    input.repeat.fired = buttons != 0;
}

void input_set_repeat(int first_delay_ms, int interval_ms) { input.repeat.timing = {first_delay_ms, interval_ms}; }
RepeatTiming input_get_repeat() { return input.repeat.timing; }
void input_clear_repeat_timer() { input.repeat.elapsed_ms = 0; }

void input_repeat_reset() {
    input_set_repeat(0, 0);
    input_clear_repeat_timer();
}

bool input_key_down(uint32_t scan_code) {
    // No keyboard state, or a code beyond its size, reads as a key that is up.
    return input.keyboard && scan_code < input.keyboard->size() && ((*input.keyboard)[scan_code] & DEVICE_DOWN);
}

bool input_mouse_button(uint32_t source) {
    uint32_t button = source - SOURCE_MOUSE_BUTTON;
    return input.mouse && button < MOUSE_BUTTON_COUNT && (input.mouse->buttons[button] & DEVICE_DOWN);
}

// Tries the buffered key events first, then the mouse, then the joystick. Key events are used up
// as far as the first one that is a key going down.
uint32_t input_first_source() {
    // The count is taken once, so events that arrive meanwhile can't prolong the loop.
    for (int left = input_keyboard_event_count(); left > 0; left--) {
        std::optional<DeviceEvent> event = input_keyboard_next_event();
        if (event && (event->data & DEVICE_DOWN)) return event->object;
    }
    // These flags come from the last input_mouse_poll, not from this frame's snapshot. The shift
    // binds before the &, so button 1 tests 0x20.
    for (uint32_t button = 0; button < MOUSE_BUTTON_COUNT; button++)
        if (input.mouse_flags & MOUSE_FLAG_BUTTON_0 << button) return SOURCE_MOUSE_BUTTON + button;

    // These have bits of their own in the default map, and so count only as they go down.
    constexpr std::pair<uint32_t, uint32_t> BY_BUTTON[] = {
        {BUTTON_CURSOR_UP, SOURCE_JOYSTICK_UP},     {BUTTON_CURSOR_DOWN, SOURCE_JOYSTICK_DOWN},
        {BUTTON_CURSOR_LEFT, SOURCE_JOYSTICK_LEFT}, {BUTTON_CURSOR_RIGHT, SOURCE_JOYSTICK_RIGHT},
        {BUTTON_JOYSTICK_1, joystick_button(1)},    {BUTTON_JOYSTICK_3, joystick_button(3)},
    };
    for (auto [button, source] : BY_BUTTON)
        if (input_pressed(button)) return source;
    // Buttons 1 and 3 are left out because they were handled above. These count for as long as
    // they are down.
    for (uint32_t number : {2, 4, 5, 6, 7, 8, 9, 10})
        if (joystick_source_active(joystick_button(number))) return joystick_button(number);
    return SOURCE_NONE;
}

const MousePosition& input_mouse_position() { return input.cursor; }

// A negative coordinate refuses both, but one that is too large is skipped alone: on a 640 by 480
// display, (700, 100) changes only y.
void input_set_mouse_position(int x, int y) {
    if (x < 0 || y < 0 || !input.ctx) return;
    if (x <= input.ctx->display_width) input.cursor.x = input.ctx->mouse_x = x;
    if (y <= input.ctx->display_height) input.cursor.y = input.ctx->mouse_y = y;
}

uint32_t input_mouse_poll() {
    input.mouse_flags = input.mouse_repeat_flags = 0;
    // With auto-repeat on the sums carry over, so slow movement adds up: 10 and 10 again pass the
    // threshold of 15 in the second poll.
    if (input.repeat.timing.interval_ms == 0) input.mouse_moved_x = input.mouse_moved_y = 0;
    while (std::optional<DeviceEvent> event = input_mouse_next_event()) {
        if (event->object == MOUSE_X) input.mouse_moved_x += event->data;
        if (event->object == MOUSE_Y) input.mouse_moved_y += event->data;
        uint32_t button = event->object - MOUSE_BUTTON_0;
        if (button < MOUSE_BUTTON_COUNT && (event->data & DEVICE_DOWN))
            input.mouse_flags |= MOUSE_FLAG_BUTTON_0 << button;
    }
    flag_mouse_direction(input.mouse_moved_x, MOUSE_FLAG_LEFT, MOUSE_FLAG_RIGHT);
    flag_mouse_direction(input.mouse_moved_y, MOUSE_FLAG_UP, MOUSE_FLAG_DOWN);
    return input.mouse_flags;
}

uint32_t input_mouse_flags() { return input.mouse_flags; }
uint32_t input_mouse_repeat_flags() { return input.mouse_repeat_flags; }

// The live map, not a copy: what is written to it counts from the next input_map_frame on.
ButtonMap& input_button_map() { return input.map; }

void input_bind(int row, uint32_t button, uint32_t source) {
    // The index of the highest set bit, so 0x20 gives 5. A button of 0 becomes a huge index, which
    // the bounds test refuses, as it does a negative row after the cast.
    size_t bit = std::bit_width(button) - 1;
    if (static_cast<size_t>(row) < input.map.size() && bit < input.map[row].size()) input.map[row][bit] = source;
}

void input_bind_defaults() {
    // Row 2 has no defaults, so only this empties it.
    input.map = {};
    input_bind_keypad();
    input_bind_joystick();
    for (const Binding& binding : PROGRAM_BINDINGS) {
        input_bind(0, binding.button, binding.row_0);
        input_bind(1, binding.button, binding.row_1);
    }
}

// Replaces just the pad's bits in row 0. The program's buttons from bit 16 up and the other rows
// keep their sources, and input_bind_joystick does the same for row 1.
void input_bind_keypad() {
    for (const Binding& binding : PAD_BINDINGS) input_bind(0, binding.button, binding.row_0);
}

void input_bind_joystick() {
    for (const Binding& binding : PAD_BINDINGS) input_bind(1, binding.button, binding.row_1);
}
