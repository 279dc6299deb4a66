/*
 * Runs the item screen as a state machine in which screen.state indexes both the cursors and
 * HANDLERS. An update draws, steps the current state's cursor and then calls its handler, which
 * may change the state or leave. From the commands the way leads to the list and on to a target,
 * to the choice of an order and arranging by hand, or to the key items. Items are used and moved
 * directly in save_record.
 */
#include "menu/screens/items.h"

#include <utility>

#include "menu/main_menu.h"
#include "menu/screens/controls.h"
#include "menu/screens/screens.h"
#include "menu/screens/texts.h"
#include "party/inventory.h"
#include "party/item_sort.h"
#include "party/item_use.h"
#include "ui/message_box.h"

namespace {

ItemScreen& screen = item_screen;

// Starting values that are copied into the cursors. The key items have 32 rows of 2, so 64 cells,
// 20 of them in view.
constexpr ListCursor INVENTORY_LIST = list_scrolling(10, INVENTORY_IDS), KEY_ITEM_GRID = list_scrolling(10, 32, 2);

ListCursor& cursor() { return screen.cursors[screen.state]; }
// Reads the list's cursor whatever the state is, so the item stays known while a target is chosen.
InventorySlot chosen_item() { return save_record.items[screen.cursors[ITEM_STATE_LIST].list_row()]; }

void open(ItemScreenState state, const ListCursor& fresh) {
    // The state must change first, because cursor() then refers to the new state's cursor.
    menu_go_on(screen.state, state);
    cursor() = fresh;
}

void choose_command() {
    if (confirm_pressed()) {
        switch (cursor().column) {
        // The list keeps its cursor, so the hand returns to where it was; the other two commands
        // start afresh.
        case ITEM_COMMAND_USE: return menu_go_on(screen.state, ITEM_STATE_LIST);
        case ITEM_COMMAND_SORT: return open(ITEM_STATE_SORT_CHOICE, list_of_rows(ITEM_ORDER_COUNT));
        default: return open(ITEM_STATE_KEY_ITEMS, KEY_ITEM_GRID);
        }
    }
    if (menu_key_repeat_only(BUTTON_CANCEL)) menu_screen_leave();
}

void take_item() {
    int id = inventory_slot_id(chosen_item());
    // The empty test comes first, so the flags are not looked up for an empty slot.
    if (chosen_item() == INVENTORY_SLOT_EMPTY || item_menu_flags(id) & ITEM_NOT_IN_MENU) return menu_refuse();
    if (id != ITEM_OF_THE_STORY && id != ITEM_OF_NEW_BEGINNINGS) return menu_go_on(screen.state, ITEM_STATE_TARGET);

    snd_play_effect(MENU_SOUND_HEALED);
    // This item leaves the screen open, while the story's item closes the screen and the main menu
    // with it.
    if (id == ITEM_OF_NEW_BEGINNINGS) return item_records_reset();
    item_story_use();
    menu_screen_close();
    menu_main_close();
}

void choose_item() {
    // Buttons are ignored until the list has stopped scrolling.
    if (!list_still(cursor())) return;
    if (confirm_pressed())
        take_item();
    else if (cancel_pressed())
        menu_go_back(screen.state, ITEM_STATE_COMMANDS);
}

// The guests answer as the one who has no manual.
void answer(int row, words::Label words::ManualAnswers::*which, int sound) {
    size_t character = save_record.party[row];
    // Ids beyond the table share one entry, which keeps the index in range; `which` then selects
    // the answer within the entry.
    if (character >= std::size(words::MANUAL_ANSWERS)) character = words::READS_NO_MANUALS;
    menu_msgbox_show(text_from_ascii(words::MANUAL_ANSWERS[character].*which), INK_WHITE);
    snd_play_effect(sound);
}

void use_on(int row) {
    using words::ManualAnswers;
    // Read before item_use, which may empty the slot.
    int id = inventory_slot_id(chosen_item());
    switch (item_use(id, row)) {
    case ItemOutcome::Nothing: break;
    case ItemOutcome::Refused: menu_refuse(); break;
    case ItemOutcome::Used: snd_play_effect(MENU_SOUND_HEALED); break;
    case ItemOutcome::Learned: answer(row, &ManualAnswers::learned, MENU_SOUND_LEARNED); break;
    case ItemOutcome::NotReady: answer(row, &ManualAnswers::not_ready, MENU_SOUND_REFUSE); break;
    case ItemOutcome::WrongCharacter: answer(row, &ManualAnswers::not_mine, MENU_SOUND_REFUSE); break;
    }
    // With the last one gone there is nothing left to aim, so the hand goes back to the list.
    // Otherwise the target stays open for another use.
    if (chosen_item() == INVENTORY_SLOT_EMPTY) screen.state = ITEM_STATE_LIST;
}

void choose_target() {
    if (confirm_pressed())
        use_on(cursor().row);
    else if (menu_key_repeat_only(BUTTON_CANCEL))
        menu_go_back(screen.state, ITEM_STATE_LIST);
}

void back_on_cancel() {
    if (cancel_pressed()) menu_go_back(screen.state, ITEM_STATE_COMMANDS);
}

void choose_order() {
    if (!confirm_pressed()) return back_on_cancel();
    if (cursor().row == ITEM_ORDER_BY_HAND) {
        // Cancelling out of arranging leaves a pick behind, so it is dropped here before the next
        // round.
        screen.picked.reset();
        return open(ITEM_STATE_ARRANGE, INVENTORY_LIST);
    }
    item_sort(cursor().row);
    menu_go_on(screen.state, ITEM_STATE_COMMANDS);
}

void arrange() {
    if (!confirm_pressed()) return back_on_cancel();
    snd_play_effect(MENU_SOUND_CURSOR);
    // The first confirm marks a row and the second swaps: 3 and then 7 exchanges slots 3 and 7 and
    // clears the mark. The same row twice changes nothing.
    if (std::optional<int> picked = std::exchange(screen.picked, std::nullopt))
        std::swap(save_record.items[*picked], save_record.items[cursor().list_row()]);
    else
        screen.picked = cursor().list_row();
}

// The order must follow the values of ItemScreenState. Key items can only be looked at, so their
// handler just goes back.
constexpr std::array<void (*)(), ITEM_STATES> HANDLERS = {choose_command, choose_item,  choose_target,
                                                          back_on_cancel, choose_order, arrange};

void item_screen_enter() {
    // Resets everything. The cursors for choosing an order and arranging are not set here, since
    // open() supplies them.
    screen = {.key_items = item_key_list_build()};
    screen.cursors[ITEM_STATE_COMMANDS] = list_of_columns(std::size(words::ITEM_COMMANDS));
    screen.cursors[ITEM_STATE_LIST] = INVENTORY_LIST;
    screen.cursors[ITEM_STATE_TARGET] = list_of_rows(PARTY_ROWS);
    screen.cursors[ITEM_STATE_KEY_ITEMS] = KEY_ITEM_GRID;
}

void item_screen_update(int frame) {
    if (!menu_screen_show(item_screen_draw, frame)) return;
    // Stepping before the handler makes a confirm act on the row the hand has just reached.
    win_list_step(cursor());
    HANDLERS[screen.state]();
}

}  // namespace

constinit const ScreenCallbacks ITEMS_SCREEN = {item_screen_enter, item_screen_update};
