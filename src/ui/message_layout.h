// Where each glyph of a message window's text goes. The result is the same in both layouts and needs no graphics,
// since printing goes on from it whether the window is drawn or not.
#pragma once

#include "state/message_window.h"
#include "ui/text.h"

struct MessageInk {
    int colour = INK_WHITE;
    bool blink = false, rainbow = false;
};

// A glyph or a button icon.
struct MessageMark {
    WinPoint place;   // in 320x240 units from the window's corner, before scrolling
    int button = -1;  // 0-3 for an icon
    Glyph glyph = {};
    MessageInk ink = {};
    int step = 0;  // the codes before it; the rainbow runs along these
};

struct MessageLayout {
    std::array<MessageMark, sizeof(MessageWindow::text)> marks;
    int mark_count = 0;
    int byte_count = 0;
    int line_count = 0;  // breaks, whether written or made to fit the width
};

// Stops right after the last glyph that `glyph_count` allows, so codes that follow it are not counted.
MessageLayout win_msg_layout(const MessageWindow& window);
