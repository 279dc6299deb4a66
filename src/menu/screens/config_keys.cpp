// The panel in which keys and the joystick's buttons are given their tasks.
#include <bit>

#include "engine/input_device.h"
#include "menu/input_config.h"
#include "menu/key_names.h"
#include "menu/screens/config.h"
#include "menu/screens/controls.h"
#include "menu/screens/texts.h"
#include "ui/widgets.h"

namespace {

ConfigScreen& screen = config_screen;

enum KeyDevice { KEYBOARD, JOYSTICK, DEVICES };  // the panel's columns, and rows of the button map

// In the order of words::KEY_BUTTONS.
constexpr Button KEYCFG_ROWS[] = {BUTTON_CONFIRM,   BUTTON_CANCEL, BUTTON_MENU,   BUTTON_SWITCH, BUTTON_PAGE_UP,
                                  BUTTON_PAGE_DOWN, BUTTON_CAMERA, BUTTON_TARGET, BUTTON_ASSIST, BUTTON_PAUSE,
                                  BUTTON_UP,        BUTTON_DOWN,   BUTTON_LEFT,   BUTTON_RIGHT};

uint32_t& entry(int device, int row) { return screen.keys[device][std::countr_zero(uint32_t{KEYCFG_ROWS[row]})]; }

uint32_t read_keyboard() {
    while (std::optional<DeviceEvent> event = input_keyboard_next_event())
        if (event->data & DEVICE_DOWN) return event->object;
    return SOURCE_NONE;
}

// Buttons 1 and 3 count only as they go down, since one of them may have opened the wait.
uint32_t read_joystick() {
    if (menu_key_pressed_only(BUTTON_JOYSTICK_1)) return SOURCE_JOYSTICK_BUTTON;
    if (menu_key_pressed_only(BUTTON_JOYSTICK_3)) return SOURCE_JOYSTICK_BUTTON + 2;
    std::optional<JoystickState> stick = input_joystick_state();
    if (!stick) return SOURCE_NONE;
    const bool ways[] = {stick->up, stick->down, stick->left, stick->right};
    for (uint32_t way = 0; way < std::size(ways); way++)
        if (ways[way]) return SOURCE_JOYSTICK_UP + way;
    for (uint32_t button : {1, 3, 4, 5, 6, 7, 8, 9})
        if (stick->buttons[button]) return SOURCE_JOYSTICK_BUTTON + button;
    return SOURCE_NONE;
}

uint32_t key_read_source(int device) { return device == KEYBOARD ? read_keyboard() : read_joystick(); }

// Whatever had the source gets the one that it replaces.
void bind(uint32_t source) {
    uint32_t& edited = entry(screen.cursor().column, screen.cursor().row);
    const uint32_t old = edited;
    for (int device = 0; device < DEVICES; device++)
        for (int row = 0; row < std::ssize(KEYCFG_ROWS); row++)
            if (entry(device, row) == source) entry(device, row) = old;
    edited = source;
}

// What has been pressed so far is not to be seen again.
void set_waiting(bool waiting, int sound) {
    snd_play_effect(sound);
    screen.waiting_for_key = waiting;
    screen.prompt_frames = 0;
    menu_input_take();
    input_keyboard_flush();
}

void wait_for_source() {
    if (uint32_t source = key_read_source(screen.cursor().column)) {
        bind(source);
        set_waiting(false, MENU_SOUND_CHECKED);
    } else if (menu_key_pressed_only(BUTTON_CANCEL | BUTTON_ESCAPE)) {
        set_waiting(false, MENU_SOUND_CANCEL);  // the other device ends it: this one may not be at hand
    }
}

void keymap_commit() { input_button_map() = keymap_backup = screen.keys; }

}  // namespace

void keycfg_open() {
    menu_go_on(screen.state, CONFIG_STATE_KEYS);
    screen.cursor() = list_grid(DEVICES, std::size(KEYCFG_ROWS), false);
    screen.cursor().vertical_mode = LIST_WRAP_ROWS;
    screen.keys = input_button_map();
    screen.waiting_for_key = false;
    screen.prompt_frames = 0;
}

void keycfg_step() {
    screen.prompt_frames++;
    if (screen.waiting_for_key) return wait_for_source();
    win_list_step(screen.cursor());
    if (confirm_pressed()) {
        set_waiting(true, MENU_SOUND_CURSOR);
    } else if (cancel_pressed()) {
        keymap_commit();
        menu_input_take();  // a key that is down may be another button now
        menu_go_back(screen.state, CONFIG_STATE_ROWS);
    }
}

void keycfg_draw(const MenuPen& pen) {
    constexpr Spot FIRST_ENTRY = {220, 116}, COLUMN_STEP = {220, 0}, ROW_STEP = {0, 24};
    const ListCursor& cursor = screen.cursor();
    pen.label({26, 13}, screen.waiting_for_key ? words::KEY_WAITING[cursor.column]
                                               : words::KEY_PROMPTS[screen.prompt_frames >> 7 & 1]);
    pen.labels({220, 75}, COLUMN_STEP, words::KEY_DEVICES, INK_GREEN);
    pen.labels({40, 116}, ROW_STEP, words::KEY_BUTTONS, INK_PINK);
    for (int device = 0; device < DEVICES; device++)
        for (int row = 0; row < std::ssize(KEYCFG_ROWS); row++)
            pen.label(FIRST_ENTRY + COLUMN_STEP * device + ROW_STEP * row, key_source_name(entry(device, row)));

    const MenuPen chosen = pen.moved(FIRST_ENTRY + COLUMN_STEP * cursor.column + ROW_STEP * cursor.row);
    chosen.hand({-50, 3});
    if (!screen.waiting_for_key) return;
    WinRect highlight = chosen.rect({-4, -2, 6, 24});
    highlight.width += pen.width(key_source_name(entry(cursor.column, cursor.row)));
    win_scroll_knob(pen.layout, highlight, pen.depth + 0.005f);
}
