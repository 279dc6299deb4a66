#include "party/inventory.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "party/orb_events.h"
#include "state/kernel.h"
#include "state/save_vars.h"

namespace {

constexpr OrbSlot EMPTY = ORB_SLOT_EMPTY;
constexpr OrbSlot LOWEST_RANK = 45, HIGHEST_RANK = 90;
constexpr OrbSlot mastered(int id) { return orb_slot(id, ORB_AP_MASTERED); }

struct Inventory : testing::Test {
    std::array<OrbSlot, 200>& orbs = save_record.orbs;
    CharacterRecord &first = save_record.characters[0], &absent = save_record.characters[1],
                    &last = save_record.characters[8];

    Inventory() {
        save_record.items.fill(INVENTORY_SLOT_EMPTY);
        orbs.fill(EMPTY);
        save_record.available_mask = 0x101;
        for (CharacterRecord& character : save_record.characters) {
            character.weapon_orbs.fill(EMPTY);
            character.armour_orbs.fill(EMPTY);
        }
        inv_orb_news_clear();
    }
};

TEST_F(Inventory, ItemsStackUpTo99AndLeaveWhole) {
    auto& items = save_record.items;
    items[1] = inventory_slot(5, 50);
    inv_item_add(inventory_slot(5, 60));
    inv_item_add(inventory_slot(300, 2));
    EXPECT_EQ(std::pair(items[0], items[1]), std::pair(inventory_slot(300, 2), inventory_slot(5, 99)));
    EXPECT_EQ(inv_item_remove(inventory_slot(5, 89)), inventory_slot(5, 89));
    EXPECT_EQ(inv_item_find(5), inventory_slot(5, 10));
    EXPECT_EQ(inv_item_remove(inventory_slot(5, 99)), inventory_slot(5, 10));
    EXPECT_EQ(inv_item_remove(inventory_slot(300, 2)), inventory_slot(300, 2));
    for (int id : {5, 300, 511}) EXPECT_EQ(inv_item_remove(inventory_slot(id, 1)), INVENTORY_SLOT_EMPTY);

    items.fill(inventory_slot(1, 1));
    inv_item_add(inventory_slot(2, 1));
    EXPECT_EQ(inv_item_find(2), INVENTORY_SLOT_EMPTY);
}

TEST_F(Inventory, FlagsComeFromTheTableOfTheId) {
    kernel_data.items[127].restrictions = 1;
    kernel_data.weapons[0].restrictions = 2;
    kernel_data.armours[0].restrictions = 3;
    kernel_data.accessories[0].restrictions = 4;
    for (auto [id, flags] : {std::pair{127, 1}, {128, 2}, {256, 3}, {288, 4}, {511, 0}})
        EXPECT_EQ(inv_item_flags(id), flags);
}

TEST_F(Inventory, EveryOrbHasARankOfItsOwn) {
    std::set<int> ranks;
    for (int id = 0; id < 256; id++) ranks.insert(inv_orb_rank(id));
    EXPECT_EQ(std::pair(ranks.size(), *ranks.rbegin()), std::pair(size_t{92}, 91));
}

TEST_F(Inventory, NewOrbsAreNewsUntilThereIsNoRoom) {
    kernel_data.orbs[74].kind_byte = 0x3B;
    inv_orb_add_evict(74);
    EXPECT_EQ(save_var(VAR_ORB_FLAGS), 1);
    for (int more = 0; more < 199; more++) inv_orb_add_evict(44);
    EXPECT_EQ(save_var(VAR_ORB_FLAGS), 3);
    EXPECT_EQ(std::pair(inv_orbs_gained.size(), inv_orbs_gained[0]), (std::pair<size_t, uint8_t>(48, 74)));

    inv_orb_news_clear();
    orbs[20] = mastered(LOWEST_RANK);
    orbs[30] = LOWEST_RANK;
    EXPECT_EQ(inv_orb_add(7), 7u);
    inv_orb_add_evict(7);
    EXPECT_EQ(std::pair(orbs[20], orbs[30]), std::pair(7u, LOWEST_RANK));
    EXPECT_TRUE(inv_orbs_gained.empty());
}

TEST_F(Inventory, ASetIsCheckedAndTraded) {
    auto owned = [](int set) {
        inv_orb_set_check(set);
        return save_var(VAR_ORB_SET_CHECK);
    };
    std::ranges::copy(std::array{mastered(36), mastered(36), mastered(37), mastered(39), mastered(40), 41u, 81u},
                      &orbs[0]);
    last.armour_orbs = {mastered(42), mastered(43), orb_slot(85, 9), EMPTY, EMPTY, EMPTY, EMPTY, EMPTY};
    absent.weapon_orbs[0] = mastered(41);
    EXPECT_EQ(std::tuple(owned(3), owned(4), owned(2)), std::tuple(1, 0, 0));
    first.weapon_orbs[7] = mastered(41);
    EXPECT_EQ(owned(2), 1);

    inv_orb_set_exchange(2);
    EXPECT_EQ(std::tuple(orbs[0], orbs[1], orbs[2], orbs[5]), std::tuple(48u, mastered(36), EMPTY, 41u));
    EXPECT_EQ(std::tuple(party_char_orb_count(0), party_char_orb_count(1), party_char_orb_count(8)),
              std::tuple(0, 1, 1));
    inv_orb_set_exchange(3);
    EXPECT_EQ(std::pair(orbs[2], orbs[6]), std::pair(88u, 81u));
}

TEST_F(Inventory, AFullInventorySwallowsNoReward) {
    orbs.fill(HIGHEST_RANK);
    orbs[9] = LOWEST_RANK;
    last.weapon_orbs[0] = mastered(36);
    first.armour_orbs[3] = mastered(43);
    inv_orb_set_exchange(2);
    EXPECT_EQ(std::tuple(last.weapon_orbs[0], first.armour_orbs[3], orbs[9]), std::tuple(EMPTY, 48u, LOWEST_RANK));
    inv_orb_set_exchange(3);
    EXPECT_EQ(orbs[9], 88u);
}

TEST_F(Inventory, UnequippingLeavesWhatHasNoRoom) {
    orbs.fill(1);
    orbs[199] = EMPTY;
    first.weapon_orbs[4] = 5;
    first.armour_orbs[0] = 6;
    first.accessory = 3;
    for (int character : {0, 0, -1, 11}) party_char_unequip_all(character);
    EXPECT_EQ(std::tuple(orbs[199], first.weapon_orbs[4], first.armour_orbs[0]), std::tuple(5u, EMPTY, 6u));
    EXPECT_EQ(std::pair(inv_item_find(291), first.accessory), std::pair(inventory_slot(291, 1), NO_ACCESSORY));
}

TEST_F(Inventory, TheStashTakesTheBest48AndReturnsThemToRealSlots) {
    first.weapon_orbs[0] = orb_slot(LOWEST_RANK, 1);
    std::fill_n(orbs.begin(), 47, HIGHEST_RANK);
    orbs[47] = orb_slot(LOWEST_RANK, 2);  // of equal rank, so it displaces the earlier one
    orbs[48] = 91;                        // of no rank
    inv_orbs_stash_all();
    EXPECT_EQ(std::tuple(save_record.stash[0], first.weapon_orbs[0], orbs[48]),
              std::tuple(orb_slot(LOWEST_RANK, 2), orb_slot(LOWEST_RANK, 1), 91u));
    EXPECT_EQ(std::ranges::count(orbs, EMPTY), 199);

    kernel_data.weapons[0].slot_kinds = {0, 1};
    kernel_data.armours[0].slot_kinds = {1};
    inv_orbs_return_all();
    EXPECT_EQ(std::tuple(last.weapon_orbs[0], last.weapon_orbs[1], last.armour_orbs[0], first.weapon_orbs[1]),
              std::tuple(EMPTY, orb_slot(LOWEST_RANK, 2), HIGHEST_RANK, HIGHEST_RANK));
    EXPECT_EQ(party_char_orb_count(1), 0);
    EXPECT_EQ(std::ranges::count(orbs, HIGHEST_RANK), 44);
}

TEST_F(Inventory, AStashedMemberComesBack) {
    save_record.party = {8, NO_CHARACTER, 10};
    last.weapon = 12;
    last.armour = 4;
    last.weapon_orbs[7] = 1;
    last.armour_orbs[0] = 2;
    std::fill_n(orbs.begin(), 4, 3);
    const SaveRecord before = save_record;
    party_char_stash(8);
    EXPECT_EQ(std::tuple(last.weapon, party_char_orb_count(8), orbs[2], orbs[3]), std::tuple(0, 0, EMPTY, 3u));

    save_record.party = {0, 1, 2};
    last.armour = orbs[0] = 9;
    party_char_restore(8);
    save_record.stash = before.stash;
    EXPECT_EQ(std::memcmp(&save_record, &before, sizeof before), 0);
}

TEST_F(Inventory, WhatIsNoPartyIsNotRestored) {
    save_record.party = {0, 1, 2};
    for (OrbSlot stashed : {0u, EMPTY, 0x020131u, 0xFF0303u}) {
        save_record.stash.fill(stashed);
        party_char_restore(0);
        EXPECT_EQ(save_record.party, (Party{0, 1, 2}));
    }
}

}  // namespace
