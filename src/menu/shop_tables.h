// What the shops sell, and for how much.
#pragma once

#include <cstdint>
#include <vector>

struct ShopEntry {
    int id;  // an inventory id, or an orb's
    bool orb = false;
};

struct ShopRecord {
    int name;
    std::vector<ShopEntry> entries;  // 1 to 10
};

constexpr int SHOP_COUNT = 80;
const ShopRecord* shop_record(int shop);  // null for a number that is no shop's

// What has no price counts as 1.
uint32_t shop_price(ShopEntry entry);
