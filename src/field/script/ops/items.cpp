// Opcodes for what the party owns and how it fares: items, orbs, money, HP and MP.
#include "field/script/ops/op.h"
#include "field/script/party.h"
#include "party/inventory.h"
#include "party/party.h"
#include "state/save_vars.h"

namespace {

constexpr int MORE_THAN_ANY_MAXIMUM = 10000;

bool item_is_known() { return arg(0) < INVENTORY_IDS; }

InventorySlot item_args() { return inventory_slot(arg(0), std::min(arg(1), MOST_OF_AN_ITEM)); }

void restore_party() {
    party_recompute_all();
    for (int row = 0; row < PARTY_ROWS; row++) {
        party_hp_add(row, MORE_THAN_ANY_MAXIMUM);
        party_mp_add(row, MORE_THAN_ANY_MAXIMUM);
    }
}

}  // namespace

Turn fop_item_add() {
    if (item_is_known()) inv_item_add(item_args());
    return next();
}

Turn fop_item_remove() {
    if (item_is_known()) inv_item_remove(item_args());
    return next();
}

Turn fop_item_count() {
    InventorySlot slot = item_is_known() ? inv_item_find(arg(0)) : INVENTORY_SLOT_EMPTY;
    store(1, slot == INVENTORY_SLOT_EMPTY ? 0 : inventory_slot_count(slot));
    return next();
}

Turn fop_orb_add() {
    OrbSlot left_over = inv_orb_add(orb_slot(arg(0), arg(1) | arg(2) << 8 | arg(3) << 16));
    save_var_set(VAR_ORBS_FULL, left_over != ORB_SLOT_EMPTY);
    return next();
}

// The inventory doesn't count orbs.
Turn fop_orb_count() {
    store(5, 0);
    return next();
}

Turn fop_money_add() {
    party_money_add(long_arg(0));
    return next();
}

Turn fop_money_sub() {
    party_money_sub(long_arg(0));
    return next();
}

Turn fop_money_get() {
    store(0, save_record.money & 0xFFFF);
    store(1, save_record.money >> 16);
    return next();
}

// Scripts name a member by the field party's slot, the services by the saved party's row.
Turn fop_points(void (*change)(int row, int amount)) {
    party_recompute_all();
    int character = arg(0) < PARTY_ROWS ? fld_party()[arg(0)] : NO_CHARACTER;
    auto row = std::ranges::find(save_record.party, character);
    if (character != NO_CHARACTER && row != save_record.party.end()) change(row - save_record.party.begin(), arg(1));
    return next();
}

Turn fop_party_restore() {
    restore_party();
    return next();
}

// A maximum is only known for somebody in the party, so everybody joins it for a moment.
Turn fop_all_restore() {
    const Party parties[] = {{0, 1, 2}, {3, 4, 5}, {6, 7, 8}, save_record.party};
    for (const Party& party : parties) {
        save_record.party = party;
        restore_party();
        for (int row = 0; row < PARTY_ROWS; row++) {
            if (CharacterRecord* member = save_party_member(row)) member->status = 0;
        }
    }
    return next();
}
