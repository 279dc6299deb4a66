// What the screens' logic has in common: cursors, buttons with their sounds, and the way in and out.
#pragma once

#include <algorithm>

#include "menu/module.h"
#include "sound/sound.h"
#include "ui/input.h"
#include "ui/layers.h"
#include "ui/layout.h"
#include "ui/list_cursor.h"

constexpr int MENU_SOUND_HEALED = 263, MENU_SOUND_DEAL = 264, MENU_SOUND_LEARNED = 384, MENU_SOUND_FITTED = 447;

// A list of which `visible` rows are in view, and which turns pages. Its columns run on into each other.
constexpr ListCursor list_scrolling(int visible, int total, int columns = 1) {
    return {.visible_columns = columns,
            .visible_rows = std::min(visible, total),
            .total_columns = columns,
            .total_rows = total,
            .horizontal_mode = columns > 1 ? LIST_RUN_ON : LIST_CLAMP,
            .page_keys = true};
}
constexpr ListCursor list_of_columns(int columns) {
    return {.visible_columns = columns, .total_columns = columns, .horizontal_mode = LIST_WRAP_COLUMNS};
}
constexpr ListCursor list_grid(int columns, int rows, bool wraps) {
    return {.visible_columns = columns,
            .visible_rows = rows,
            .total_columns = columns,
            .total_rows = rows,
            .horizontal_mode = wraps ? LIST_WRAP_COLUMNS : LIST_CLAMP,
            .vertical_mode = wraps ? LIST_WRAP_ROWS : LIST_SCROLL};
}
constexpr ListCursor list_yes_or_no() {
    ListCursor cursor = list_of_rows(2);
    cursor.row = 1;
    return cursor;
}
inline int list_index(const ListCursor& list) { return list.list_row() * list.total_columns + list.column; }
inline bool list_still(const ListCursor& list) { return list.scroll_state == LIST_STILL; }

inline bool confirm_pressed() { return menu_key_pressed_only(BUTTON_CONFIRM); }
inline bool cancel_pressed() { return menu_key_pressed_only(BUTTON_CANCEL); }

// -1, 1, or 0 when neither way fires; with auto-repeat.
int menu_way_across();
int menu_way_down();

inline void menu_refuse() { snd_play_effect(MENU_SOUND_REFUSE); }

template <class State>
void menu_go_on(State& state, State next) {
    snd_play_effect(MENU_SOUND_CURSOR);
    state = next;
}

template <class State>
void menu_go_back(State& state, State next) {
    snd_play_effect(MENU_SOUND_CANCEL);
    state = next;
}

// The page buttons go round the occupied party rows. True when one of them has fired.
bool menu_member_step(int& row);

// ---- A screen of the main menu

// Steps the command window and draws the screen. True when the screen is to read the buttons.
bool menu_screen_show(void (*draw)(int frame), int frame);
void menu_screen_leave();  // with the sound of it
void menu_screen_hand_over(MenuScreen screen, int member_row);

// ---- A screen that a field has asked for

struct MenuVisit {
    bool entered = false;
    FadePhase phase = FadePhase::In;
    int frame = 0;
};
void menu_visit_begin(MenuVisit& visit);
void menu_visit_finish(MenuVisit& visit);                // starts the fade out
bool menu_visit_step(MenuVisit& visit, int fade_speed);  // true in the last step, when the field is called back
void menu_visit_refuse(const char* what, int argument);  // for a request that names nothing
