/*
 * Turns auto-repeating buttons into steps of -1, 0 or 1, and carries screens through their opening
 * and closing. A main menu screen calls menu_screen_show in its update and reads buttons when that
 * returns true. A visit starts with menu_visit_begin and takes one menu_visit_step a frame;
 * menu_visit_finish only turns the phase to fading out, and later steps end it.
 */
#include "menu/screens/controls.h"

#include "engine/log.h"
#include "menu/main_menu.h"
#include "state/save_record.h"

int menu_way_across() {
    return menu_key_repeat(BUTTON_LEFT, MOUSE_FLAG_LEFT) ? -1 : menu_key_repeat(BUTTON_RIGHT, MOUSE_FLAG_RIGHT);
}

int menu_way_down() {
    return menu_key_repeat(BUTTON_UP, MOUSE_FLAG_UP) ? -1 : menu_key_repeat(BUTTON_DOWN, MOUSE_FLAG_DOWN);
}

bool menu_member_step(int& row) {
    int way = menu_key_repeat_only(BUTTON_PAGE_UP) ? -1 : menu_key_repeat_only(BUTTON_PAGE_DOWN);
    for (int tried = 0; way && tried < PARTY_ROWS; tried++) {
        // Adding PARTY_ROWS keeps the remainder from going negative: row 0 with way -1 gives
        // PARTY_ROWS - 1. The loop ends after one full round, so a lone member lands on its own
        // row again.
        row = (row + way + PARTY_ROWS) % PARTY_ROWS;
        if (save_party_member(row)) break;
    }
    return way != 0;
}

bool menu_screen_show(void (*draw)(int frame), int frame) {
    menu_command_window(menu_layout());
    if (menu_draw_enabled()) draw(frame);
    return menu_command_state() == COMMAND_COLLAPSED;
}

void menu_screen_leave() {
    snd_play_effect(MENU_SOUND_CANCEL);
    menu_screen_close();
}

void menu_screen_hand_over(MenuScreen screen, int member_row) {
    snd_play_effect(MENU_SOUND_CURSOR);
    menu_command_set_state(COMMAND_SWITCHING, screen);
    menu_screen_switch(screen);
    menu_state.selected_member = member_row;
}

void menu_visit_begin(MenuVisit& visit) {
    visit = {.entered = true};
    menu_input_repeat_set();
    menu_state.portraits_all = true;
}

void menu_visit_finish(MenuVisit& visit) {
    visit.phase = FadePhase::Out;
    menu_set_frame_skip(false);
}

bool menu_visit_step(MenuVisit& visit, int fade_speed) {
    visit.frame++;
    visit.phase = menu_fade_phase_step(visit.phase, fade_speed);
    if (visit.phase != FadePhase::Finished) return false;
    // Clearing entered lets the next request set the screen up afresh.
    visit.entered = menu_state.portraits_all = false;
    menu_state.leave_request = true;
    return true;
}

void menu_visit_refuse(const char* what, int argument) {
    eng_log("The menu has no %s %d\n", what, argument);
    menu_state.leave_request = true;
}
