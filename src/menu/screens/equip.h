// The equip screen: what a member wears, and what would change with something else.
#pragma once

#include <vector>

#include "party/equip_change.h"
#include "ui/list_cursor.h"

struct EquipScreen {
    bool choosing = false;  // from the list; otherwise the hand is on the three slots
    int member = 0;         // a party row
    bool orb_slots_changed = false;
    ListCursor slots, list;
    std::vector<int> fitting;

    EquipSlot slot() const { return EquipSlot(slots.row); }
};
inline EquipScreen equip_screen;

void equip_screen_draw(int frame);
