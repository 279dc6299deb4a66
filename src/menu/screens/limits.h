// The limit screen: the level that a member fights at, and what the techniques do.
#pragma once

#include <array>

#include "ui/list_cursor.h"

enum LimitScreenState : int {
    LIMIT_STATE_SET,  // a level is being chosen
    LIMIT_STATE_COMMANDS,
    LIMIT_STATE_CHECK,
    LIMIT_STATE_TECHNIQUES,
    LIMIT_STATE_QUESTION,
    LIMIT_STATES,
};

struct LimitScreen {
    LimitScreenState state = LIMIT_STATE_COMMANDS;
    int member = 0;  // a party row
    std::array<ListCursor, LIMIT_STATES> cursors{};
};
inline LimitScreen limit_screen;
