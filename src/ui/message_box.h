// The message box: a notice of one line that grows, stays for a moment or until a button is pressed, and shrinks.
#pragma once

#include "platform/bytes.h"
#include "ui/layout.h"

enum MessageBoxState : int { MSGBOX_IDLE, MSGBOX_OPENING, MSGBOX_SHOWN, MSGBOX_CLOSING };
MessageBoxState menu_msgbox_state();

// The text is copied. A box that waits stays until a button is pressed.
void menu_msgbox_show(ByteView text, int colour, bool waits = false);

// A pinned box has its corner at `place` and waits for a button. Unpinning also closes the box at once.
void menu_msgbox_place(bool pinned, WinPoint place = {});

// Steps and draws it: once in each logic step, before the screen reads its buttons.
void menu_msgbox_draw(const Layout& layout);
