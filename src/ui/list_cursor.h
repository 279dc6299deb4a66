// The cursor of a list or grid, of which a part is visible. It moves and sounds; drawing is the screen's business.
// A list has at least one visible row, and no fewer rows than are visible.
#pragma once

enum ListHorizontal : int {
    LIST_CLAMP,
    LIST_WRAP_COLUMNS,
    LIST_RUN_ON,  // from the last column to the next row's first
};
enum ListVertical : int { LIST_SCROLL, LIST_WRAP_ROWS, LIST_WRAP_SLOTS /* wraps in the list of saved games only */ };
enum ListScroll : int { LIST_STILL, LIST_SCROLLING_UP, LIST_SCROLLING_DOWN };

struct ListCursor {
    int column = 0, row = 0;  // within the visible part
    int visible_columns = 1, visible_rows = 1;
    int first_column = 0, first_row = 0;
    int total_columns = 1, total_rows = 1;
    int scroll_counter = 0;  // 0 or less: the rows are drawn shifted by that many steps
    ListHorizontal horizontal_mode = LIST_CLAMP;
    ListVertical vertical_mode = LIST_SCROLL;
    ListScroll scroll_state = LIST_STILL;
    bool page_keys = false;

    int list_row() const { return first_row + row; }
    bool operator==(const ListCursor&) const = default;
};

// A short column that is all visible and wraps.
constexpr ListCursor list_of_rows(int rows) {
    return {.visible_rows = rows, .total_rows = rows, .vertical_mode = LIST_WRAP_ROWS};
}

// One frame of input for the list that has the focus.
void win_list_step(ListCursor& cursor);

// The same for the list of saved games, which scrolls more slowly and always pages. It would ignore the mouse even if
// that were switched on in the menus (see input_mouse_poll).
void save_slot_list_step(ListCursor& cursor);
