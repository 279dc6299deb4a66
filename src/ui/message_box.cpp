#include "ui/message_box.h"

#include "engine/context.h"
#include "state/text.h"
#include "ui/input.h"
#include "ui/text.h"
#include "ui/window.h"

namespace {

constexpr PackedColours BOX_COLOURS = {0x807000B0, 0x80700050, 0x80700080, 0x80700020};
constexpr int LONG_STAY = 40, SHORT_STAY = 20;  // frames
constexpr double SMOOTH_FRAME_RATE = 30;
constexpr int FULLY_GROWN = 2;

struct MessageBox {
    MessageBoxState state = MSGBOX_IDLE;
    GameText text;
    int colour = INK_WHITE;
    int frames_left = 0;
    int growth = 1;
    bool pinned = false, waits = false;
    WinPoint place;
} box;

void draw_frame(const Layout& layout, WinRect rect) {
    win_colours_save();
    win_colours_set(BOX_COLOURS);
    win_box(layout, rect, 0);
    win_colours_restore();
}

void draw_growing(const Layout& layout, int text_width) {
    WinPoint size(text_width / 3 * box.growth, at(layout, 17, 8) * box.growth);
    WinPoint centre = box.pinned ? box.place + at(layout, {(text_width + 27) / 2, 26}, {(text_width + 14) / 2, 13})
                                 : at(layout, {300, 229}, {150, 115});
    draw_frame(layout, {{centre.x - size.x / 2, centre.y - size.y / 2}, size});
}

void draw_shown(const Layout& layout, int text_width) {
    int margin = at(layout, 13, 7);
    WinPoint corner =
        box.pinned ? box.place : at(layout, {300, 202}, {150, 101}) + WinPoint(-text_width / 2 - margin, 0);
    win_text(layout, corner + WinPoint(margin, margin), box.text, box.colour, 0);
    draw_frame(layout, {corner, at(layout, {text_width + 27, 51}, {text_width + 14, 26})});
}

void step_shown() {
    if (box.frames_left > 0) box.frames_left--;
    if (box.frames_left >= SHORT_STAY) return;
    if ((!box.pinned && !box.waits && box.frames_left == 0) || menu_input_take()) box.state = MSGBOX_CLOSING;
}

}  // namespace

MessageBoxState menu_msgbox_state() { return box.state; }

void menu_msgbox_show(ByteView text, int colour, bool waits) {
    box.state = MSGBOX_OPENING;
    box.text.assign(text.begin(), text.end());
    box.colour = colour;
    box.frames_left = eng_context_get()->frames_per_second >= SMOOTH_FRAME_RATE ? LONG_STAY : SHORT_STAY;
    box.growth = 1;
    box.waits = waits;
}

void menu_msgbox_place(bool pinned, WinPoint place) {
    box.pinned = pinned;
    if (pinned)
        box.place = place;
    else
        box.state = MSGBOX_IDLE;
}

void menu_msgbox_draw(const Layout& layout) {
    if (box.state == MSGBOX_IDLE) return;
    int text_width = win_text_width(layout, box.text);
    if (box.state == MSGBOX_SHOWN) {
        draw_shown(layout, text_width);
        return step_shown();
    }
    draw_growing(layout, text_width);
    if (box.state == MSGBOX_CLOSING) {
        if (--box.growth == 0) box.state = MSGBOX_IDLE;
    } else if (box.growth < FULLY_GROWN) {
        box.growth++;
    } else {
        box.state = MSGBOX_SHOWN;
    }
}
