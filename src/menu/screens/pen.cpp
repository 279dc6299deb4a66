#include "menu/screens/pen.h"

#include <algorithm>

#include "state/text.h"
#include "ui/character_block.h"
#include "ui/text.h"
#include "ui/widgets.h"
#include "ui/window.h"

void Pen::text(Spot spot, ByteView text, int ink) const { win_text(layout, place(spot), text, ink, depth); }
void Pen::text_centred(Spot spot, ByteView words) const {
    shifted(-win_text_width(layout, words) / 2).text(spot, words);
}
void Pen::label(Spot spot, std::string_view label, int ink) const { text(spot, text_from_ascii(label), ink); }
int Pen::width(std::string_view label) const { return win_text_width(layout, text_from_ascii(label)); }

void Pen::labels(Spot first, Spot step, std::span<const std::string_view> labels, int ink) const {
    for (int index = 0; index < std::ssize(labels); index++) label(first + step * index, labels[index], ink);
}

void Pen::number(Spot spot, uint32_t value, int digits, int ink) const {
    win_number(layout, place(spot), value, digits, ink, depth);
}

void Pen::number_zero(Spot spot, uint32_t value, int digits, int ink) const {
    win_number_zero(layout, place(spot), value, digits, ink, depth);
}

void Pen::icon(Spot spot, uint8_t code, int ink) const { win_icon(layout, place(spot), code, ink, depth); }

void Pen::sprite(Spot spot, WinRect sprite, int palette) const {
    win_sprite(layout, place(spot), sprite, palette, false, depth);
}

void Pen::hand(Spot spot, bool shown) const {
    if (shown) win_hand_cursor(layout, place(spot), DEPTH_HAND);
}

void Pen::window(Area area) const { win_frame(layout, rect(area), depth + 0.005f); }

void Pen::windows(std::initializer_list<Area> areas) const {
    float behind = DEPTH_WINDOWS;
    for (Area area : areas) win_frame(layout, rect(area), behind += 0.05f);
}

void Pen::track(Area area) const { win_scroll_track(layout, rect(area), depth + 0.002f); }

void Pen::member(int row, Spot portrait, Spot block) const {
    win_portrait(layout, place(portrait), row, depth);
    menu_member_block(layout, place(block), row, depth);
}

void Pen::rows(const ListCursor& list, Area clip, Spot row_step, Spot scroll_step, const RowDrawer& draw) const {
    int in_view = list.visible_rows + (list.scroll_state != LIST_STILL);
    win_clip_begin(layout, rect(clip));
    for (int row = 0; row < std::min(in_view, list.total_rows - list.first_row); row++)
        draw(moved(row_step * row + scroll_step * list.scroll_counter), list.first_row + row);
    win_clip_end(layout);
}

void Pen::scrollbar(const ListCursor& list, Area area) const {
    win_scrollbar(layout, {list.visible_rows, list.total_rows, list.first_row, rect(area)}, depth);
}
