// The orders into which the player can have the inventory sorted. Empty slots always come last.
#pragma once

enum ItemOrder : int {
    ITEM_ORDER_BY_HAND,  // sorts nothing
    ITEM_ORDER_MENU,     // first what can be used there
    ITEM_ORDER_BATTLE,
    ITEM_ORDER_THROWN,
    ITEM_ORDER_ID,
    ITEM_ORDER_RANK,
    ITEM_ORDER_MOST,
    ITEM_ORDER_FEWEST,
    ITEM_ORDER_COUNT,
};

void item_sort(int order);
