/*
 * Asks the yes-or-no question with the cursor on the first answer; confirming stores the answer,
 * closes the window and gives up the focus, and there is no cancelling.
 */
#include "battle/menu/prompt.h"

#include "battle/menu/windows.h"
#include "battle/rules/prompts.h"
#include "ui/input.h"

void bmw_yes_no_open() {
    btlmenu_answer_cursor = TWO_ANSWERS;
    bmenu_turn_windows_close();
}

void bmw_yes_no_update() {
    if (!bmenu_has_input(BMWIN_YES_NO)) return;
    win_list_step(btlmenu_answer_cursor);
    if (!menu_key_pressed_only(BUTTON_CONFIRM)) return;
    btl_prompt_answer_set(btlmenu_answer_cursor.column == 0);
    bmenu_window_close(BMWIN_YES_NO);
    btlmenu_window_selector = FOCUS_NONE;
}
