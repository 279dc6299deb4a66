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
    CODE_FIRST_BUTTON = 0xF6,
    CODE_LAST_BUTTON = 0xF9,
    CODE_FIRST_PREFIX = 0xFA,
    CODE_EXTENDED = 0xFE,
};

// The byte after CODE_EXTENDED. With any other, that code starts a glyph of the last page.
enum ExtendedCode : uint8_t {
    EXT_FIRST_COLOUR = 0xD2,
    EXT_LAST_COLOUR = 0xD9,
    EXT_BLINK = 0xDA,
    EXT_RAINBOW = 0xDB,
    EXT_WAIT = 0xDC,
    EXT_PAUSE = 0xDD,
    EXT_DECIMAL = 0xDE,
    EXT_HEXADECIMAL = 0xDF,
    EXT_SCROLL_PAGE = 0xE0,
    EXT_FIVE_PLACES = 0xE1,
    EXT_VARIABLE_TEXT = 0xE2,
    EXT_FIXED_PITCH = 0xE9,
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
