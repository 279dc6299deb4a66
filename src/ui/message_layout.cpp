#include "ui/message_layout.h"

#include "state/text.h"

namespace {

constexpr uint8_t NEW_LINE = 0xE7, NEW_PAGE = 0xE8, OTHER_NEW_PAGE = 0xE9;
constexpr uint8_t FIRST_BUTTON = 0xF6, LAST_BUTTON = 0xF9;

// A switch is this byte and one of the following. With any other it starts a glyph of the last page.
constexpr uint8_t SWITCH = 0xFE;
constexpr uint8_t FIRST_COLOUR = 0xD2, LAST_COLOUR = 0xD9, BLINK = 0xDA, RAINBOW = 0xDB, FIXED_PITCH = 0xE9;

constexpr WinPoint FIRST_PLACE = {8, 6};
constexpr int RIGHT_MARGIN = 3, LINE_HEIGHT = 16, FIXED_ADVANCE = 13, BUTTON_WIDTH = 16, BUTTON_RISE = 2;

struct Pen {
    MessageLayout& out;
    int right_limit;
    WinPoint place = FIRST_PLACE;
    MessageInk ink = {};
    bool fixed_pitch = false;
    int step = 0;
};

void new_line(Pen& pen) {
    pen.place = {FIRST_PLACE.x, pen.place.y + LINE_HEIGHT};
    pen.out.line_count++;
}

bool take_switch(uint8_t code, Pen& pen) {
    if (code >= FIRST_COLOUR && code <= LAST_COLOUR)
        pen.ink.colour = code - FIRST_COLOUR;
    else if (code == BLINK)
        pen.ink.blink = !pen.ink.blink;
    else if (code == RAINBOW)
        pen.ink.rainbow = !pen.ink.rainbow;
    else if (code == FIXED_PITCH)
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
    if (code == TEXT_END || code == NEW_PAGE || code == OTHER_NEW_PAGE) return 0;
    if (uint8_t page = text_page_of_prefix(code)) {
        if (rest.size() < 2) return 0;
        if (code != SWITCH || !take_switch(rest[1], pen)) put_glyph({page, rest[1]}, pen);
        return 2;
    }
    if (code == NEW_LINE)
        new_line(pen);
    else if (code >= FIRST_BUTTON && code <= LAST_BUTTON)
        put_button(code - FIRST_BUTTON, pen);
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
