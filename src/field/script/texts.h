// The map's texts, and what the dialogue windows need of the field.
#pragma once

#include "ui/dialogue.h"

constexpr int FIELD_WINDOW_HEIGHT = 74;  // until a script gives another

// Where the text begins in the script block. Nothing when the map has no texts at all.
TextPlace fld_text_place(int text);

// For the entity whose turn it is.
DialogueHost fld_dialogue_host();

// The value that the window's next number code will show.
uint16_t fld_msg_value(int window);

// Copy a text of the map into the saved game.
void fld_location_name_set(int text);
void fld_text_to_char_name(int character, int text);
