// A slot of the inventory as the item screen and the shop list it.
#pragma once

#include "menu/screens/pen.h"
#include "party/inventory.h"
#include "ui/sprites.h"
#include "ui/widgets.h"

// The pen stands where the name begins.
inline void item_name_draw(const MenuPen& pen, int id, int ink = INK_WHITE) {
    win_item_icon(pen.layout, pen.place({-32, -6}), id, pen.depth);
    pen.text({}, inv_item_name(id), ink);
}

inline void item_line_draw(const MenuPen& pen, InventorySlot slot, int count_x, bool greyed) {
    if (slot == INVENTORY_SLOT_EMPTY) return;
    int ink = greyed ? INK_GREY : INK_WHITE;
    item_name_draw(pen, inventory_slot_id(slot), ink);
    pen.icon({count_x - 2, 5}, ICON_COLON, ink);
    pen.number({count_x, 3}, inventory_slot_count(slot), 3, ink);
}

inline GameText item_help_text(InventorySlot slot) {
    if (slot == INVENTORY_SLOT_EMPTY) return {TEXT_END};
    return text_name(TEXT_ITEM, inventory_slot_id(slot), TEXT_SET_DESCRIPTIONS);
}
