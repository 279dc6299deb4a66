/*
 * Turns the drawing requests of the screens into calls for one layout. A spot goes through
 * `place`, which picks its hi or lo half and adds the origin, and is then drawn at the pen's
 * depth. The methods are const and the pen keeps nothing between calls, so a screen that wants
 * another origin or depth makes a new pen.
 */
#include "menu/screens/pen.h"

#include <algorithm>

#include "state/text.h"
#include "ui/character_block.h"
#include "ui/text.h"
#include "ui/widgets.h"
#include "ui/window.h"

void MenuPen::text(Spot spot, ByteView text, int ink) const { win_text(layout, place(spot), text, ink, depth); }
// The spot names the middle. The width is measured in the pixels of the layout, so it goes through
// `shifted` and not through a Spot: a text 100 wide starts 50 to the left.
void MenuPen::text_centred(Spot spot, ByteView words) const {
    shifted(-win_text_width(layout, words) / 2).text(spot, words);
}
void MenuPen::label(Spot spot, std::string_view label, int ink) const { text(spot, text_from_ascii(label), ink); }
int MenuPen::width(std::string_view label) const { return win_text_width(layout, text_from_ascii(label)); }

void MenuPen::labels(Spot first, Spot step, std::span<const std::string_view> labels, int ink) const {
    for (int index = 0; index < std::ssize(labels); index++) label(first + step * index, labels[index], ink);
}

void MenuPen::number(Spot spot, uint32_t value, int digits, int ink) const {
    win_number(layout, place(spot), value, digits, ink, depth);
}

void MenuPen::number_zero(Spot spot, uint32_t value, int digits, int ink) const {
    win_number_zero(layout, place(spot), value, digits, ink, depth);
}

void MenuPen::icon(Spot spot, uint8_t code, int ink) const { win_icon(layout, place(spot), code, ink, depth); }

void MenuPen::sprite(Spot spot, WinRect sprite, int palette) const {
    win_sprite(layout, place(spot), sprite, palette, false, depth);
}

void MenuPen::hand(Spot spot, bool shown) const {
    if (shown) win_hand_cursor(layout, place(spot), DEPTH_HAND);
}

void MenuPen::hand(Spot spot, bool active, int frame) const { hand(spot, active || blink_on(frame)); }

void MenuPen::window(Area area) const { win_frame(layout, rect(area), depth + 0.005f); }

void MenuPen::windows(std::initializer_list<Area> areas) const {
    // A larger depth is farther away. The first window lies at 0.35, the second at 0.4, so the
    // order of the list decides which one covers another where they overlap.
    float behind = DEPTH_WINDOWS;
    for (Area area : areas) win_frame(layout, rect(area), behind += 0.05f);
}

void MenuPen::track(Area area) const { win_scroll_track(layout, rect(area), depth + 0.002f); }

void MenuPen::member(int row, Spot portrait, Spot block) const {
    win_portrait(layout, place(portrait), row, depth);
    menu_member_block(layout, place(block), row, depth);
}

void MenuPen::rows(const ListCursor& list, Area clip, Spot row_step, Spot scroll_step, const RowDrawer& draw) const {
    // While the list scrolls, one more row is partly in view: 6 instead of 5. The loop still stops
    // at the last row, so 8 rows from row 5 on draw only 3.
    int in_view = list.visible_rows + (list.scroll_state != LIST_STILL);
    win_clip_begin(layout, rect(clip));
    for (int row = 0; row < std::min(in_view, list.total_rows - list.first_row); row++)
        draw(moved(row_step * row + scroll_step * list.scroll_counter), list.first_row + row);
    win_clip_end(layout);
}

void MenuPen::scrollbar(const ListCursor& list, Area area) const {
    win_scrollbar(layout, {list.visible_rows, list.total_rows, list.first_row, rect(area)}, depth);
}
