/*
 * Runs the exchange of orbs as a small state machine over the shared orb_exchange, which the
 * drawing code reads. orb_exchange_enter must succeed first, since it builds the cursors; after
 * that each orb_exchange_update does one thing, either carrying a scroll on or answering a button.
 * The first confirm stores the hand's place in `held`, and the second swaps what is there with
 * what the hand has reached. Changes go straight into the save record, so cancelling drops only
 * the hold and undoes no earlier swap.
 */
#include "menu/screens/orb_exchange.h"

#include "menu/screens/controls.h"
#include "party/orb_moves.h"
#include "party/party.h"

namespace {

using enum ExchangeFocus;

OrbExchange& exchange = orb_exchange;

constexpr int SCROLL_STEPS = 8;

OrbRow row_at(int character, int line) { return orb_row_of(exchange.character(character), line - EXCHANGE_WEAPON); }

ExchangePlace place_of_the_hand() {
    if (exchange.focus == Lines) return {exchange.windows.list_row(), exchange.lines.row, std::nullopt};
    return {exchange.windows.list_row(), EXCHANGE_WEAPON + exchange.slots.row, exchange.slots.column};
}

// Null where the equipment has none.
OrbSlot* slot_at(ExchangePlace place) {
    OrbRow row = row_at(place.character, place.line);
    return row.kinds[*place.slot] ? &row.orbs[*place.slot] : nullptr;
}

// The hand enters the list only while holding a slot, so letting go there has to send it back to
// the slots.
void let_go() {
    exchange.held.reset();
    if (exchange.focus == List) exchange.focus = Slots;
}

// A whole line can be held whatever is in it, but a slot must exist on the equipment. put_down
// relies on that when it follows slot_at(held) without a check.
void pick_up() {
    ExchangePlace place = place_of_the_hand();
    if (place.slot && !slot_at(place)) return menu_refuse();
    if (place.slot) snd_play_effect(MENU_SOUND_CURSOR);
    exchange.held = place;
}

// A refusal returns before let_go, so the hold stays and the player can try another place.
void put_down(ExchangePlace held) {
    const ExchangePlace here = place_of_the_hand();
    if (held.slot) {
        // An empty entry in the list is a fair target too: the swap then moves the orb out and
        // leaves the slot empty.
        OrbSlot* target = exchange.focus == List ? &save_record.orbs[exchange.list.list_row()] : slot_at(here);
        if (!target) return menu_refuse();
        // A name stands for both rows and pairs only with another name. Weapon and armour lines
        // may be exchanged with each other.
        std::swap(*slot_at(held), *target);
    } else if ((held.line == EXCHANGE_NAME) != (here.line == EXCHANGE_NAME)) {
        return menu_refuse();
    } else if (held.line == EXCHANGE_NAME) {
        for (int line : {EXCHANGE_WEAPON, EXCHANGE_ARMOUR})
            orb_row_exchange(row_at(held.character, line), row_at(here.character, line));
    } else {
        orb_row_exchange(row_at(held.character, held.line), row_at(here.character, here.line));
    }
    let_go();
}

void take_out() {
    OrbSlot* slot = slot_at(place_of_the_hand());
    snd_play_effect(slot && orb_take_out(*slot) ? MENU_SOUND_FITTED : MENU_SOUND_REFUSE);
}

// From the last line of a character's window to the first of the next, or back.
void go_to_neighbour(ListCursor& inside, int way) {
    ListCursor& windows = exchange.windows;
    int next = windows.list_row() + way;
    if (next < 0 || next >= windows.total_rows) return;
    snd_play_effect(MENU_SOUND_CURSOR);
    // Going down enters the next window at its first row, going up at its last.
    inside.row = way > 0 ? 0 : inside.total_rows - 1;

    if (windows.row + way >= 0 && windows.row + way < windows.visible_rows) {
        windows.row += way;
    } else if (way > 0) {
        // Down and up take equally long. Down counts from -1 to -8 and moves first_row at the end;
        // up moves first_row at once and counts from -7 to 0.
        windows.scroll_state = LIST_SCROLLING_DOWN;
        windows.scroll_counter = -1;
    } else {
        windows.scroll_state = LIST_SCROLLING_UP;
        windows.scroll_counter = 1 - SCROLL_STEPS;
        windows.first_row--;
    }
}

void scroll_on(ListCursor& windows) {
    windows.scroll_counter += windows.scroll_state == LIST_SCROLLING_UP ? 1 : -1;
    if (windows.scroll_counter == -SCROLL_STEPS) windows.first_row++;
    // -8 becomes 0 and ends the scroll, while -3 stays -3, as the remainder keeps its sign.
    windows.scroll_counter %= SCROLL_STEPS;
    if (windows.scroll_counter == 0) windows.scroll_state = LIST_STILL;
}

// Where the cursor can't follow a button, the hand leaves the slots. It goes left only empty, and right only holding.
void move_among_slots() {
    ListCursor& slots = exchange.slots;
    const ListCursor before = slots;
    win_list_step(slots);
    // A step inside the window uses the button up. Only a cursor stopped at the edge lets the same
    // press lead out of the slots.
    if (slots != before) return;
    if (int way = menu_way_down()) return go_to_neighbour(slots, way);
    if (menu_way_across() > 0 && exchange.held) return menu_go_on(exchange.focus, List);
    if (menu_way_across() < 0 && !exchange.held) {
        exchange.lines.row = EXCHANGE_WEAPON + slots.row;
        menu_go_on(exchange.focus, Lines);
    }
}

void move_in_list() {
    win_list_step(exchange.list);
    if (list_still(exchange.list) && menu_key_pressed(BUTTON_LEFT, MOUSE_FLAG_LEFT)) menu_go_on(exchange.focus, Slots);
}

void move_among_lines() {
    ListCursor& lines = exchange.lines;
    const int before = lines.row;
    win_list_step(lines);
    // The name line has no slots to go right to, and a held line keeps the hand among the lines,
    // so a slot is never swapped with a whole line.
    if (menu_key_pressed(BUTTON_RIGHT, MOUSE_FLAG_RIGHT) && lines.row != EXCHANGE_NAME && !exchange.held) {
        exchange.slots.row = lines.row - EXCHANGE_WEAPON;
        menu_go_on(exchange.focus, Slots);
    } else if (int way = menu_way_down(); way && lines.row == before) {
        go_to_neighbour(lines, way);
    }
}

void move_hand() {
    switch (exchange.focus) {
    case Slots: return move_among_slots();
    case List: return move_in_list();
    case Lines: return move_among_lines();
    }
}

}  // namespace

