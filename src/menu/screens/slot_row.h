// Orbs, the slots that hold them, and the equipment that has the slots.
#pragma once

#include "menu/screens/pen.h"
#include "party/orb_moves.h"

void orb_icon_draw(const MenuPen& pen, Spot spot, OrbSlot orb);

// The row has its corner at the pen. Without `orbs` it is shown empty.
void orb_slot_row(const MenuPen& pen, const OrbSlotKinds& kinds, const EquipmentOrbs* orbs = nullptr);
inline void orb_slot_row(const MenuPen& pen, OrbRow row) { orb_slot_row(pen, row.kinds, &row.orbs); }

// Two lines on a weapon or armour: its slots, and how fast orbs grow in them.
void equip_orb_setting_draw(const MenuPen& pen, int inventory_id, int slots_y, int growth_y);

// What the character wears, with the orbs: five lines that are `line` apart.
void equip_block_draw(const MenuPen& pen, CharacterRecord& character, Spot line);
