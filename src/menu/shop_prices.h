// Buying and selling: how many, for how much, and the deals themselves.
#pragma once

#include "menu/shop_tables.h"
#include "state/save_record.h"

int shop_held_count(ShopEntry entry);
int shop_equipped_count(ShopEntry entry);  // by the available characters
int shop_buy_max(ShopEntry entry);         // until 99 are held and worn

// Whether the money is there, and the room. Orbs are bought one by one.
bool shop_can_buy(ShopEntry entry, int quantity = 1);
void shop_buy(ShopEntry entry, int quantity = 1);

uint32_t shop_sale_value(int inventory_id, int quantity);
void shop_sell(int inventory_id, int quantity);

uint32_t orb_sell_value(OrbSlot orb);
uint32_t orb_mastered_value(OrbSlot orb);
void shop_sell_orb(OrbSlot& orb);
