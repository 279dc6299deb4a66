// What the item screen shows.
#include "menu/screens/controls.h"
#include "menu/screens/item_line.h"
#include "menu/screens/items.h"
#include "menu/screens/texts.h"
#include "party/item_sort.h"
#include "party/item_use.h"

namespace {

// The drawing reads the shared item screen through a const reference, so nothing here can move a
// cursor or change the state.
const ItemScreen& screen = item_screen;

constexpr Area COMMAND_BAR = {0, 0, 640, 51}, HELP_BAR = {0, 51, 640, 51}, LIST_WINDOW = {0, 94, 640, 386};
constexpr Area PARTY_WINDOW = {0, 96, 300, 384}, SORT_WINDOW = {220, 26, 145, 227};
constexpr Area LIST_CLIP = {0, 102, 640, 372}, SCROLL_BAR = {618, 102, 17, 372};
constexpr Spot HELP = {27, 64}, COMMAND_STEP = {93, 0}, MEMBER_STEP = {0, 120}, SCROLL_STEP = {0, 9};

// In LO ten rows of 19 would not fit the window.
constexpr Spot ROW_STEP = {{0, 37}, {0, 18}};

// The grid has two cells to a row, so its last row may run past the end of the vector. Such an
// index gives an empty text, and with five key items the cell at index 5 stays blank.
GameText key_item_text(int index, TextSet set) {
    return index < std::ssize(screen.key_items) ? text_name(TEXT_KEY_ITEM, screen.key_items[index], set) : GameText();
}

// The list is drawn whenever the key item command is chosen, even while the hand is still on the
// command bar. Cells are numbered across and then down, so list row 3, column 1 shows key item 7.
void draw_key_items(const MenuPen& pen) {
    const ListCursor& grid = screen.cursors[ITEM_STATE_KEY_ITEMS];
    pen.scrollbar(grid, SCROLL_BAR);
    pen.rows(grid, LIST_CLIP, {0, 36}, SCROLL_STEP, [](const MenuPen& row, int list_row) {
        for (int column = 0; column < 2; column++)
            row.text({53 + 293 * column, 124}, key_item_text(2 * list_row + column, TEXT_SET_NAMES));
    });
    // The list's own hand and the help text wait until the list has been entered.
    if (screen.state != ITEM_STATE_KEY_ITEMS) return;
    pen.hand({5 + 293 * grid.column, 129 + 36 * grid.row});
    pen.text(HELP, key_item_text(list_index(grid), TEXT_SET_DESCRIPTIONS));
}

// An empty party row is skipped but keeps its place, so the members below it don't move up and the
// hand's steps still fit.
void draw_party(const MenuPen& pen, int frame) {
    for (int row = 0; row < PARTY_ROWS; row++)
        if (save_party_member(row)) pen.moved(MEMBER_STEP * row).member(row, {37, 116}, {133, 126});
    pen.window(PARTY_WINDOW);

    if (screen.state != ITEM_STATE_TARGET) return;
    // The list's cursor still marks the item being used while the target cursor moves, so the item
    // is looked up through the list's cursor.
    int id = inventory_slot_id(save_record.items[screen.cursors[ITEM_STATE_LIST].list_row()]);
    // For an item that works on everyone the hand goes to the next row with each frame and so
    // seems to point at all rows at once.
    int row = item_takes_whole_party(id) ? frame % PARTY_ROWS : screen.cursors[ITEM_STATE_TARGET].row;
    pen.hand(Spot(0, 161) + MEMBER_STEP * row);
}

void draw_inventory(const MenuPen& pen, int frame) {
    bool arranging = screen.state == ITEM_STATE_ARRANGE;
    // Arranging has a cursor of its own. The other states, choosing a target among them, show the
    // list where its cursor stands.
    const ListCursor& list = screen.cursors[arranging ? ITEM_STATE_ARRANGE : ITEM_STATE_LIST];
    pen.scrollbar(list, SCROLL_BAR);
    pen.rows(list, LIST_CLIP, ROW_STEP, SCROLL_STEP, [&](const MenuPen& row, int index) {
        InventorySlot slot = save_record.items[index];
        item_line_draw(row.moved({375, 111}), slot, 200, item_menu_flags(inventory_slot_id(slot)) & ITEM_NOT_IN_MENU);
        // While a slot is waiting to change places, a second hand blinks beside it, apart from the
        // hand that looks for the new place.
        if (arranging && screen.picked == index) row.hand({291, 104}, blink_on(frame));
    });

    // In these two states the hand belongs to the command bar or the sort window, so the list gets
    // neither hand nor help.
    if (screen.state == ITEM_STATE_COMMANDS || screen.state == ITEM_STATE_SORT_CHOICE) return;
    pen.hand(Spot(298, 111) + ROW_STEP * list.row, screen.state != ITEM_STATE_TARGET, frame);
    pen.text(HELP, item_help_text(save_record.items[list.list_row()]));
}

void draw_sort_window(const MenuPen& pen) {
    static_assert(std::size(words::ITEM_ORDERS) == ITEM_ORDER_COUNT, "every order needs its word");
    const MenuPen inside = pen.moved(SORT_WINDOW.corner);
    // Places are counted from the window's corner, so this hand sticks out 30 to the left of the
    // window, at x 190.
    inside.hand({-30, 17 + 26 * screen.cursors[ITEM_STATE_SORT_CHOICE].row});
    inside.labels({17, 11}, {0, 26}, words::ITEM_ORDERS);
    pen.window(SORT_WINDOW);
}

}  // namespace

void item_screen_draw(int frame) {
    const MenuPen pen{menu_layout()};
    // The command's column alone decides what fills the lower part of the screen. Moving along the
    // command bar therefore already shows the key items before they are entered.
    int command = screen.cursors[ITEM_STATE_COMMANDS].column;
    pen.labels({57, 15}, COMMAND_STEP, words::ITEM_COMMANDS);
    pen.hand(Spot(10, 18) + COMMAND_STEP * command, screen.state == ITEM_STATE_COMMANDS, frame);
    if (screen.state == ITEM_STATE_SORT_CHOICE) draw_sort_window(pen.at_depth(DEPTH_POPUP));

    if (command == ITEM_COMMAND_KEY_ITEMS) {
        draw_key_items(pen);
    } else {
        draw_party(pen, frame);
        draw_inventory(pen, frame);
    }
    pen.windows({COMMAND_BAR, HELP_BAR, LIST_WINDOW});
}
