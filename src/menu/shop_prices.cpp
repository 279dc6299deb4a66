#include "menu/shop_prices.h"

#include <algorithm>

#include "party/equip_change.h"
#include "party/inventory.h"
#include "party/party.h"

namespace {

constexpr uint32_t MASTERY_FACTOR = 70;

int count_of_orb(std::span<const OrbSlot> orbs, int id) {
    return id == NO_ORB ? 0 : std::ranges::count(orbs, id, orb_slot_id);
}

int count_worn(const CharacterRecord& character, ShopEntry entry) {
    if (entry.orb) return count_of_orb(character.weapon_orbs, entry.id) + count_of_orb(character.armour_orbs, entry.id);
    std::optional<EquipSlot> slot = equip_slot_of(entry.id);
    return slot && equip_worn(character, *slot) == entry.id;
}

uint32_t base_price(OrbSlot orb) { return shop_price({orb_slot_id(orb), true}); }

}  // namespace

int shop_held_count(ShopEntry entry) {
    return entry.orb ? count_of_orb(save_record.orbs, entry.id) : inv_item_count(entry.id);
}

int shop_equipped_count(ShopEntry entry) {
    int count = 0;
    for (int index : party_available_characters()) count += count_worn(save_record.characters[index], entry);
    return count;
}

int shop_buy_max(ShopEntry entry) { return MOST_OF_AN_ITEM - shop_held_count(entry) - shop_equipped_count(entry); }

bool shop_can_buy(ShopEntry entry, int quantity) {
    if (save_record.money < shop_price(entry) * quantity) return false;
    if (entry.orb) return std::ranges::count(save_record.orbs, ORB_SLOT_EMPTY) > 0;
    return quantity <= shop_buy_max(entry) && inv_item_has_room(entry.id);
}

void shop_buy(ShopEntry entry, int quantity) {
    party_money_sub(shop_price(entry) * quantity);
    if (entry.orb)
        inv_orb_add(orb_slot(entry.id, 0));
    else
        inv_item_add(inventory_slot(entry.id, quantity));
}

uint32_t shop_sale_value(int id, int quantity) { return shop_price({id}) / 2 * quantity; }

// With an id in two slots the first is emptied first, and may hold fewer than were offered.
void shop_sell(int id, int quantity) {
    InventorySlot removed = inv_item_remove(inventory_slot(id, quantity));
    if (removed != INVENTORY_SLOT_EMPTY) party_money_add(shop_sale_value(id, inventory_slot_count(removed)));
}

uint32_t orb_mastered_value(OrbSlot orb) {
    if (orb == ORB_SLOT_EMPTY) return 0;
    return base_price(orb) == 1 ? 1 : base_price(orb) * MASTERY_FACTOR;
}

uint32_t orb_sell_value(OrbSlot orb) {
    bool goes_by_price = orb_slot_ap(orb) == ORB_AP_MASTERED || base_price(orb) == 1;
    return goes_by_price ? orb_mastered_value(orb) : orb_slot_ap(orb);
}

void shop_sell_orb(OrbSlot& orb) {
    party_money_add(orb_sell_value(orb));
    orb = ORB_SLOT_EMPTY;
}
