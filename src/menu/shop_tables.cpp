#include "menu/shop_tables.h"

#include <map>

#include "party/inventory.h"
#include "party/orbs.h"

namespace {

constexpr ShopEntry orb(int id) { return {id, true}; }

const std::map<int, ShopRecord> SHOP_TABLE = {
    {0, {SHOP_OF_GEAR, {{257}, {161}, {20}}}},
    {1, {SHOP_OF_EVERYTHING, {{1}, {3}, {129}, {243}, {258}, {259}, {288}, {298}, orb(0), orb(23)}}},
    {2, {SHOP_OF_REMEDIES, {{0}, {7}, {8}, orb(49), orb(50), orb(52), orb(53)}}},
    {8, {SHOP_OF_GOODS, {{0}, {1}, {3}, {7}, {8}, {13}, {14}, {15}, {70}}}},
};
const ShopRecord ANY_OTHER_SHOP = {SHOP_OF_GOODS, {{0}}};

constexpr int PRICED_ORBS = 91;
constexpr uint32_t WORTHLESS = 1;

// The AP of the enemy skills' orb are flags, not a worth.
const std::map<int, uint32_t> ORB_PRICES = {{0, 8000},
                                            {ORB_ENEMY_SKILLS, WORTHLESS},
                                            {ORB_ALL_COMMANDS, WORTHLESS},
                                            {ORB_ALL_SPELLS, WORTHLESS},
                                            {ORB_ALL_SUMMONS, WORTHLESS}};
const std::map<int, uint32_t> THING_PRICES = {{0, 50}, {3, 1500}, {128, 120}, {256, 100}, {288, 7500}};

uint32_t usual_price(ShopEntry entry) {
    if (entry.orb) return entry.id < PRICED_ORBS ? 600 : WORTHLESS;
    if (entry.id < INVENTORY_FIRST_WEAPON) return 200;
    if (entry.id < INVENTORY_FIRST_ARMOUR) return 600;
    if (entry.id < INVENTORY_FIRST_ACCESSORY) return 400;
    return entry.id < INVENTORY_IDS ? 1500 : WORTHLESS;
}

}  // namespace

const ShopRecord* shop_record(int shop) {
    if (shop < 0 || shop >= SHOP_COUNT) return nullptr;
    auto found = SHOP_TABLE.find(shop);
    return found == SHOP_TABLE.end() ? &ANY_OTHER_SHOP : &found->second;
}

uint32_t shop_price(ShopEntry entry) {
    const auto& prices = entry.orb ? ORB_PRICES : THING_PRICES;
    auto found = prices.find(entry.id);
    return found == prices.end() ? usual_price(entry) : found->second;
}
