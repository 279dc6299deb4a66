/*
 * Handles the orb screen's input: choosing slots and orbs, looking through commands and abilities,
 * and arranging the list. Each frame orb_screen_update shows the screen and then calls the handler
 * for screen.state, which moves its own cursor and may go on to another state. Every state has its
 * place in screen.cursors, so going back finds the hand where it was. After worn orbs change,
 * party_recompute_all has to run, because the battle records that the check reads depend on them.
 */
#include "menu/screens/orbs.h"

#include "menu/screens/controls.h"
#include "menu/screens/orb_check.h"
#include "menu/screens/orb_exchange.h"
#include "menu/screens/screens.h"
#include "menu/screens/texts.h"
#include "party/equip_change.h"
#include "party/orb_moves.h"
#include "party/party.h"
#include "party/spell_casting.h"
#include "ui/message_box.h"

namespace {

OrbScreen& screen = orb_screen;

// These are the rows of the arrangement menu, so they must keep the order of
// words::ORB_ARRANGEMENTS.
enum Arrangement { SORT, EXCHANGE, TAKE_ALL_OUT, DISCARD };
constexpr int CHARACTER_WHO_SAYS_NO = 10;
constexpr ListCursor ORB_LIST = list_scrolling(10, std::tuple_size_v<decltype(SaveRecord::orbs)>);

// Follows screen.state: once the state changes, the same call answers another cursor.
ListCursor& cursor() { return screen.cursors[screen.state]; }
OrbSlot& listed_orb(OrbScreenState list) { return save_record.orbs[screen.cursors[list].list_row()]; }

// The state has to change first, or the fresh cursor would overwrite the one being left.
void open(OrbScreenState state, const ListCursor& fresh) {
    menu_go_on(screen.state, state);
    cursor() = fresh;
}

// Null where the equipment has none.
OrbSlot* chosen_slot() {
    const ListCursor& grid = screen.cursors[ORB_STATE_SLOTS];
    OrbRow row = orb_row_of(*save_party_member(screen.member), grid.row);
    return row.kinds[grid.column] ? &row.orbs[grid.column] : nullptr;
}

void orbs_changed() {
    snd_play_effect(MENU_SOUND_FITTED);
    party_recompute_all();
}

// The commands stand left of the slots, one in each row.
void cross_over(OrbScreenState to) {
    screen.cursors[to].row = cursor().row;
    screen.state = to;
}

void choose_command() {
    win_list_step(cursor());
    // Cancel doesn't leave the screen from here; it crosses to the slots, and cancel there leaves.
    if (menu_key_repeat_only(BUTTON_CANCEL) || menu_key_pressed(BUTTON_RIGHT, MOUSE_FLAG_RIGHT))
        return cross_over(ORB_STATE_SLOTS);
    if (!confirm_pressed()) return;
    if (cursor().row == ORB_COMMAND_CHECK) {
        int columns = command_columns_of(party_battle_records[screen.member]);
        return open(ORB_STATE_CHECK_COMMANDS, list_grid(columns, COMMANDS_OF_A_COLUMN, true));
    }
    if (equip_locked()) return menu_refuse();
    menu_set_clear_screen(true);
    open(ORB_STATE_ARRANGE, list_of_rows(std::size(words::ORB_ARRANGEMENTS)));
    // The list starts from its top each time the arrangements are opened, but keeps its place when
    // the player goes back and forth between them and discarding.
    screen.cursors[ORB_STATE_DISCARD] = ORB_LIST;
    screen.cursors[ORB_STATE_DISCARD].page_keys = false;
}

// Says no, unless the chosen slot can be changed.
bool slot_is_open() {
    if (chosen_slot() && !equip_locked()) return true;
    if (equip_locked() && save_record.party[screen.member] == CHARACTER_WHO_SAYS_NO)
        menu_msgbox_show(text_from_ascii(words::ORBS_LOCKED), INK_WHITE);
    menu_refuse();
    return false;
}

// Follows chosen_slot without a check, so slot_is_open must have answered yes.
void take_chosen_orb_out() {
    if (!orb_take_out(*chosen_slot())) return menu_refuse();
    orbs_changed();
}

void choose_slot() {
    // Remembered before the step, so that the press that brings the hand from column 1 to 0
    // doesn't cross over to the commands as well.
    bool was_leftmost = cursor().column == 0;
    win_list_step(cursor());
    if (was_leftmost && cursor().column == 0 && menu_key_pressed(BUTTON_LEFT, MOUSE_FLAG_LEFT)) {
        cross_over(ORB_STATE_COMMANDS);
    } else if (confirm_pressed()) {
        // Not open(): the list of orbs keeps the place it had at the last pick.
        if (slot_is_open()) menu_go_on(screen.state, ORB_STATE_PICK);
    } else if (menu_key_pressed_only(BUTTON_MENU)) {
        if (slot_is_open()) take_chosen_orb_out();
    } else if (cancel_pressed()) {
        menu_screen_leave();
    } else if (menu_key_pressed_only(BUTTON_SWITCH)) {
        menu_screen_hand_over(MENU_SCREEN_EQUIP, screen.member);
    }
}

void pick_orb() {
    win_list_step(cursor());
    if (!list_still(cursor())) return;
    if (confirm_pressed()) {
        // The slot's old orb goes to the entry the new one came from, so neither is lost. Picking
        // an empty entry empties the slot.
        std::swap(*chosen_slot(), listed_orb(ORB_STATE_PICK));
        screen.state = ORB_STATE_SLOTS;
        orbs_changed();
    } else if (cancel_pressed()) {
        menu_go_back(screen.state, ORB_STATE_SLOTS);
    }
}

// The hand goes on in its direction over the places without a command.
void step_command_grid() {
    ListCursor& grid = cursor();
    const ListCursor before = grid;
    win_list_step(grid);
    // The size is added so that a step back doesn't make the remainder negative. With three
    // columns, 1 to 0 gives -1 + 3 = 2, and the next try goes from 0 to 2.
    int across = grid.column - before.column + grid.total_columns, down = grid.row - before.row + grid.total_rows;
    for (int tried = 0; tried < COMMANDS_OF_A_COLUMN && screen.checked_command().unplaced; tried++) {
        grid.column = (grid.column + across) % grid.total_columns;
        grid.row = (grid.row + down) % grid.total_rows;
    }
    // When the tries run out, or the hand hasn't moved from a place without a command, it goes to
    // the first place.
    if (screen.checked_command().unplaced) grid.column = grid.row = 0;
}

void check_commands() {
    step_command_grid();
    if (confirm_pressed()) {
        std::optional<TextKind> list = ability_list_of(screen.checked_command());
        if (!list) return snd_play_effect(MENU_SOUND_CURSOR);
        if (list == TEXT_SPELL) spell_wide_counts_trim();
        // Kept for the drawing, which needs the kind of list as well as its cursor.
        screen.checked_list = *list;
        open(ORB_STATE_CHECK_LIST, orb_check_cursor(*list));
    } else if (cancel_pressed()) {
        menu_go_back(screen.state, ORB_STATE_COMMANDS);
    }
}

void check_list() {
    win_list_step(cursor());
    if (list_still(cursor()) && cancel_pressed()) menu_go_back(screen.state, ORB_STATE_CHECK_COMMANDS);
}

void arrange() {
    switch (cursor().row) {
    case SORT: orb_list_sort(); return snd_play_effect(MENU_SOUND_CURSOR);
    case EXCHANGE:
        // Has to come before the change of state, since it builds the cursors the exchange runs
        // on.
        if (!orb_exchange_enter()) return menu_refuse();
        return menu_go_on(screen.state, ORB_STATE_EXCHANGE);
    case TAKE_ALL_OUT: orb_take_all_out(*save_party_member(screen.member)); return orbs_changed();
    case DISCARD: return menu_go_on(screen.state, ORB_STATE_DISCARD);
    }
}

void choose_arrangement() {
    win_list_step(cursor());
    if (confirm_pressed())
        arrange();
    else if (cancel_pressed())
        menu_go_back(screen.state, ORB_STATE_COMMANDS);
}

void ask_before_discarding() {
    if (listed_orb(ORB_STATE_DISCARD) == ORB_SLOT_EMPTY) return menu_refuse();
    open(ORB_STATE_QUESTION, list_yes_or_no());
}

void choose_discard() {
    win_list_step(cursor());
    // Confirm waits until the list has stopped, so the question is about an entry at rest. Cancel
    // needn't wait.
    if (confirm_pressed() && list_still(cursor()))
        ask_before_discarding();
    else if (cancel_pressed())
        menu_go_back(screen.state, ORB_STATE_ARRANGE);
}

void answer_question() {
    win_list_step(cursor());
    if (confirm_pressed()) {
        // Row 0 is yes. The entry is emptied where it stands and the list doesn't close up, so the
        // other orbs keep their places.
        if (cursor().row == 0) listed_orb(ORB_STATE_DISCARD) = ORB_SLOT_EMPTY;
        menu_go_on(screen.state, ORB_STATE_DISCARD);
    } else if (cancel_pressed()) {
        menu_go_back(screen.state, ORB_STATE_DISCARD);
    }
}

// Swaps made in the exchange don't recompute the party one by one; it is done once here, when the
// player leaves.
void exchange() {
    if (orb_exchange_update()) return;
    menu_set_clear_screen(true);
    menu_go_back(screen.state, ORB_STATE_ARRANGE);
    party_recompute_all();
}

// Indexed by OrbScreenState, so the order must match the enum. A state added without a handler
// would leave a null pointer at the end.
constexpr std::array<void (*)(), ORB_STATES> HANDLERS = {choose_command, choose_slot,     pick_orb,
                                                         check_commands, check_list,      choose_arrangement,
                                                         choose_discard, answer_question, exchange};

void orb_screen_enter() {
    // Resets every cursor and starts at the slots. The cursors not set below are made by open()
    // when their state is entered.
    screen = {.member = menu_state.selected_member};
    screen.cursors[ORB_STATE_COMMANDS] = list_of_rows(std::size(words::ORB_COMMANDS));
    screen.cursors[ORB_STATE_SLOTS] = list_grid(EQUIPMENT_ORB_SLOTS, ORB_ROWS, false);
    screen.cursors[ORB_STATE_PICK] = screen.cursors[ORB_STATE_DISCARD] = ORB_LIST;
    party_recompute_all();
}

void orb_screen_update(int frame) {
    auto draw = screen.state == ORB_STATE_EXCHANGE ? orb_exchange_draw : orb_screen_draw;
    // While a message box is up the screen is still drawn, but no handler runs, so one press can't
    // answer both.
    if (!menu_screen_show(draw, frame) || menu_msgbox_state() != MSGBOX_IDLE) return;
    // Only these states let the player change member. In the others the choice under way, such as
    // a slot being filled, belongs to the present one.
    if (screen.state == ORB_STATE_COMMANDS || screen.state == ORB_STATE_SLOTS || screen.state == ORB_STATE_ARRANGE)
        menu_member_step(screen.member);
    HANDLERS[screen.state]();
}

}  // namespace

constinit const ScreenCallbacks ORB_SCREEN = {orb_screen_enter, orb_screen_update};
