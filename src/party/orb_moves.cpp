#include "party/orb_moves.h"

#include <bit>

#include "party/inventory.h"
#include "party/quick_sort.h"
#include "state/kernel.h"

OrbRow orb_row_of(CharacterRecord& character, int row) {
    if (row == 0) return {kernel_weapon(character.weapon).slot_kinds, character.weapon_orbs};
    return {kernel_armour(character.armour).slot_kinds, character.armour_orbs};
}

bool orb_take_out(OrbSlot& slot) {
    if (slot == ORB_SLOT_EMPTY) return false;
    slot = inv_orb_add(slot);
    return slot == ORB_SLOT_EMPTY;
}

void orb_take_all_out(CharacterRecord& character) {
    for (int slot = 0; slot < EQUIPMENT_ORB_SLOTS; slot++) {
        orb_take_out(character.weapon_orbs[slot]);
        orb_take_out(character.armour_orbs[slot]);
    }
}

void orb_row_exchange(OrbRow a, OrbRow b) {
    for (int slot = 0; slot < EQUIPMENT_ORB_SLOTS; slot++)
        if (a.kinds[slot] && b.kinds[slot]) std::swap(a.orbs[slot], b.orbs[slot]);
}

void orb_list_sort() {
    constexpr int NO_COLOUR = 128;
    menu_sort_by(save_record.orbs, [](OrbSlot orb) {
        return std::pair(orb == ORB_SLOT_EMPTY ? NO_COLOUR : inv_orb_colour(orb), ~std::rotr(orb, 8));
    });
}
