/*
 * Exchanges characters between the party's rows and a reserve grid, as a main menu screen or as a
 * visit for a field. Entering recomputes the characters, fills the reserve with those available
 * outside the party and fixes the head count needed to leave. Both ways in share read_buttons,
 * which moves the hand, picks and swaps, or tries to finish. Swaps write straight into
 * save_record.party, so cancelling drops a pick but undoes no exchange.
 */
#include "menu/screens/formation.h"

#include <utility>

#include "menu/screens/screens.h"
#include "party/party.h"
#include "ui/textures.h"

namespace {

FormationScreen& screen = formation_screen;

constexpr int FADE_SPEED = 15;
constexpr int FIRST_SPECIAL_MODE = 4, SPECIAL_MODE_OF_TWO = 8;

bool is_somebody(int id) { return save_character(id) != nullptr; }
// The test for somebody comes first, so an empty place's id is never used as a shift count.
// Character 2 is locked when the mask has the bit of value 4.
bool is_locked(int id) { return is_somebody(id) && save_record.locked_mask >> id & 1; }
int members() { return std::ranges::count_if(save_record.party, is_somebody); }

// What is asked for is held to what can be done, or the screen could never be left.
int attainable(int wanted) {
    int on_hand =
        members() + std::ranges::count_if(screen.reserve, [](int id) { return is_somebody(id) && !is_locked(id); });
    int locked_in = std::ranges::count_if(save_record.party, is_locked);
    int without_a_cell = members() - std::ranges::count(screen.reserve, NO_CHARACTER);
    // The wish is capped by the rows and the people on hand, then raised to those who cannot go:
    // the locked, and members for whom the reserve has no empty cell. Wanting 3 with one member
    // and one free character in reserve gives 2; wanting 1 with two locked in also gives 2.
    return std::max({std::min({wanted, PARTY_ROWS, on_hand}), locked_in, without_a_cell});
}

// The maxima that a record shows are only worked out in a row of the party.
void refresh_all_characters() {
    // Puts one character after another alone into the party and recomputes, then restores the real
    // party and recomputes once more for it.
    const Party party = save_record.party;
    for (uint8_t id = 0; id < CHARACTER_COUNT; id++) {
        save_record.party = {id, NO_CHARACTER, NO_CHARACTER};
        party_recompute_all();
    }
    save_record.party = party;
    party_recompute_all();
}

void formation_screen_enter(bool from_field, int wanted) {
    refresh_all_characters();
    screen = {.from_field = from_field};
    // Unused cells need NO_CHARACTER, since the zero they start with is a character's id.
    screen.reserve.fill(NO_CHARACTER);
    auto cell = screen.reserve.begin();
    for (int id : party_available_characters())
        if (!std::ranges::count(save_record.party, id)) *cell++ = id;
    // Must follow the filling, because attainable counts the reserve.
    screen.required = attainable(wanted);
    menu_portraits_load_all(from_field ? PortraitSet::Characters : PortraitSet::InPlaceOfParty);
}

void move_in_party() {
    if (int way = menu_way_down())
        menu_go_on(screen.party_row, (screen.party_row + way + PARTY_ROWS) % PARTY_ROWS);
    else if (menu_way_across() > 0)
        screen.in_reserve = true;
}

void move_in_reserve() {
    // A vertical step suppresses the horizontal one, so the hand never moves diagonally.
    const int down = menu_way_down(), across = down ? 0 : menu_way_across();
    const int column = screen.reserve_cell % RESERVE_COLUMNS + across;
    const int cell = screen.reserve_cell + RESERVE_COLUMNS * down + across;
    // The column is checked as well as the cell: left from cell 3 gives cell 2, which exists, but
    // column -1, so the hand does not slip to the end of the row above.
    const bool in_grid = column >= 0 && column < RESERVE_COLUMNS && cell >= 0 && cell < CHARACTER_COUNT;
    if (in_grid && cell != screen.reserve_cell) menu_go_on(screen.reserve_cell, cell);
    // A button that is held stops at the grid's edge.
    if (column < 0 && menu_key_pressed(BUTTON_LEFT, MOUSE_FLAG_LEFT)) screen.in_reserve = false;
}

// Picks, or exchanges with what has been picked. The same character twice shows its details.
void pick_or_place() {
    snd_play_effect(MENU_SOUND_CURSOR);
    uint8_t& here = screen.at(screen.hand());
    if (is_locked(here)) return menu_refuse();
    if (!screen.picked) {
        screen.picked = screen.hand();
        return;
    }

    uint8_t& picked = screen.at(*std::exchange(screen.picked, std::nullopt));
    // Ids are compared, so two empty places would match too; is_somebody rules them out. Swapping
    // a character with itself changes nothing.
    screen.showing_detail = picked == here && is_somebody(here);
    std::swap(picked, here);
    party_recompute_all();
}

void finish() {
    // Swaps with empty places change the head count, so it is checked on leaving and not at each
    // swap.
    if (members() != screen.required) return menu_refuse();
    if (screen.from_field) {
        snd_play_effect(MENU_SOUND_CURSOR);
        return menu_visit_finish(screen.visit);
    }
    party_refresh_with_portraits();
    menu_screen_leave();
}

void read_buttons() {
    if (screen.showing_detail) {
        if (confirm_pressed() || cancel_pressed()) menu_go_back(screen.showing_detail, false);
        return;
    }
    if (screen.in_reserve)
        move_in_reserve();
    else
        move_in_party();
    if (confirm_pressed()) {
        pick_or_place();
    } else if (cancel_pressed() && screen.picked) {
        screen.picked.reset();
        if (!screen.in_reserve) snd_play_effect(MENU_SOUND_CANCEL);
    } else if (cancel_pressed() || (screen.from_field && menu_key_pressed_only(BUTTON_PAUSE))) {
        finish();
    }
}

void enter_from_menu() { formation_screen_enter(false, PARTY_ROWS); }

void formation_screen_update(int frame) {
    if (menu_screen_show(formation_screen_draw, frame)) read_buttons();
}

int wanted_by(int argument) {
    // Arguments 1 to 3 ask for that many, 8 for two, and the rest for a full party.
    if (argument == SPECIAL_MODE_OF_TWO) return 2;
    return argument >= 1 && argument < FIRST_SPECIAL_MODE ? argument : PARTY_ROWS;
}

}  // namespace

constinit const ScreenCallbacks FORMATION_SCREEN = {enter_from_menu, formation_screen_update};

void formation_entry_reset() { screen.visit.entered = false; }

void formation_frame(int argument) {
    if (!screen.visit.entered) {
        // Entering resets the whole screen, visit included, so the mode and the visit must be set
        // after it.
        formation_screen_enter(true, wanted_by(argument));
        screen.special_mode = argument >= FIRST_SPECIAL_MODE ? argument : 0;
        menu_visit_begin(screen.visit);
    }
    if (screen.visit.phase == FadePhase::Running) read_buttons();
    if (menu_draw_enabled()) formation_screen_draw(screen.visit.frame);
    if (menu_visit_step(screen.visit, FADE_SPEED)) party_changed();
}
