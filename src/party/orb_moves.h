// Moving orbs between the characters' slots and the orb list. The caller recomputes the party afterwards.
#pragma once

#include "state/kernel_records.h"

// The slots of a character's weapon (row 0) or armour (row 1).
struct OrbRow {
    const OrbSlotKinds& kinds;
    EquipmentOrbs& orbs;
};
constexpr int ORB_ROWS = 2;
OrbRow orb_row_of(CharacterRecord& character, int row);

bool orb_take_out(OrbSlot& slot);                   // false when it is empty or the list is full
void orb_take_all_out(CharacterRecord& character);  // those for which the list has room
void orb_row_exchange(OrbRow a, OrbRow b);          // where both have a slot

// By colour, then from the highest id down, then from the most AP down.
void orb_list_sort();
