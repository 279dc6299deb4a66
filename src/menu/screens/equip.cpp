/*
 * Runs the equip screen in two modes: the hand is on the slots or, while choosing is set, on a
 * list of pieces for the current slot. An update draws first, then steps the cursor of the current
 * mode and reads its buttons. Confirming a slot builds the list; fitting a piece or cancelling
 * goes back to the slots.
 */
#include "menu/screens/equip.h"

#include "menu/screens/controls.h"
#include "menu/screens/screens.h"

namespace {

EquipScreen& screen = equip_screen;

constexpr int ROWS_IN_VIEW = 8;

void open_list() {
    screen.fitting = equip_fitting_list(screen.member, screen.slot());
    // An empty list must not open, because choose_piece and the drawing index fitting with the
    // cursor's row unchecked.
    if (screen.fitting.empty() || equip_locked()) return menu_refuse();
    screen.list = list_scrolling(ROWS_IN_VIEW, screen.fitting.size());
    menu_go_on(screen.choosing, true);
}

void take_accessory_off() {
    if (screen.slot() != EQUIP_ACCESSORY || equip_locked()) return;
    snd_play_effect(equip_change(screen.member, EQUIP_ACCESSORY, std::nullopt) ? MENU_SOUND_CANCEL : MENU_SOUND_REFUSE);
}

// After a change of weapon or armour the way out leads by the orbs.
void choose_slot() {
    menu_member_step(screen.member);
    if (menu_key_repeat_only(BUTTON_CANCEL)) {
        if (!screen.orb_slots_changed || !menu_state.orb_command_shown) return menu_screen_leave();
        menu_screen_hand_over(MENU_SCREEN_ORBS, screen.member);
    } else if (menu_key_repeat_only(BUTTON_CONFIRM)) {
        open_list();
    } else if (menu_key_repeat_only(BUTTON_SWITCH)) {
        if (menu_state.orb_command_shown) menu_screen_hand_over(MENU_SCREEN_ORBS, screen.member);
    } else if (menu_key_repeat_only(BUTTON_MENU)) {
        take_accessory_off();
    }
}

void choose_piece() {
    if (menu_key_repeat_only(BUTTON_CONFIRM)) {
        // A refused change returns early, so the list stays open for another choice.
        if (!equip_change(screen.member, screen.slot(), screen.fitting[screen.list.list_row()])) return menu_refuse();
        snd_play_effect(MENU_SOUND_FITTED);
        // Gathered with |= so that a later change of accessory does not clear it; choose_slot
        // reads it on cancel.
        screen.orb_slots_changed |= screen.slot() != EQUIP_ACCESSORY;
        screen.choosing = false;
    } else if (menu_key_repeat_only(BUTTON_CANCEL)) {
        screen.choosing = false;
    }
}

// Assigning the whole struct also clears choosing, orb_slots_changed and the old list.
void equip_screen_enter() { screen = {.member = menu_state.selected_member, .slots = list_of_rows(EQUIP_SLOTS)}; }

void equip_screen_update(int frame) {
    if (!menu_screen_show(equip_screen_draw, frame)) return;
    win_list_step(screen.choosing ? screen.list : screen.slots);
    if (screen.choosing)
        choose_piece();
    else
        choose_slot();
}

}  // namespace

constinit const ScreenCallbacks EQUIP_SCREEN = {equip_screen_enter, equip_screen_update};
