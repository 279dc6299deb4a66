#include "party/orb_events.h"

#include <algorithm>
#include <bit>

#include "engine/log.h"
#include "party/inventory.h"
#include "party/orbs.h"
#include "state/kernel.h"
#include "state/save_vars.h"

namespace {

struct OrbSet {
    std::vector<int> ids;
    bool traded;  // its orbs must be mastered, and are given up for the reward
    int reward;
};

const std::array<OrbSet, 4> ORB_SETS = {{
    {{49, 50, 51, 52, 53, 54, 55, 56, 57, 58, 59, 60, 61, 62, 64, 65, 68, 69, 70, 71, 72}, true, ORB_ALL_SPELLS},
    {{74, 75, 76, 77, 78, 79, 80, 81, 82, 83, 84, 85, 86, 87, 88, 89}, true, ORB_ALL_SUMMONS},
    {{36, 37, 39, 40, 41, 42, 43}, true, ORB_ALL_COMMANDS},
    {{81, 85}, false, 88},
}};

const OrbSet* orb_set(int set) { return set >= 0 && set < std::ssize(ORB_SETS) ? &ORB_SETS[set] : nullptr; }

bool is_available(int index) { return save_record.available_mask >> index & 1; }

using OrbPlaces = std::vector<OrbSlot*>;

void add_places(OrbPlaces& places, std::span<OrbSlot> slots) {
    for (OrbSlot& slot : slots) places.push_back(&slot);
}

OrbPlaces group_places() {
    OrbPlaces places;
    for (int index = 0; index < CHARACTER_COUNT; index++) {
        if (!is_available(index)) continue;
        add_places(places, save_record.characters[index].weapon_orbs);
        add_places(places, save_record.characters[index].armour_orbs);
    }
    add_places(places, save_record.orbs);
    return places;
}

OrbSlot* group_find(OrbSlot orb) {
    for (OrbSlot* place : group_places())
        if (*place == orb && orb != ORB_SLOT_EMPTY) return place;
    return nullptr;
}

// Answers the place that it emptied, or null.
OrbSlot* group_take(OrbSlot orb) {
    OrbSlot* place = group_find(orb);
    if (place) *place = ORB_SLOT_EMPTY;
    return place;
}

OrbSlot* inv_orb_take_mastered(int id) { return group_take(orb_slot(id, ORB_AP_MASTERED)); }

void offer_to_stash(OrbStash& stash, OrbSlot orb) {
    auto place = std::ranges::find(stash, ORB_SLOT_EMPTY);
    if (place == stash.end()) {
        place = std::ranges::min_element(stash, {}, inv_orb_rank);
        if (inv_orb_rank(orb) < inv_orb_rank(*place)) return;
    }
    *place = orb;
}

OrbSlot* free_slot(EquipmentOrbs& orbs, const OrbSlotKinds& kinds) {
    for (int slot = 0; slot < EQUIPMENT_ORB_SLOTS; slot++)
        if (orbs[slot] == ORB_SLOT_EMPTY && kinds[slot] != 0) return &orbs[slot];
    return nullptr;
}

OrbSlot* free_equipment_slot() {
    for (int index = CHARACTER_COUNT - 1; index >= 0; index--) {
        if (!is_available(index)) continue;
        CharacterRecord& character = save_record.characters[index];
        if (OrbSlot* slot = free_slot(character.weapon_orbs, kernel_weapon(character.weapon).slot_kinds)) return slot;
        if (OrbSlot* slot = free_slot(character.armour_orbs, kernel_armour(character.armour).slot_kinds)) return slot;
    }
    return nullptr;
}

void move_to_inventory(EquipmentOrbs& orbs) {
    for (OrbSlot& orb : orbs)
        if (orb != ORB_SLOT_EMPTY) orb = inv_orb_add(orb);
}

bool is_party(const Party& party) {
    auto fits = [&](uint8_t id) {
        return id == NO_CHARACTER || (save_character(id) && std::ranges::count(party, id) == 1);
    };
    return std::ranges::all_of(party, fits) && std::ranges::count(party, NO_CHARACTER) < PARTY_ROWS;
}

}  // namespace

