/*
 * Tells what a character wears in terms of inventory ids, and exchanges one piece at a time.
 * Character records hold a piece as an index within its own kind, so the first id of that kind is
 * added on the way out and subtracted on the way in. equip_change moves both pieces through the
 * inventory, writes the record, moves orbs out of slots that are gone and has the party
 * recomputed. It asks neither equip_fits nor equip_locked, so that is up to its caller.
 */
#include "party/equip_change.h"

#include <utility>

#include "party/inventory.h"
#include "party/orb_moves.h"
#include "party/party.h"
#include "state/kernel.h"
#include "state/save_vars.h"

namespace {

// Indexed by EquipSlot, as is WORN, so both must keep the order of that enum.
constexpr int FIRST_ID[] = {INVENTORY_FIRST_WEAPON, INVENTORY_FIRST_ARMOUR, INVENTORY_FIRST_ACCESSORY};
constexpr int END_OF_ACCESSORIES = 352;
constexpr uint8_t CharacterRecord::*WORN[] = {&CharacterRecord::weapon, &CharacterRecord::armour,
                                              &CharacterRecord::accessory};

int character_mask_of(int id) {
    if (id < INVENTORY_FIRST_ARMOUR) return kernel_weapon(id - INVENTORY_FIRST_WEAPON).character_mask;
    if (id < INVENTORY_FIRST_ACCESSORY) return kernel_armour(id - INVENTORY_FIRST_ARMOUR).character_mask;
    return kernel_accessory(id - INVENTORY_FIRST_ACCESSORY).character_mask;
}

// A kind of 0 means that the piece has no slot there. Each stranded orb leaves its slot as it
// enters the orb list, so it is never in both.
void drop_orbs_without_slots(OrbRow row) {
    for (int slot = 0; slot < EQUIPMENT_ORB_SLOTS; slot++) {
        if (row.kinds[slot] || row.orbs[slot] == ORB_SLOT_EMPTY) continue;
        inv_orb_add_evict(std::exchange(row.orbs[slot], ORB_SLOT_EMPTY));
        inv_orb_news_clear();  // it is not new
    }
}

}  // namespace

std::optional<int> equip_worn(const CharacterRecord& character, EquipSlot slot) {
    if (slot == EQUIP_ACCESSORY && character.accessory == NO_ACCESSORY) return std::nullopt;
    return FIRST_ID[slot] + character.*WORN[slot];
}

std::optional<EquipSlot> equip_slot_of(int id) {
    if (id < INVENTORY_FIRST_WEAPON || id >= END_OF_ACCESSORIES) return std::nullopt;
    return id < INVENTORY_FIRST_ARMOUR ? EQUIP_WEAPON : id < INVENTORY_FIRST_ACCESSORY ? EQUIP_ARMOUR : EQUIP_ACCESSORY;
}

// Bit n stands for character n: a mask of 5 fits characters 0 and 2. The id must be one of
// equipment.
bool equip_fits(int id, int character_id) { return character_id < 16 && character_mask_of(id) >> character_id & 1; }

bool equip_locked() { return save_var(VAR_EQUIPMENT_FLAGS) & EQUIPMENT_LOCKED; }

OrbSetting equip_orb_setting(int id) {
    if (equip_slot_of(id) == EQUIP_WEAPON) {
        const WeaponRecord& weapon = kernel_weapon(id - INVENTORY_FIRST_WEAPON);
        return {weapon.slot_kinds, weapon.ap_growth};
    }
    const ArmourRecord& armour = kernel_armour(id - INVENTORY_FIRST_ARMOUR);
    return {armour.slot_kinds, armour.ap_growth};
}

std::vector<int> equip_fitting_list(int row, EquipSlot slot) {
    std::vector<int> ids;
    // An id that is no equipment has no slot and so equals none, which keeps it away from
    // equip_fits.
    for (InventorySlot held : save_record.items)
        if (int id = inventory_slot_id(held); equip_slot_of(id) == slot && equip_fits(id, save_record.party[row]))
            ids.push_back(id);
    return ids;
}

bool equip_change(int row, EquipSlot slot, std::optional<int> id) {
    CharacterRecord* member = save_party_member(row);
    if (!member) return false;

    const auto items_before = save_record.items;
    // The new piece goes first: if it was the last of its stack, its slot is free for the old
    // piece even in a full inventory. The copy undoes this if there is still no room.
    if (id) inv_item_remove(inventory_slot(*id, 1));
    if (std::optional<int> old = equip_worn(*member, slot)) {
        if (!inv_item_has_room(*old)) {
            save_record.items = items_before;
            return false;
        }
        inv_item_add(inventory_slot(*old, 1));
    }

    // Only the accessory can be left out; a weapon or armour change needs an id.
    member->*WORN[slot] = id ? *id - FIRST_ID[slot] : NO_ACCESSORY;
    // The record must hold the new piece by now, since the orb row is looked up from it.
    if (slot != EQUIP_ACCESSORY) drop_orbs_without_slots(orb_row_of(*member, slot));
    party_recompute_all();
    return true;
}
