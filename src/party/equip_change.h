// What a character wears, and changing it. Things are named by their inventory ids.
#pragma once

#include <optional>
#include <vector>

#include "state/kernel_records.h"

enum EquipSlot : int { EQUIP_WEAPON, EQUIP_ARMOUR, EQUIP_ACCESSORY, EQUIP_SLOTS };

std::optional<int> equip_worn(const CharacterRecord& character, EquipSlot slot);
std::optional<EquipSlot> equip_slot_of(int id);  // none for an item
bool equip_fits(int id, int character_id);
bool equip_locked();  // by the story; that goes for the orbs too

// The orb slots of a weapon or of armour, and how fast orbs grow there. Other things have none.
struct OrbSetting {
    OrbSlotKinds slots{};
    int growth = 0;
};
OrbSetting equip_orb_setting(int id);

// What the inventory holds for that slot of the row's member, in its order.
std::vector<int> equip_fitting_list(int row, EquipSlot slot);

// Exchanges what is worn for something from the inventory, or for no accessory. Orbs that lose their slots go to the
// orb list, where they may push others out. False, and nothing changes, when there is no room for the old piece.
bool equip_change(int row, EquipSlot slot, std::optional<int> id);
