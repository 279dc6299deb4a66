// The four dialogue windows. The field and the world map fill them; `ui` lays their text out and draws them.
#pragma once

#include <array>
#include <cstdint>

constexpr int MESSAGE_WINDOW_COUNT = 4;

enum MessageState : int16_t {
    MESSAGE_IDLE = 0,  // not drawn
    MESSAGE_OPENING = 1,
    MESSAGE_PRINTING = 2,
    MESSAGE_PAUSED = 3,
    MESSAGE_PAGE_FULL = 4,
    MESSAGE_ENDED = 6,
    MESSAGE_CLOSING = 7,
    MESSAGE_SCROLLING_LINE = 8,
    MESSAGE_NEW_PAGE = 9,
    MESSAGE_WAITS_TO_SCROLL = 11,
    MESSAGE_SCROLLING_PAGE = 12,
    MESSAGE_WAITS_TO_GO_ON = 13,
    MESSAGE_WAITS_FOR_PAGE = 14,
};

enum MessageExtra : uint8_t { MESSAGE_EXTRA_NONE, MESSAGE_EXTRA_CLOCK, MESSAGE_EXTRA_NUMBER };

enum MessageOption : int16_t {
    MESSAGE_STAYS_OPEN = 1,  // the player can't close it
    MESSAGE_AT_ONCE = 2,     // its text isn't typed
};

// Places and sizes are in 320x240 units.
struct MessageWindow {
    MessageState state = MESSAGE_IDLE;
    int16_t x = 0, y = 0, width = 0, height = 0;
    int16_t shown_width = 0, shown_height = 0;  // smaller while it opens and closes
    uint8_t style = 0;
    int16_t options = 0;

    std::array<uint8_t, 256> text{};  // the page so far, as game text
    int16_t text_scroll = 0;          // 0 or less
    int16_t glyph_count = 0;          // no more than these are drawn

    // The layout writes these back, and printing goes on from them.
    int16_t text_length = 0, line_count = 0;
    uint8_t overflow = 0;

    bool cursor_on = false;
    int16_t cursor_x = 0, cursor_y = 0;

    MessageExtra extra_kind = MESSAGE_EXTRA_NONE;
    int16_t extra_x = 0, extra_y = 0;
    uint32_t number = 0;
    uint8_t number_digits = 0;

    bool operator==(const MessageWindow&) const = default;
};

inline std::array<MessageWindow, MESSAGE_WINDOW_COUNT> MessageWindows;
