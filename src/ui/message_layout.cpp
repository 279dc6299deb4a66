#include "ui/message_layout.h"

#include "state/text.h"
#include "ui/typing.h"

namespace {

constexpr WinPoint FIRST_PLACE = {8, 6};
constexpr int RIGHT_MARGIN = 3, FIXED_ADVANCE = 13, BUTTON_WIDTH = 16, BUTTON_RISE = 2;

struct Pen {
    MessageLayout& out;
    int right_limit;
    WinPoint place = FIRST_PLACE;
    MessageInk ink = {};
    bool fixed_pitch = false;
    int step = 0;
};

void new_line(Pen& pen) {
    pen.place = {FIRST_PLACE.x, pen.place.y + MESSAGE_LINE_HEIGHT};
    pen.out.line_count++;
}

bool take_switch(uint8_t code, Pen& pen) {
    if (code >= EXT_FIRST_COLOUR && code <= EXT_LAST_COLOUR)
        pen.ink.colour = code - EXT_FIRST_COLOUR;
    else if (code == EXT_BLINK)
        pen.ink.blink = !pen.ink.blink;
    else if (code == EXT_RAINBOW)
        pen.ink.rainbow = !pen.ink.rainbow;
    else if (code == EXT_FIXED_PITCH)
        pen.fixed_pitch = !pen.fixed_pitch;
    else
        return false;
    return true;
}

void put_button(int button, Pen& pen) {
    pen.out.marks[pen.out.mark_count++] = {.place = pen.place + WinPoint(0, -BUTTON_RISE), .button = button};
    pen.place.x += BUTTON_WIDTH;
}

void put_glyph(Glyph glyph, Pen& pen) {
    const GlyphWidth width = text_glyph_width(glyph);
    if (pen.place.x + width.bearing + width.advance > pen.right_limit) new_line(pen);
    if (!pen.fixed_pitch) pen.place.x += width.bearing;
    pen.out.marks[pen.out.mark_count++] = {.place = pen.place, .glyph = glyph, .ink = pen.ink, .step = pen.step};
    pen.place.x += pen.fixed_pitch ? FIXED_ADVANCE : width.advance;
}

// Answers the bytes taken from `rest`; none where the text ends.
int take_code(ByteView rest, Pen& pen) {
    if (rest.empty()) return 0;
    const uint8_t code = rest[0];
    if (code == TEXT_END || code == CODE_END_OF_PAGE || code == CODE_END_OF_PAGE_2) return 0;
    if (uint8_t page = text_page_of_prefix(code)) {
        if (rest.size() < 2) return 0;
        if (code != CODE_EXTENDED || !take_switch(rest[1], pen)) put_glyph({page, rest[1]}, pen);
        return 2;
    }
    if (code == CODE_NEW_LINE)
        new_line(pen);
    else if (code >= CODE_FIRST_BUTTON && code <= CODE_LAST_BUTTON)
        put_button(code - CODE_FIRST_BUTTON, pen);
    else
        put_glyph({0, code}, pen);
    return 1;
}

}  // namespace

MessageLayout win_msg_layout(const MessageWindow& window) {
    MessageLayout layout;
    for (Pen pen = {layout, window.width - RIGHT_MARGIN}; layout.mark_count != window.glyph_count; pen.step++) {
        int taken = take_code(ByteView(window.text).subspan(layout.byte_count), pen);
        if (taken == 0) break;
        layout.byte_count += taken;
    }
    return layout;
}
