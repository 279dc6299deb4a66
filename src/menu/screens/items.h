// The item screen: using things, putting them in order, and the key items.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "ui/list_cursor.h"

enum ItemScreenState : int {
    ITEM_STATE_COMMANDS,
    ITEM_STATE_LIST,
    ITEM_STATE_TARGET,
    ITEM_STATE_KEY_ITEMS,
    ITEM_STATE_SORT_CHOICE,
    ITEM_STATE_ARRANGE,
    ITEM_STATES,
};

enum ItemCommand : int { ITEM_COMMAND_USE, ITEM_COMMAND_SORT, ITEM_COMMAND_KEY_ITEMS };

struct ItemScreen {
    ItemScreenState state = ITEM_STATE_LIST;
    std::array<ListCursor, ITEM_STATES> cursors;
    std::vector<int> key_items;
    std::optional<int> picked;  // the slot that is to change places
};
inline ItemScreen item_screen;

void item_screen_draw(int frame);
