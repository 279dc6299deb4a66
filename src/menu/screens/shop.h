// The shop, which a field opens.
#pragma once

#include <array>

#include "menu/screens/controls.h"
#include "menu/shop_tables.h"
#include "state/save_record.h"

enum ShopState : int {
    SHOP_STATE_COMMANDS,
    SHOP_STATE_BUY_LIST,
    SHOP_STATE_SELL_ITEMS,
    SHOP_STATE_SELL_ORBS,
    SHOP_STATE_BUY_QUANTITY,
    SHOP_STATE_SELL_QUANTITY,
    SHOP_STATE_SELL_KIND,
    SHOP_STATES,
};

struct ShopScreen {
    MenuVisit visit{};
    const ShopRecord* shop = nullptr;
    ShopState state = SHOP_STATE_COMMANDS;
    std::array<ListCursor, SHOP_STATES> cursors{};
    int quantity = 1;
    int slide = 0;  // steps until the panel of a sale stands still

    // What the three lists' hands are on.
    ShopEntry offer() const { return shop->entries[cursors[SHOP_STATE_BUY_LIST].list_row()]; }
    InventorySlot item() const { return save_record.items[list_index(cursors[SHOP_STATE_SELL_ITEMS])]; }
    OrbSlot& orb() const { return save_record.orbs[cursors[SHOP_STATE_SELL_ORBS].list_row()]; }
};
inline ShopScreen shop_screen;

void shop_draw(int frame);