// The hand is where it was left, if that place is still there.
bool orb_exchange_enter() {
    // Copied before the assignment below wipes it. With nobody available the old state is left as
    // it was.
    const OrbExchange last = exchange;
    const std::vector<int> characters = party_available_characters();
    if (characters.empty()) return false;
    exchange = {.characters = characters,
                .windows = list_scrolling(EXCHANGE_WINDOWS, characters.size()),
                .slots = list_grid(EQUIPMENT_ORB_SLOTS, ORB_ROWS, false),
                .list = list_scrolling(10, save_record.orbs.size()),
                .lines = list_grid(1, EXCHANGE_ARMOUR + 1, false)};

    ListCursor& windows = exchange.windows;
    // Both the row and the scroll position must still fit: with four windows showing, a first_row
    // of 3 needs seven characters. Otherwise the hand starts at the top.
    if (last.windows.row < windows.visible_rows &&
        last.windows.first_row + windows.visible_rows <= windows.total_rows) {
        windows.row = last.windows.row;
        windows.first_row = last.windows.first_row;
        exchange.focus = last.focus == Lines ? Lines : Slots;
    }
    return true;
}

bool orb_exchange_update() {
    // Scrolls come before any button, so nothing is picked up or put down while the rows are
    // between two places.
    if (!list_still(exchange.windows)) {
        scroll_on(exchange.windows);
    } else if (!list_still(exchange.list)) {
        win_list_step(exchange.list);
    } else if (cancel_pressed()) {
        // While something is held, cancel only lets go of it; the next one leaves the exchange.
        if (!exchange.held) return false;
        let_go();
    } else if (menu_key_pressed_only(BUTTON_MENU) && exchange.focus == Slots) {
        take_out();
    } else if (confirm_pressed()) {
        if (exchange.held)
            put_down(*exchange.held);
        else
            pick_up();
    } else {
        move_hand();
    }
    return true;
}
