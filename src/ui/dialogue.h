// The four dialogue windows of the field and the world map: opening, printing, paging, choosing and closing.
// Window numbers are below MESSAGE_WINDOW_COUNT here.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "platform/bytes.h"
#include "state/message_window.h"

constexpr uint8_t MESSAGE_NO_OWNER = 0xFF;

// What the module that runs the windows lends them for one step.
struct DialogueHost {
    ByteView texts;                                        // the bytes in which places of texts are counted
    uint8_t owner = MESSAGE_NO_OWNER;                      // whose turn it is
    uint32_t held = 0, pressed = 0;                        // buttons
    bool shorthands = false;                               // five codes stand for runs of blanks and for punctuation
    bool answers_close = false;                            // also a window that the player can't close otherwise
    uint8_t nobody_glyph = 0;                              // nine of them are the name of an empty party row
    uint16_t (*variable)(int bank, int offset) = nullptr;  // without it, variables are 0
};

// A number that the text shows: a variable, or with bank 0 the value itself.
struct MessageVariable {
    uint8_t bank = 0;
    uint16_t value = 0;
    bool operator==(const MessageVariable&) const = default;
};

struct MessagePrintState {
    uint8_t owner = MESSAGE_NO_OWNER;  // a window moves on only in this entity's turn
    std::array<MessageVariable, 8> variables;
    uint8_t var_cursor = 0;  // the one that the next number code shows

    uint32_t source = 0;  // the next code's place in the host's texts
    Bytes insert;         // what is left of a name or a number that is being printed, last glyph first

    int16_t budget = 0;
    int16_t speed_boost = 1;  // grows while confirm is held
    int16_t pause_frames = 0;
    int16_t first_line = 0;  // the lines that have scrolled off the top
    int16_t page_scroll_target = 0;

    bool operator==(const MessagePrintState&) const = default;
};

inline std::array<MessagePrintState, MESSAGE_WINDOW_COUNT> msgwin_print_states;

constexpr int MESSAGE_LINE_HEIGHT = 16;
constexpr int MESSAGE_FRAME_HEIGHT = 9;  // above and below the lines together
inline int msgwin_visible_lines(const MessageWindow& window) {
    return (window.height - MESSAGE_FRAME_HEIGHT) / MESSAGE_LINE_HEIGHT;
}

void msgwin_setup_all(int height);
void msgwin_init(int window, int height);
void msgwin_close_all();
bool msgwin_any_open();

// False while the window is still opening.
bool msgwin_request_close(int window);

// Keeps the window on the screen.
void msgwin_define(int window, int x, int y, int width, int height);

// One frame of a message or a choice; true when the window has closed. `text` is the place at which a closed window
// begins; without one it stays closed.
using TextPlace = std::optional<uint32_t>;
bool msgwin_message_step(int window, TextPlace text, const DialogueHost& host);
bool msgwin_choice_step(int window, TextPlace text, int first_row, int last_row, int& cursor, const DialogueHost& host);
