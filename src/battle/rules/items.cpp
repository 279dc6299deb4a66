#include "battle/rules/items.h"

#include "party/inventory.h"
#include "party/rewards.h"
#include "state/battle_commands.h"
#include "state/battle_random.h"
#include "state/kernel.h"

namespace {

struct Reservation {
    int actor = NO_ACTOR;
    int item = NO_ITEM;

    bool operator==(const Reservation&) const = default;
};

struct ItemsUnderWay {
    std::array<Reservation, 16> reserved;
    std::array<int, 64> returned{};
    int returned_count = 0;
};
ItemsUnderWay under_way;

bool is_weapon(int id) { return id >= INVENTORY_FIRST_WEAPON && id < INVENTORY_FIRST_ARMOUR; }

BattleItem listed_item(int id, int count) {
    if (id >= INVENTORY_IDS) return {.id = id};
    uint8_t target_flags = TARGET_CHOSEN | TARGET_FOES;
    if (id < INVENTORY_FIRST_WEAPON) target_flags = kernel_item(id).effect.target_flags;
    if (is_weapon(id)) target_flags = kernel_weapon(id - INVENTORY_FIRST_WEAPON).target_flags;
    uint8_t restrictions = inv_item_flags(id) & (ITEM_PRECIOUS | ITEM_NOT_IN_BATTLE | ITEM_NOT_THROWN);
    return {id, count, target_flags, restrictions};
}

void make_room_for(int index) { btl_items.pairs = std::max(btl_items.pairs, index / 2 + 1); }

void take_one(BattleItem& item) {
    if (--item.count == 0) item = {};
}

// The menu may have its hand on the item.
void take_one_unasked(BattleItem& item) {
    take_one(item);
    if (item.empty()) btl_items.changed = true;
}

bool is_free_of(const BattleItem& item, uint8_t restrictions) {
    return !item.empty() && !(item.restrictions & restrictions);
}

int count_free_of(uint8_t restrictions) {
    return std::ranges::count_if(btl_items.entries,
                                 [=](const BattleItem& item) { return is_free_of(item, restrictions); });
}

BattleItem& nth_free_of(uint8_t restrictions, int n) {
    return *std::ranges::find_if(btl_items.entries,
                                 [&](const BattleItem& item) { return is_free_of(item, restrictions) && n-- == 0; });
}

constexpr uint8_t NOT_FOR_THROWING = ITEM_PRECIOUS | ITEM_NOT_THROWN;

}  // namespace

void btl_battle_inventory_build() {
    btl_items = {};
    for (int index = 0; index < std::ssize(btl_items.entries); index++) {
        InventorySlot slot = save_record.items[index];
        if (slot == INVENTORY_SLOT_EMPTY) continue;
        btl_items.entries[index] = listed_item(inventory_slot_id(slot), inventory_slot_count(slot));
        make_room_for(index);
    }
}

void btl_battle_inventory_store() {
    for (size_t index = 0; index < btl_items.entries.size(); index++) {
        const BattleItem& item = btl_items.entries[index];
        save_record.items[index] = item.id == NO_ITEM ? INVENTORY_SLOT_EMPTY : inventory_slot(item.id, item.count);
    }
}

bool btl_item_spend(int index) {
    if (index < 0 || index >= std::ssize(btl_items.entries) || btl_items.entries[index].empty()) return false;
    take_one(btl_items.entries[index]);
    return true;
}

void btl_item_return(int id) {
    // An orb goes straight to the party's others, since the fight lists none.
    if (id >= SPOIL_FIRST_ORB && id != NO_ITEM) inv_orb_add(orb_slot(id - SPOIL_FIRST_ORB, 0));
    if (id < 0 || id >= INVENTORY_IDS) return;
    auto& entries = btl_items.entries;
    btl_items.changed = true;
    if (auto known = std::ranges::find(entries, id, &BattleItem::id); known != entries.end()) {
        if (known->count < MOST_OF_AN_ITEM) known->count++;
    } else if (auto place = std::ranges::find(entries, NO_ITEM, &BattleItem::id); place != entries.end()) {
        *place = listed_item(id, 1);
        make_room_for(place - entries.begin());
    }
}

void btl_item_reservations_clear() { under_way = {}; }

void btl_item_reserve(int actor, int item) {
    auto place = std::ranges::find(under_way.reserved, NO_ITEM, &Reservation::item);
    if (item != NO_ITEM && place != under_way.reserved.end()) *place = {actor, item};
}

void btl_item_release(int actor, int item) {
    auto place = std::ranges::find(under_way.reserved, Reservation{actor, item});
    if (place != under_way.reserved.end()) *place = {};
}

void btl_item_reservations_release(int actor) {
    for (Reservation& reservation : under_way.reserved) {
        if (reservation.actor != actor || under_way.returned_count == std::ssize(under_way.returned)) continue;
        under_way.returned[under_way.returned_count++] = reservation.item;
        reservation = {};
    }
}

void btl_items_returned_apply() {
    for (int id : std::span(under_way.returned).first(under_way.returned_count)) btl_item_return(id);
    under_way.returned_count = 0;
}

int btl_random_weapon_pick() {
    int count = count_free_of(NOT_FOR_THROWING);
    if (count == 0) return NO_ITEM;
    int id = nth_free_of(NOT_FOR_THROWING, btl_rand_scaled(count)).id;
    return is_weapon(id) ? id : NO_ITEM;
}

void btl_item_thrown(int id) {
    auto item = std::ranges::find(btl_items.entries, id, &BattleItem::id);
    if (item != btl_items.entries.end() && is_free_of(*item, NOT_FOR_THROWING)) take_one_unasked(*item);
}

int btl_item_stolen(int draw) {
    int count = count_free_of(ITEM_PRECIOUS);
    if (count == 0) return NO_ITEM;
    BattleItem& item = nth_free_of(ITEM_PRECIOUS, draw % count);
    int id = item.id;
    take_one_unasked(item);
    return id;
}
