// A list screen without content, which can only be left, and one without anything.
#include "menu/main_menu.h"
#include "menu/screens/screens.h"
#include "menu/texts.h"
#include "ui/input.h"
#include "ui/list_cursor.h"
#include "ui/text.h"
#include "ui/window.h"

namespace {

constexpr WinRect TITLE_WINDOW = {0, 0, 640, 51}, LIST_WINDOW = {0, 51, 640, 429};

ListCursor cursor;

// Both list screens share this cursor. It is made anew on every entry, so neither finds the hand
// where the other left it.
void placeholder_screen_enter() { cursor = list_of_rows(3); }

void placeholder_screen_update(int) {
    const Layout& layout = HI;
    menu_command_window(layout);
    // The hand stands at 51 + 32 = 83 for row 0 and at 147 for row 1.
    win_hand_cursor(layout, at(layout, {0, LIST_WINDOW.y + 32 + 64 * cursor.row}), 0);
    win_text(layout, at(layout, {16, 11}), MENU_TEXTS.placeholder_title, INK_WHITE, 0);
    for (WinRect window : {TITLE_WINDOW, LIST_WINDOW}) win_frame(layout, at(layout, window), 0);

    // Everything is drawn before this return, so the screen shows while the command window is
    // still moving, but the buttons count only once it has collapsed.
    if (menu_command_state() != COMMAND_COLLAPSED) return;
    win_list_step(cursor);
    if (menu_key_repeat_only(BUTTON_CANCEL)) menu_screen_close();
}

void empty_screen_enter() {}
void empty_screen_update(int) {}

}  // namespace

// No command of the main menu opens these.
constinit const ScreenCallbacks LIST6_SCREEN = {placeholder_screen_enter, placeholder_screen_update};
constinit const ScreenCallbacks LIST12_SCREEN = {placeholder_screen_enter, placeholder_screen_update};
constinit const ScreenCallbacks EMPTY_SCREEN = {empty_screen_enter, empty_screen_update};
