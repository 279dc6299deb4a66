// The field's four dialogue windows: opening, printing, paging, choosing and closing. The menu module draws them.
// Window numbers are below MESSAGE_WINDOW_COUNT here.
#pragma once

#include <array>
#include <cstdint>

#include "field/globals.h"
#include "state/message_window.h"

// A number that the text shows: a variable, or with bank 0 the value itself.
struct MessageVariable {
    uint8_t bank = 0;
    uint16_t value = 0;
    bool operator==(const MessageVariable&) const = default;
};

struct MessagePrintState {
    uint8_t owner = FIELD_NONE;  // a window moves on only in this entity's turn
    std::array<MessageVariable, 8> variables;

    bool operator==(const MessagePrintState&) const = default;
};

inline std::array<MessagePrintState, MESSAGE_WINDOW_COUNT> msgwin_print_states;

void msgwin_setup_all();
void msgwin_init(int window);
void msgwin_close_all();

// False while the window is still opening.
bool msgwin_request_close(int window);

// Keeps the window on the screen.
void msgwin_define(int window, int x, int y, int width, int height);

// One frame of a message or a choice; true when the window has closed.
bool msgwin_message_step(int window, int text);
bool msgwin_choice_step(int window, int text, int first_row, int last_row, int& cursor);

// Copy a text of the map into the saved game.
void fld_location_name_set(int text);
void fld_text_to_char_name(int character, int text);
