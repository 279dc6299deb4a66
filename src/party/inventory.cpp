/*
 * Keeps the carried items and orbs in two lists of the save record. Items stack: an id has one
 * slot with a count, which slot_holding finds for the functions that read or change it. Orbs take
 * a slot each, and when none is free inv_orb_add hands the orb back, while inv_orb_add_evict
 * overwrites another. The list of orb news is kept apart from the save record and is filled only
 * by inv_orb_news_push.
 */
#include "party/inventory.h"

#include <algorithm>
#include <utility>

#include "party/orbs.h"
#include "state/kernel.h"
#include "state/save_vars.h"

namespace {

// The low four bits of an orb's kind byte select a kind here, and the kind selects a colour below.
// Type 11 is kind 4 and so gets colour 10, the one that marks a summon orb.
constexpr std::array<uint8_t, 16> ORB_KIND_OF_TYPE = {0, 0, 2, 2, 0, 1, 2, 2, 2, 3, 3, 4, 4, 0, 0, 0};
constexpr std::array<uint8_t, 5> ORB_COLOUR_OF_KIND = {9, 5, 8, 4, 10};

// Indexed by orb id. Id 45 has rank 1 and is the first to give way; id 90 has rank 91 and is the
// last.
constexpr std::array<uint8_t, 91> ORB_RANK = {
    29, 30, 33, 34, 35, 69, 43, 36, 32, 38, 39, 40, 84, 42, 70, 71, 28, 4,  63, 85, 86, 65, 9,
    31, 83, 78, 48, 50, 51, 54, 56, 57, 59, 60, 61, 80, 15, 16, 5,  53, 62, 45, 58, 79, 72, 1,
    2,  3,  89, 10, 11, 18, 12, 13, 14, 19, 20, 21, 22, 23, 17, 26, 24, 8,  55, 25, 6,  7,  27,
    64, 75, 76, 77, 88, 37, 41, 44, 46, 47, 49, 52, 66, 67, 68, 73, 74, 81, 82, 87, 90, 91};

constexpr int SUMMON_ORB_COLOUR = 10;
constexpr size_t MOST_NEWS = 48;

// Compares ids only and ignores the counts. The result points into the save record, so writing
// through it changes the inventory.
InventorySlot* slot_holding(InventorySlot item) {
    for (InventorySlot& slot : save_record.items)
        if (slot != INVENTORY_SLOT_EMPTY && inventory_slot_id(slot) == inventory_slot_id(item)) return &slot;
    return nullptr;
}

}  // namespace

GameText inv_item_name(int inventory_id) { return text_name(TEXT_ITEM, inventory_id, TEXT_SET_NAMES); }

uint16_t inv_item_flags(int id) {
    if (id < INVENTORY_FIRST_WEAPON) return kernel_item(id).restrictions;
    if (id < INVENTORY_FIRST_ARMOUR) return kernel_weapon(id - INVENTORY_FIRST_WEAPON).restrictions;
    if (id < INVENTORY_FIRST_ACCESSORY) return kernel_armour(id - INVENTORY_FIRST_ARMOUR).restrictions;
    return kernel_accessory(id - INVENTORY_FIRST_ACCESSORY).restrictions;
}

InventorySlot inv_item_find(InventorySlot item) {
    const InventorySlot* slot = slot_holding(item);
    return slot ? *slot : INVENTORY_SLOT_EMPTY;
}

int inv_item_count(int id) {
    // A bare id will do as a slot, since its count is not looked at.
    const InventorySlot* slot = slot_holding(id);
    return slot ? inventory_slot_count(*slot) : 0;
}

bool inv_item_has_room(int id) {
    // A stack of 99 has no room even beside empty slots, because an id never gets a second slot.
    return slot_holding(id) ? inv_item_count(id) < MOST_OF_AN_ITEM
                            : std::ranges::count(save_record.items, INVENTORY_SLOT_EMPTY) > 0;
}

// What doesn't fit is lost without a word: 95 and 10 make 99, and a new id vanishes when no slot
// is empty. Ask inv_item_has_room first where that matters.
void inv_item_add(InventorySlot item) {
    if (InventorySlot* slot = slot_holding(item)) {
        int count = inventory_slot_count(*slot) + inventory_slot_count(item);
        *slot = inventory_slot(inventory_slot_id(item), std::min(count, MOST_OF_AN_ITEM));
        return;
    }
    auto empty = std::ranges::find(save_record.items, INVENTORY_SLOT_EMPTY);
    if (empty != save_record.items.end()) *empty = item;
}

InventorySlot inv_item_remove(InventorySlot item) {
    InventorySlot* slot = slot_holding(item);
    if (!slot) return INVENTORY_SLOT_EMPTY;
    int left = inventory_slot_count(*slot) - inventory_slot_count(item);
    // Asked for 5 of a stack of 3, this empties the slot and answers with the 3 that were there.
    if (left <= 0) return std::exchange(*slot, INVENTORY_SLOT_EMPTY);
    *slot = inventory_slot(inventory_slot_id(item), left);
    return item;
}

GameText inv_orb_name(int id) { return text_name(TEXT_ORB, id, TEXT_SET_NAMES); }

int inv_orb_colour(OrbSlot orb) {
    return ORB_COLOUR_OF_KIND[ORB_KIND_OF_TYPE[kernel_orb(orb_slot_id(orb)).kind_byte & 0xF]];
}

int inv_orb_rank(OrbSlot orb) { return kernel_record(ORB_RANK, orb_slot_id(orb)); }

// Bits are only ever added here, so a later orb doesn't take back what an earlier one has told.
void inv_orb_flags_note(OrbSlot orb) {
    uint8_t flags = save_var(VAR_ORB_FLAGS);
    if (inv_orb_colour(orb) == SUMMON_ORB_COLOUR) flags |= GAINED_SUMMON_ORB;
    if (orb_slot_id(orb) == ORB_ENEMY_SKILLS) flags |= GAINED_SKILLS_ORB;
    save_var_set(VAR_ORB_FLAGS, flags);
}

OrbSlot inv_orb_add(OrbSlot orb) {
    auto empty = std::ranges::find(save_record.orbs, ORB_SLOT_EMPTY);
    if (empty == save_record.orbs.end()) return orb;
    *empty = orb;
    inv_orb_flags_note(orb);
    return ORB_SLOT_EMPTY;
}

// The rank of the new orb is not compared, so it may replace a better one. The search for the
// lowest rank runs only when the list is full, so it meets no empty slot.
void inv_orb_add_evict(OrbSlot orb) {
    if (inv_orb_add(orb) == ORB_SLOT_EMPTY)
        inv_orb_news_push(orb_slot_id(orb));
    else
        *std::ranges::min_element(save_record.orbs, {}, inv_orb_rank) = orb;
}

void inv_orb_news_clear() { inv_orbs_gained.clear(); }

void inv_orb_news_push(int id) {
    if (inv_orbs_gained.size() < MOST_NEWS) inv_orbs_gained.push_back(id);
}
