// The map's texts and their codes, and the typing of a text into a dialogue window.
#pragma once

#include <optional>

#include "field/script/dialogue.h"

// Where the text begins in the script block. Nothing when the map has no texts at all.
std::optional<uint32_t> fld_text_place(int text);

// One frame of typing. A code that makes the window wait changes its state.
void msgwin_print(MessageWindow& window, MessagePrintState& print);

// Typing and scrolling get faster for as long as confirm is held.
void msgwin_boost_step(MessagePrintState& print);

// The value that the window's next number code will show.
uint16_t fld_msg_value(int window);

// Copy a text of the map into the saved game.
void fld_location_name_set(int text);
void fld_text_to_char_name(int character, int text);
