#include "ui/list_cursor.h"

#include <algorithm>

#include "sound/sound.h"
#include "ui/input.h"
#include "ui/sounds.h"

namespace {

struct ListManner {
    int scroll_frames;
    bool mouse;
    bool always_pages;
    bool wraps_slots;
};
constexpr ListManner USUAL_LIST = {.scroll_frames = 3, .mouse = true, .always_pages = false, .wraps_slots = false};
constexpr ListManner SLOT_LIST = {.scroll_frames = 7, .mouse = false, .always_pages = true, .wraps_slots = true};

int last_first_row(const ListCursor& cursor) { return cursor.total_rows - cursor.visible_rows; }

// Upwards the first row changes at the start of a scroll and downwards at its end, so the counter is never positive.
void advance_scroll(ListCursor& cursor, const ListManner& manner) {
    if (cursor.scroll_state == LIST_SCROLLING_UP) {
        if (++cursor.scroll_counter < 0) return;
    } else {
        if (--cursor.scroll_counter >= -manner.scroll_frames) return;
        cursor.first_row++;
    }
    cursor.scroll_counter = 0;
    cursor.scroll_state = LIST_STILL;
}

// The moves answer whether they are to be heard. `way` is -1 or 1.
bool move_clamped(int& position, int way, int last) {
    const int wanted = position + way;
    position = std::max(std::min(wanted, last), 0);
    return position == wanted;
}

bool move_wrapped(int& position, int way, int count) {
    position += way;
    if (position < 0) position = count - 1;
    if (position >= count) position = 0;
    return true;
}

bool move_or_scroll(ListCursor& cursor, int way, const ListManner& manner) {
    if (move_clamped(cursor.row, way, cursor.visible_rows - 1)) return true;
    if (way < 0 && cursor.first_row > 0) {
        cursor.first_row--;
        cursor.scroll_counter = -manner.scroll_frames;
        cursor.scroll_state = LIST_SCROLLING_UP;
    } else if (way > 0 && cursor.first_row < last_first_row(cursor)) {
        cursor.scroll_counter = -1;
        cursor.scroll_state = LIST_SCROLLING_DOWN;
    }
    return cursor.scroll_state != LIST_STILL;
}

bool move_vertically(ListCursor& cursor, int way, const ListManner& manner) {
    bool wraps =
        cursor.vertical_mode == LIST_WRAP_ROWS || (cursor.vertical_mode == LIST_WRAP_SLOTS && manner.wraps_slots);
    return wraps ? move_wrapped(cursor.row, way, cursor.visible_rows) : move_or_scroll(cursor, way, manner);
}

bool move_horizontally(ListCursor& cursor, int way, const ListManner& manner) {
    if (cursor.horizontal_mode == LIST_CLAMP) return move_clamped(cursor.column, way, cursor.visible_columns - 1);
    const bool leaves_row = cursor.column == (way < 0 ? 0 : cursor.visible_columns - 1);
    if (cursor.horizontal_mode == LIST_RUN_ON && leaves_row && !move_or_scroll(cursor, way, manner)) return false;
    return move_wrapped(cursor.column, way, cursor.visible_columns);
}

bool turn_page(ListCursor& cursor, int way) {
    return move_clamped(cursor.first_row, way * cursor.visible_rows, last_first_row(cursor));
}

bool handle_buttons(ListCursor& cursor, const ListManner& manner) {
    auto fires = [&](Button button, MouseFlag mouse) {
        return menu_key_repeat(button, manner.mouse ? uint32_t(mouse) : 0);
    };
    if (fires(BUTTON_UP, MOUSE_FLAG_UP)) return move_vertically(cursor, -1, manner);
    if (fires(BUTTON_DOWN, MOUSE_FLAG_DOWN)) return move_vertically(cursor, 1, manner);
    if (fires(BUTTON_LEFT, MOUSE_FLAG_LEFT)) return move_horizontally(cursor, -1, manner);
    if (fires(BUTTON_RIGHT, MOUSE_FLAG_RIGHT)) return move_horizontally(cursor, 1, manner);
    if (!cursor.page_keys && !manner.always_pages) return false;
    if (menu_key_repeat_only(BUTTON_PAGE_DOWN)) return turn_page(cursor, 1);
    if (menu_key_repeat_only(BUTTON_PAGE_UP)) return turn_page(cursor, -1);
    return false;
}

void step(ListCursor& cursor, const ListManner& manner) {
    if (cursor.scroll_state != LIST_STILL)
        advance_scroll(cursor, manner);
    else if (handle_buttons(cursor, manner))
        snd_play_effect(MENU_SOUND_CURSOR);
}

}  // namespace

void win_list_step(ListCursor& cursor) { step(cursor, USUAL_LIST); }
void save_slot_list_step(ListCursor& cursor) { step(cursor, SLOT_LIST); }
