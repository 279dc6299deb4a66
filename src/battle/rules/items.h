// The battle's own copy of the inventory, and the items that are on their way out of it or into it.
#pragma once

#include "battle/rules/state.h"
#include "party/inventory.h"

struct BattleItem {
    int id = NO_ITEM;
    int count = 0;
    uint8_t target_flags = 0;
    uint8_t restrictions = ITEM_PRECIOUS | ITEM_NOT_IN_BATTLE | ITEM_NOT_THROWN;

    bool empty() const { return id == NO_ITEM || count == 0; }  // a saved game can hold none of an item
};

struct BattleItemList {
    std::array<BattleItem, 320> entries;
    int pairs = 3;         // the menu's list has twice as many rows
    bool changed = false;  // behind the menu's back; the menu lowers this
};
inline BattleItemList btl_items;

// The menu takes one from that entry before it pushes the action. False when there is none.
bool btl_item_spend(int index);

// Puts one into the list at once: for what was spent and then not pushed.
void btl_item_return(int id);

// The rest is for the rules themselves.

void btl_battle_inventory_build();
void btl_battle_inventory_store();

// An item is reserved from when it is chosen until it is used. What is left when the turn ends goes back to the list
// with the next tick; so does what is reserved for NOBODYS_ROW, which is how the party gains an item.
void btl_item_reservations_clear();
void btl_item_reserve(int actor, int item);
void btl_item_release(int actor, int item);
void btl_item_reservations_release(int actor);
void btl_items_returned_apply();

int btl_random_weapon_pick();  // or NO_ITEM
void btl_item_thrown(int id);
int btl_item_stolen(int draw);  // what a thief has taken, or NO_ITEM
