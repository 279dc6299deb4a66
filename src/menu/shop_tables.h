// What the shops sell, and for how much.
#pragma once

#include <cstdint>
#include <vector>

struct ShopEntry {
    int id;  // an inventory id, or an orb's
    bool orb = false;
};

enum ShopName { SHOP_OF_GOODS, SHOP_OF_GEAR, SHOP_OF_EVERYTHING, SHOP_OF_REMEDIES, SHOP_NAME_COUNT };

struct ShopRecord {
    ShopName name;
    std::vector<ShopEntry> entries;  // 1 to 10
};

constexpr int SHOP_COUNT = 80;
const ShopRecord* shop_record(int shop);  // null for a number that is no shop's

// What has no price counts as 1.
uint32_t shop_price(ShopEntry entry);
