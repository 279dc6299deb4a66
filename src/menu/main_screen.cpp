#include "menu/main_screen.h"

#include <utility>

#include "menu/main_menu.h"
#include "menu/texts.h"
#include "party/equip_change.h"
#include "party/party.h"
#include "sound/sound.h"
#include "state/save_vars.h"
#include "ui/input.h"

namespace {

constexpr int SLIDE_STEP = 3;

void open_chosen_screen() {
    auto screen = static_cast<MenuScreen>(main_screen.commands.row + 1);
    snd_play_effect(screen == MENU_SCREEN_FORMATION ? MENU_SOUND_FORMATION : MENU_SOUND_CURSOR);
    menu_command_set_state(COMMAND_OPENING, screen);
    menu_screen_switch(screen);
}

void confirm_command() {
    int command = main_screen.commands.row;
    if (!menu_command_shown(command) || menu_command_greyed(command)) return;
    switch (command) {
    case MENU_COMMAND_ITEMS:
    case MENU_COMMAND_CONFIG:
    case MENU_COMMAND_FORMATION:
    case MENU_COMMAND_SAVE: open_chosen_screen(); break;
    case MENU_COMMAND_ORDER: main_screen.selection = Selection::Order; break;
    case MENU_COMMAND_QUIT: eng_context_get()->quit_requested = true; break;
    default: snd_play_effect(MENU_SOUND_CURSOR); main_screen.selection = Selection::Member;
    }
}

void confirm_member() {
    int row = main_screen.members.row;
    if (!save_party_member(row)) return snd_play_effect(MENU_SOUND_REFUSE);
    open_chosen_screen();
    menu_state.selected_member = row;
    main_screen.selection = Selection::Command;
}

void exchange_rows(int first, int second) {
    std::swap(save_record.party[first], save_record.party[second]);
    std::swap(party_battle_records[first], party_battle_records[second]);
    std::swap(menu_portrait_batches[first], menu_portrait_batches[second]);
}

// Two rows change places; the same row twice sends its member to the front or to the back.
void confirm_order() {
    int row = main_screen.order.row;
    int first = std::exchange(main_screen.first_pick, NO_PICK);
    if (first == NO_PICK)
        main_screen.first_pick = row;
    else if (first != row)
        exchange_rows(first, row);
    else if (CharacterRecord* member = save_party_member(row))
        member->flags ^= CHARACTER_FRONT_ROW;
    else
        return;
    snd_play_effect(MENU_SOUND_CURSOR);
}

void cancel() {
    snd_play_effect(MENU_SOUND_CANCEL);
    if (main_screen.selection == Selection::Command)
        menu_main_close();
    else if (std::exchange(main_screen.first_pick, NO_PICK) == NO_PICK)
        main_screen.selection = Selection::Command;
}

void choose_from(ListCursor& cursor, void (*confirm)()) {
    win_list_step(cursor);
    if (menu_key_pressed_only(BUTTON_CONFIRM))
        confirm();
    else if (menu_key_pressed_only(BUTTON_CANCEL))
        cancel();
}

void read_buttons() {
    switch (main_screen.selection) {
    case Selection::Command: return choose_from(main_screen.commands, confirm_command);
    case Selection::Member: return choose_from(main_screen.members, confirm_member);
    case Selection::Order: return choose_from(main_screen.order, confirm_order);
    }
}

void step_slide() {
    if (main_screen.slide_state == SlideState::In) {
        main_screen.slide -= SLIDE_STEP;
        if (main_screen.slide >= SLIDE_HOME) return;
        main_screen.slide = SLIDE_HOME;
        main_screen.slide_state = SlideState::Still;
    } else if (main_screen.slide_state == SlideState::Out) {
        main_screen.slide += SLIDE_STEP;
        if (main_screen.slide > SLIDE_AWAY) main_screen.slide_state = SlideState::Gone;
    }
}

}  // namespace

bool menu_command_shown(int command) { return command == MENU_COMMAND_QUIT || save_var(VAR_MENU_SHOWN) >> command & 1; }

bool menu_command_greyed(int command) {
    if (command == MENU_COMMAND_QUIT) return false;
    if (equip_locked() && (command == MENU_COMMAND_ITEMS || command == MENU_COMMAND_LIMITS)) return true;
    return save_var(VAR_MENU_GREYED) >> command & 1;
}

void menu_main_enter() {
    main_screen.commands = list_of_rows(MENU_COMMANDS);
    main_screen.members = main_screen.order = list_of_rows(PARTY_ROWS);
    menu_set_clear_screen(true);
}

void menu_main_update(int frame) {
    if (menu_command_state() == COMMAND_LIST && main_screen.slide_state == SlideState::Still) read_buttons();
    menu_main_draw(frame);
    step_slide();
}

void menu_main_close() {
    main_screen.slide_state = SlideState::Out;
    menu_set_frame_skip(false);
}
