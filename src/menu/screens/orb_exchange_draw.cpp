// What the exchange of orbs shows.
#include "menu/screens/orb_detail.h"
#include "menu/screens/orb_exchange.h"
#include "menu/screens/slot_row.h"
#include "menu/screens/texts.h"

namespace {

const OrbExchange& exchange = orb_exchange;

constexpr Area TITLE_BAR = {0, 0, 533, 51}, HELP_BAR = {0, 51, 640, 52};
constexpr Area LIST_WINDOW = {{380, 103, 260, 377}, {190, 51, 130, 189}};
constexpr Area SCROLL_COLUMN = {{348, 103, 32, 377}, {174, 51, 16, 189}};
constexpr Area CHARACTER_WINDOW = {{0, 103, 359, 95}, {0, 51, 180, 48}};
constexpr Area LOWER_PART = {{0, 103, 640, 377}, {0, 51, 320, 189}};
// Windows are 95 high but step by 94, so neighbours share a line. Four of them end at 103 + 3 * 94
// + 95 = 480, just where LOWER_PART ends.
constexpr Spot WINDOW_STEP = {0, 94}, SCROLL_STEP = {{0, 11}, {0, 5}};

// Behind the two bars, which hide what no clip reaches of a window that slides up.
constexpr float DEPTH_CHARACTERS = 0.7f;

Spot hand_at(int line, std::optional<int> slot) { return {slot ? 69 + 28 * *slot : 10, 114 + 26 * line}; }

void draw_character(const MenuPen& pen, int index) {
    CharacterRecord& character = exchange.character(index);
    pen.text({55, 112}, character.name);
    for (int row = 0; row < ORB_ROWS; row++) {
        pen.label({55, 137 + 26 * row}, words::EQUIPMENT[row], INK_CYAN);
        orb_slot_row(pen.moved({112, 135 + 26 * row}), orb_row_of(character, row));
    }
}

void draw_characters(const MenuPen& pen, int frame) {
    // A copy, because the counts are padded below for drawing alone. The scrollbar is drawn before
    // that and sees the real ones.
    ListCursor windows = exchange.windows;
    if (windows.total_rows > EXCHANGE_WINDOWS) pen.scrollbar(windows, {357, 109, 17, 365});
    windows.visible_rows = EXCHANGE_WINDOWS;
    // With fewer than four characters the remaining windows are still drawn, as empty frames; the
    // index check below keeps draw_character off them.
    windows.total_rows = std::max(windows.total_rows, EXCHANGE_WINDOWS);

    const std::optional<ExchangePlace>& held = exchange.held;
    pen.at_depth(DEPTH_CHARACTERS)
        .rows(windows, LOWER_PART, WINDOW_STEP, SCROLL_STEP, [&](const MenuPen& row, int index) {
            row.window(CHARACTER_WINDOW);
            if (index < std::ssize(exchange.characters)) draw_character(row, index);
            // Drawn as part of its row, the held hand slides along with its window and is gone
            // when that window is out of view. It sits 4 pixels up and left, so it can be told
            // from the moving hand on the same place.
            if (held && held->character == index)
                row.hand(hand_at(held->line, held->slot) + Spot(-4, -4), blink_on(frame));
        });
}

void draw_list(const MenuPen& pen) {
    pen.scrollbar(exchange.list, {618, 109, 17, 365});
    // Ten rows of 36 take 360 of the 365 pixels. The hand in draw_hand uses the same step of 36.
    pen.rows(exchange.list, {380, 109, 260, 365}, {0, 36}, {0, 9}, [](const MenuPen& row, int index) {
        orb_line_draw(row.moved({404, 118}), save_record.orbs[index]);
    });
}

// Answers the orb that it points at.
OrbSlot draw_hand(const MenuPen& pen) {
    const ListCursor& slots = exchange.slots;
    // Moved by the row on the screen and not by the scroll, so the hand stands still while the
    // windows slide under it.
    const MenuPen window = pen.moved(WINDOW_STEP * exchange.windows.row);
    switch (exchange.focus) {
    case ExchangeFocus::Slots:
        window.hand(hand_at(EXCHANGE_WEAPON + slots.row, slots.column));
        return orb_row_of(exchange.character(exchange.windows.list_row()), slots.row).orbs[slots.column];
    case ExchangeFocus::List:
        pen.hand({360, 120 + 36 * exchange.list.row});
        return save_record.orbs[exchange.list.list_row()];
    // A whole line has no single orb to describe, so the title bar gets neither name nor stars.
    default: window.hand(hand_at(exchange.lines.row, std::nullopt)); return ORB_SLOT_EMPTY;
    }
}

}  // namespace

void orb_exchange_draw(int frame) {
    const MenuPen pen{menu_layout()};
    // The hand is drawn first because its answer fills the two bars.
    OrbSlot orb = draw_hand(pen);
    orb_line_draw(pen.moved({27, 13}), orb);
    orb_stars_draw(pen, {283, 11}, orb);
    pen.text({16, 64}, orb_help_text(orb));
    draw_characters(pen, frame);
    draw_list(pen);
    pen.windows({TITLE_BAR, HELP_BAR, LIST_WINDOW, SCROLL_COLUMN});
}
