/*
 * Sorts the inventory in place. item_sort has menu_sort_by order the slots by a number, for which
 * key_of turns the chosen order into a key where the smaller comes first. One of the orders reads
 * its keys from a table built at compile time.
 */
#include "party/item_sort.h"

#include <algorithm>

#include "party/inventory.h"
#include "party/item_use.h"
#include "party/quick_sort.h"

namespace {

// The key of an empty slot; it must stay above whatever key_of returns.
constexpr int LAST = 20000;

// A few ids have their places; the others fill the rest in rising order.
constexpr std::array<uint16_t, INVENTORY_IDS> ITEM_SORT_RANK = [] {
    using Fixed = std::pair<int, int>;
    // Pairs of id and rank. Id 3 gets the first free rank, 0, and so on up to id 31 with 28; id 32
    // then gets 30, as 29 belongs to id 128.
    constexpr Fixed FIXED[] = {{0, 195}, {1, 121}, {2, 292}, {128, 29}, {319, 126}};
    std::array<uint16_t, INVENTORY_IDS> ranks{};
    int free_rank = 0;
    for (int id = 0; id < INVENTORY_IDS; id++) {
        while (std::ranges::count(FIXED, free_rank, &Fixed::second)) free_rank++;
        const Fixed* fixed = std::ranges::find(FIXED, id, &Fixed::first);
        ranks[id] = fixed != std::end(FIXED) ? fixed->second : free_rank++;
    }
    return ranks;
}();

// The flag orders give 0 for a thing that can be used, which puts it before the others.
int key_of(InventorySlot slot, int order) {
    int id = inventory_slot_id(slot), count = inventory_slot_count(slot);
    switch (order) {
    case ITEM_ORDER_MENU: return item_menu_flags(id) & ITEM_NOT_IN_MENU;
    case ITEM_ORDER_BATTLE: return inv_item_flags(id) & ITEM_NOT_IN_BATTLE;
    case ITEM_ORDER_THROWN: return inv_item_flags(id) & ITEM_NOT_THROWN;
    case ITEM_ORDER_ID: return id;
    case ITEM_ORDER_RANK: return id < INVENTORY_IDS ? ITEM_SORT_RANK[id] : id;
    // Negated so that the largest stack has the smallest key.
    case ITEM_ORDER_MOST: return -count;
    default: return count;
    }
}

}  // namespace

void item_sort(int order) {
    if (order <= ITEM_ORDER_BY_HAND || order >= ITEM_ORDER_COUNT) return;
    menu_sort_by(save_record.items,
                 [=](InventorySlot slot) { return slot == INVENTORY_SLOT_EMPTY ? LAST : key_of(slot, order); });
}