bool inv_orb_has_id(int id) {
    return id != NO_ORB && std::ranges::any_of(group_places(), [&](OrbSlot* orb) { return orb_slot_id(*orb) == id; });
}

bool inv_orb_has_mastered(int id) { return group_find(orb_slot(id, ORB_AP_MASTERED)); }

void inv_orb_set_check(int number) {
    const OrbSet* set = orb_set(number);
    save_var_set(VAR_ORB_SET_CHECK,
                 set && std::ranges::all_of(set->ids, set->traded ? inv_orb_has_mastered : inv_orb_has_id));
}

void inv_orb_set_exchange(int number) {
    const OrbSet* set = orb_set(number);
    if (!set) return;
    OrbSlot* last_emptied = nullptr;
    if (set->traded)
        for (int id : set->ids)
            if (OrbSlot* place = inv_orb_take_mastered(id)) last_emptied = place;

    // The reward must not get lost when the inventory is full.
    OrbSlot reward = orb_slot(set->reward, 0);
    if (inv_orb_add(reward) == ORB_SLOT_EMPTY) return;
    if (!last_emptied) return inv_orb_add_evict(reward);
    *last_emptied = reward;
    inv_orb_flags_note(reward);
}

void inv_orbs_stash_all() {
    OrbStash& stash = save_record.stash;
    stash.fill(ORB_SLOT_EMPTY);
    for (const OrbSlot* orb : group_places())
        if (*orb != ORB_SLOT_EMPTY) offer_to_stash(stash, *orb);
    for (OrbSlot orb : stash) group_take(orb);
}

void inv_orbs_return_all() {
    for (OrbSlot orb : save_record.stash) {
        if (orb == ORB_SLOT_EMPTY) continue;
        if (OrbSlot* slot = free_equipment_slot())
            *slot = orb;
        else
            inv_orb_add(orb);
    }
}

int party_char_orb_count(int id) {
    const CharacterRecord* character = save_character(id);
    if (!character) return 0;
    return 2 * EQUIPMENT_ORB_SLOTS - std::ranges::count(character->weapon_orbs, ORB_SLOT_EMPTY) -
           std::ranges::count(character->armour_orbs, ORB_SLOT_EMPTY);
}

void party_char_unequip_all(int id) {
    CharacterRecord* character = save_character(id);
    if (!character) return;
    move_to_inventory(character->weapon_orbs);
    move_to_inventory(character->armour_orbs);
    if (character->accessory == NO_ACCESSORY) return;
    inv_item_add(inventory_slot(INVENTORY_FIRST_ACCESSORY + character->accessory, 1));
    character->accessory = NO_ACCESSORY;
}

void party_char_stash(int id) {
    CharacterRecord* character = save_character(id);
    if (!character) return;
    auto stash = std::bit_cast<MemberStash>(save_record.stash);
    stash.party = save_record.party;
    stash.weapon = character->weapon;
    stash.armour = character->armour;
    stash.weapon_orbs = character->weapon_orbs;
    stash.armour_orbs = character->armour_orbs;
    std::copy_n(save_record.orbs.begin(), stash.first_orbs.size(), stash.first_orbs.begin());
    save_record.stash = std::bit_cast<OrbStash>(stash);

    character->weapon = 0;
    character->weapon_orbs.fill(ORB_SLOT_EMPTY);
    character->armour_orbs.fill(ORB_SLOT_EMPTY);
    std::fill_n(save_record.orbs.begin(), stash.first_orbs.size(), ORB_SLOT_EMPTY);
}

void party_char_restore(int id) {
    CharacterRecord* character = save_character(id);
    if (!character) return;
    auto stash = std::bit_cast<MemberStash>(save_record.stash);
    if (!is_party(stash.party)) {
        eng_log("ERROR: NO PARTY MEMBER IS STASHED\n");
        return;
    }
    save_record.party = stash.party;
    character->weapon = stash.weapon;
    character->armour = stash.armour;
    character->weapon_orbs = stash.weapon_orbs;
    character->armour_orbs = stash.armour_orbs;
    std::ranges::copy(stash.first_orbs, save_record.orbs.begin());
}
