// The screen on which a character or the riding bird is named, with the pad or by typing.
#pragma once

#include "menu/name_editing.h"
#include "menu/screens/controls.h"

struct NameEntryScreen {
    MenuVisit visit{};
    NameEdit name{};
    bool on_commands = false;  // otherwise the hand is in the grid
    ListCursor grid{}, commands{};
    ButtonMap players_keys{};  // meanwhile the keypad is in force, so that all letters are free
};
inline NameEntryScreen name_entry_screen;
