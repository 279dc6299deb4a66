// The codes of a dialogue text, and the typing of such a text into its window.
#pragma once

#include "ui/dialogue.h"

enum DialogueCode : uint8_t {
    CODE_FIRST_SHORTHAND = 0xE0,
    CODE_FIRST_PUNCTUATION = 0xE2,  // the shorthands before it are blanks
    CODE_LAST_SHORTHAND = 0xE4,
    CODE_NEW_LINE = 0xE7,
    CODE_END_OF_PAGE = 0xE8,
    CODE_END_OF_PAGE_2 = 0xE9,
    CODE_FIRST_NAME = 0xEA,
    CODE_FIRST_PARTY_NAME = 0xF3,
    CODE_LAST_PARTY_NAME = 0xF5,
    CODE_FIRST_PREFIX = 0xFA,
    CODE_EXTENDED = 0xFE,
};

constexpr uint8_t GLYPH_ELLIPSIS = 0xA9;

// One frame of typing. A code that makes the window wait changes its state.
void msgwin_print(MessageWindow& window, MessagePrintState& print, const DialogueHost& host);

// Typing and scrolling get faster for as long as confirm is held.
void msgwin_boost_step(MessagePrintState& print, const DialogueHost& host);

// The value that the window's next number code will show.
uint16_t msgwin_next_value(const MessagePrintState& print, const DialogueHost& host);

// The glyphs that a shorthand code and a character's name stand for, without an end mark.
ByteView msgwin_shorthand(uint8_t code);
Bytes msgwin_name_of(int character, const DialogueHost& host);
