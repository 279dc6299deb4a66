// What the menu module offers to the screens that run under it. Its callbacks are in menu/service.h.
#pragma once

#include <cstdint>

#include "engine/context.h"
#include "ui/sounds.h"

// The screens of the main menu. Command n of its list opens screen n + 1.
enum MenuScreen : int {
    MENU_SCREEN_MAIN,
    MENU_SCREEN_ITEMS,
    MENU_SCREEN_MAGIC,
    MENU_SCREEN_ORBS,
    MENU_SCREEN_EQUIP,
    MENU_SCREEN_STATUS,
    MENU_SCREEN_LIST6,
    MENU_SCREEN_LIMITS,
    MENU_SCREEN_CONFIG,
    MENU_SCREEN_FORMATION,
    MENU_SCREEN_SAVE,
    MENU_SCREEN_EMPTY,
    MENU_SCREEN_LIST12,
};

struct MenuState {
    bool leave_request = false;     // the module hands the game back at the end of this frame
    bool return_by_battle = false;  // and then to the mode that the battle has chosen
    bool new_game_chosen = false;
    bool portraits_all = false;  // the nine characters' portraits are drawn in place of the party's
    bool clear_screen = false;
    bool frame_skip_allowed = true;

    MenuScreen current_screen = MENU_SCREEN_MAIN, previous_screen = MENU_SCREEN_MAIN;
    int selected_member = 0;  // the party row that a screen was opened for
    bool orb_command_shown = false;
};
inline MenuState menu_state;

inline void menu_set_clear_screen(bool on) { menu_state.clear_screen = on; }
inline void menu_set_frame_skip(bool allowed) { menu_state.frame_skip_allowed = allowed; }
inline bool menu_frame_skip_allowed() { return menu_state.frame_skip_allowed; }

void menu_party_portraits_load();
void party_refresh_with_portraits();  // after a change of the party while the menu shows it

// Whether the nine characters' portraits are drawn in place of the party's.
inline bool menu_shows_all_portraits() {
    return menu_state.portraits_all || menu_state.current_screen == MENU_SCREEN_FORMATION;
}

// The auto-repeat that all screens expect.
void menu_input_repeat_set();
