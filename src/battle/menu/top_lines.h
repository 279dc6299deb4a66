// The lines over the battlefield: a message or the action's name at the top, and a caption for what the cursor is on.
#pragma once

#include <optional>

#include "state/text.h"

struct TopLines {
    struct Action {
        int command, id;
    };
    std::optional<int> message;
    std::optional<Action> action;  // waits while there is a message
};
inline TopLines btlmenu_top_lines;

std::optional<GameText> bmenu_top_line_take();  // for this frame
GameText bmenu_caption();
