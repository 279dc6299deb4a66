// What the menu's screens do to the party and its possessions: items, spells, sorts, equipment and orbs.
#include <gtest/gtest.h>

#include <random>

#include "party/equip_change.h"
#include "party/inventory.h"
#include "party/item_sort.h"
#include "party/item_use.h"
#include "party/orb_moves.h"
#include "party/party.h"
#include "party/quick_sort.h"
#include "party/spell_casting.h"
#include "state/kernel.h"
#include "state/save_vars.h"

namespace {

using Ints = std::vector<int>;
using Slots = std::vector<InventorySlot>;

// Characters 0 and 1 stand in the first two rows, with 1,001 HP and 200 MP at most.
struct Possessions : testing::Test {
    CharacterRecord &first = save_record.characters[0], &second = save_record.characters[1];

    Possessions() { reset(); }

    // The recompute comes last because the battle records are derived from the points set before
    // it.
    void reset(const Ints& points = {1001, 200, 1001, 200}) {
        save_record = {.party = {0, 1, NO_CHARACTER}};
        // Item 0 is a real item, so the list must hold the empty marker rather than zeroes.
        save_record.items.fill(INVENTORY_SLOT_EMPTY);
        save_record.orbs.fill(ORB_SLOT_EMPTY);
        for (CharacterRecord& record : save_record.characters) {
            record = {.level = 4,
                      .base_stats = {0, 0, 6},
                      .accessory = NO_ACCESSORY,
                      .base_max_hp = 1001,
                      .base_max_mp = 200};
            record.weapon_orbs.fill(ORB_SLOT_EMPTY);
            record.armour_orbs.fill(ORB_SLOT_EMPTY);
        }
        first.hp = points[0], first.mp = points[1], second.hp = points[2], second.mp = points[3];
        party_recompute_all();
    }
    Ints points() const { return {first.hp, first.mp, second.hp, second.mp}; }

    static void carry(const Slots& slots) {
        save_record.items.fill(INVENTORY_SLOT_EMPTY);
        std::ranges::copy(slots, save_record.items.begin());
    }
    static Slots carried(int count) { return {save_record.items.begin(), save_record.items.begin() + count}; }
};

TEST_F(Possessions, ItemsRestore) {
    using enum ItemOutcome;
    struct Case {
        int id, row;
        Ints before;
        ItemOutcome outcome;
        // Defaults to the points before, so a refused case needn't repeat them.
        Ints after = before;
    };
    // Item 0 adds 100 HP and item 1 adds 500. Item 7 is refused to the living and gives the fallen
    // a quarter of 1001, 250. Item 70 ignores the empty row it is aimed at, fills the living and
    // passes over the fallen. Item 6 is used up when somebody is short of HP, even if that one has
    // fallen and nothing changes.
    const Case cases[] = {
        {0, 0, {10, 0, 5, 5}, Used, {110, 0, 5, 5}},
        {1, 1, {10, 0, 5, 5}, Used, {10, 0, 505, 5}},
        {2, 0, {1001, 0, 5, 5}, Refused},
        {2, 0, {0, 0, 5, 5}, Refused},
        {3, 0, {10, 150, 5, 5}, Used, {10, 200, 5, 5}},
        {4, 0, {10, 200, 5, 5}, Refused},
        {5, 0, {1001, 7, 5, 5}, Used, {1001, 200, 5, 5}},
        {0, 2, {10, 0, 5, 5}, Refused},
        {70, 2, {10, 0, 0, 5}, Used, {1001, 200, 0, 5}},
        {6, 0, {1001, 200, 0, 200}, Used},
        {6, 0, {1001, 200, 1001, 200}, Refused},
        {7, 1, {10, 0, 0, 5}, Used, {10, 0, 250, 5}},
        {7, 0, {10, 0, 0, 5}, Refused},
        {8, 0, {10, 0, 0, 5}, Nothing},
    };
    for (const Case& test : cases) {
        reset(test.before);
        carry({inventory_slot(test.id, 2)});
        EXPECT_EQ(item_use(test.id, test.row), test.outcome) << &test - cases;
        EXPECT_EQ(points(), test.after) << &test - cases;
        // Of the two carried, one is spent only when the use succeeds.
        EXPECT_EQ(inv_item_count(test.id), test.outcome == Used ? 1 : 2) << &test - cases;
    }
}

TEST_F(Possessions, MoodsUndoEachOtherAndTonicsStopAtTheTop) {
    constexpr int REFUSED = -1;
    // Items 13 and 14 set 0x20 and 0x10, or clear the other's bit if that alone is set. With both
    // set they differ: 13 is refused because its own bit is there, while 14 clears 0x20 and leaves
    // 0x10.
    for (auto [id, before, after] : {std::array{13, 0, 0x20},
                                     {13, 0x10, 0},
                                     {13, 0x20, REFUSED},
                                     {13, 0x30, REFUSED},
                                     {14, 0, 0x10},
                                     {14, 0x20, 0},
                                     {14, 0x10, REFUSED},
                                     {14, 0x30, 0x10}}) {
        first.status = before;
        EXPECT_EQ(item_use(id, 0) == ItemOutcome::Used ? first.status : REFUSED, after) << id << " " << before;
    }

    // Item 73 raises the bonus of 3 to 4, and 6 + 4 shows at once as 10 in the battle record. Item
    // 74 is refused because its bonus is already 255.
    second.stat_bonuses = {0, 0, 3, 255};
    EXPECT_EQ(item_use(73, 1), ItemOutcome::Used);
    EXPECT_EQ(party_battle_records[1].magic_attack, 10);
    EXPECT_EQ(item_use(74, 1), ItemOutcome::Refused);
}

TEST_F(Possessions, AManualTeachesItsOwnCharacterWhoKnowsTheRest) {
    // Places 0, 3 and 9 hold limits, and a place's number is its bit in learned_limits. The manual
    // needs bits 0 and 3 and adds bit 9, so 0x009 becomes 0x209.
    kernel_data.battle.growth[7].limit_ids = {128, 0xFF, 0xFF, 129, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 130, 0xFF, 0xFF};
    uint16_t& learned = save_record.characters[7].learned_limits = 1;
    // Character 10 uses record 7 as well, but the manual goes by the character and still refuses
    // 10.
    save_record.party = {0, 7, 10};
    carry({inventory_slot(93, 2)});
    EXPECT_EQ(item_use(93, 0), ItemOutcome::WrongCharacter);
    EXPECT_EQ(item_use(93, 1), ItemOutcome::NotReady);
    learned = 0b1001;
    EXPECT_EQ(item_use(93, 2), ItemOutcome::WrongCharacter);
    EXPECT_EQ(item_use(93, 1), ItemOutcome::Learned);
    EXPECT_EQ(item_use(93, 1), ItemOutcome::NotReady);
    EXPECT_EQ(std::tuple(learned, inv_item_count(93)), std::tuple(0x209, 1));
}

TEST_F(Possessions, TheStoryForbidsTwoItems) {
    EXPECT_EQ(std::tuple(item_menu_flags(70), item_menu_flags(98)), std::tuple(0, ITEM_NOT_IN_MENU));
    // The two bits work in opposite ways: bit 9 takes item 70 out of the menu, and bit 1 lets item
    // 98 in.
    save_var_set(VAR_MENU_GREYED, 1 << 9);
    save_var_set(VAR_ITEM_FLAGS, 2);
    EXPECT_EQ(std::tuple(item_menu_flags(70), item_menu_flags(98)), std::tuple(ITEM_NOT_IN_MENU, 0));
}

// The caster's power is (6 + 4) x 6 = 60, and every spell costs 6 MP.
TEST_F(Possessions, SpellsHeal) {
    using enum CastOutcome;
    struct Case {
        uint8_t spell;
        int target;
        Ints before;
        CastOutcome outcome;
        Ints after = before;
    };
    // Spell 0 heals 170, or two thirds of that, 113, for each of the whole party. Spell 7 gives
    // the fallen 250, or half of that, 125, when spread, and passes over the living. Spell 2 is
    // cast although the only one short of HP has fallen and gains nothing. MP is paid only when
    // the outcome is Cast.
    const Case cases[] = {
        {0, 1, {1, 6, 1, 0}, Cast, {1, 0, 171, 0}},
        {0, 1, {1, 5, 1, 0}, TooLittleMp},
        {1, 0, {1, 6, 1, 0}, Cast, {721, 0, 1, 0}},
        {0, WHOLE_PARTY, {1, 6, 2, 0}, Cast, {114, 0, 115, 0}},
        {2, WHOLE_PARTY, {1001, 6, 0, 0}, Cast, {1001, 0, 0, 0}},
        {2, WHOLE_PARTY, {1001, 6, 1001, 0}, Refused},
        {0, 1, {1, 6, 0, 0}, Refused},
        {0, 2, {1, 6, 1, 0}, Refused},
        {7, 1, {1, 6, 0, 0}, Cast, {1, 0, 250, 0}},
        {7, WHOLE_PARTY, {1, 6, 0, 0}, Cast, {1, 0, 125, 0}},
        {8, WHOLE_PARTY, {1, 6, 1, 0}, Refused},
        {8, 1, {1, 6, 0, 0}, Cast, {1, 0, 1001, 0}},
        {51, 0, {1, 6, 1, 0}, Cast, {1001, 0, 1, 0}},
        {51, WHOLE_PARTY, {1, 6, 1, 0}, Nothing},
    };
    for (const Case& test : cases) {
        reset(test.before);
        EXPECT_EQ(spell_cast(0, {.id = test.spell, .cost = 6}, test.target), test.outcome) << &test - cases;
        EXPECT_EQ(points(), test.after) << &test - cases;
    }

    // Character 10 uses record 7 and casts without paying. The last case above left the first
    // character at 1 HP, so there is something to heal.
    save_record.party[2] = 10;
    save_record.characters[7].hp = save_record.characters[7].mp = 9;
    party_recompute_all();
    EXPECT_EQ(spell_cast(2, {.id = 0, .cost = 6}, 0), Cast);
    EXPECT_EQ(save_record.characters[7].mp, 9);
}

TEST(QuickSort, SortsAnyListAndLeavesEqualsInItsOwnOrder) {
    std::mt19937 random(1);
    for (int round = 0; round < 300; round++) {
        std::array<int, 23> list;
        // The range grows from one value to 30, so the lists begin all equal and become more
        // varied.
        for (int& value : list) value = random() % (1 + round % 30);
        auto sorted = list;
        std::ranges::sort(sorted);
        menu_sort_by(list, std::identity());
        ASSERT_EQ(list, sorted);
    }

    // The order among equals is part of the result, and it isn't a stable one, which would be 10,
    // 11, 12, 20, 21. Another algorithm could pass the rounds above and still fail here.
    std::array list = {20, 10, 21, 11, 12};
    menu_sort_by(list, [](int value) { return value / 10; });
    EXPECT_EQ(list, (std::array{12, 10, 11, 21, 20}));
}

TEST_F(Possessions, AreSortedInSevenWays) {
    const InventorySlot a = inventory_slot(0, 5), b = inventory_slot(1, 99), c = inventory_slot(128, 1);
    constexpr InventorySlot NONE = INVENTORY_SLOT_EMPTY;
    // The restrictions leave a for the menu only, b for battle and c for throwing, so orders 1 to
    // 3 each have one clear first.
    kernel_data.items[0].restrictions = ITEM_NOT_IN_BATTLE | ITEM_NOT_THROWN;
    kernel_data.items[1].restrictions = ITEM_NOT_IN_MENU | ITEM_NOT_THROWN;
    kernel_data.weapons[0].restrictions = ITEM_NOT_IN_MENU | ITEM_NOT_IN_BATTLE;
    // Order 0 moves nothing and keeps the gaps. Orders 6 and 7 go by count: 99, 5, 1 and then 1,
    // 5, 99.
    const Slots beginnings[] = {{NONE, c, NONE, a}, {a}, {b}, {c}, {a, b, c}, {c, b, a}, {b, a, c}, {c, a, b}};
    static_assert(std::size(beginnings) == ITEM_ORDER_COUNT, "a new order needs its beginning");
    for (int order = 0; order < ITEM_ORDER_COUNT; order++) {
        carry({NONE, c, NONE, a, b});
        item_sort(order);
        EXPECT_EQ(carried(beginnings[order].size()), beginnings[order]) << order;
        EXPECT_EQ(std::ranges::count(carried(order ? 3 : 5), NONE), order ? 0 : 2) << order;
    }
}

TEST_F(Possessions, OrbsAreSortedByColourIdAndAp) {
    kernel_data.orbs[5].kind_byte = kernel_data.orbs[6].kind_byte = 9;
    kernel_data.orbs[200].kind_byte = 11;
    // Within one kind the higher id comes first, and of two alike the mastered one.
    const std::vector<OrbSlot> sorted = {
        orb_slot(6, 1), orb_slot(5, ORB_AP_MASTERED), orb_slot(5, 0), orb_slot(9, 0), orb_slot(200, 0), ORB_SLOT_EMPTY};
    // The orbs lie backwards from place 199 down, with gaps between, so the sort must both reverse
    // them and close up.
    for (size_t index = 0; index < sorted.size(); index++) save_record.orbs[199 - 30 * index] = sorted[index];
    orb_list_sort();
    EXPECT_EQ(std::vector(save_record.orbs.begin(), save_record.orbs.begin() + 6), sorted);
}

TEST_F(Possessions, AChangeOfEquipmentLosesNothing) {
    auto full_of = [](Slots slots) {
        while (slots.size() < 320) slots.push_back(inventory_slot(1, 1));
        return slots;
    };
    const InventorySlot worn = inventory_slot(128, 1), one = inventory_slot(129, 1), two = inventory_slot(129, 2);
    struct Case {
        Slots before;
        int id;
        std::optional<Slots> after;  // its first two; none: refused
    };
    // The new weapon leaves the list before the old one goes in. So the last 129 frees its slot
    // for the worn 128 even in a full list, but one of two frees nothing. A 100th 128 doesn't fit
    // either, while changing 128 for itself goes from 99 to 98 and back.
    const Case cases[] = {
        {{two}, 129, {{one, worn}}},
        {full_of({one}), 129, {{worn, inventory_slot(1, 1)}}},
        {full_of({two}), 129, std::nullopt},
        {{inventory_slot(128, 99), one}, 129, std::nullopt},
        {{inventory_slot(128, 99), one}, 128, {{inventory_slot(128, 99), one}}},
    };
    for (const Case& test : cases) {
        first.weapon = 0;
        carry(test.before);
        const Slots before = carried(2);
        EXPECT_EQ(equip_change(0, EQUIP_WEAPON, test.id), test.after.has_value()) << &test - cases;
        EXPECT_EQ(carried(2), test.after.value_or(before)) << &test - cases;
        EXPECT_EQ(first.weapon, test.after ? test.id - 128 : 0);
    }

    // Accessory 2 is item 290. Taking it off needs room too, so with 99 carried it stays on.
    first.accessory = 2;
    carry({inventory_slot(290, 99)});
    EXPECT_FALSE(equip_change(0, EQUIP_ACCESSORY, std::nullopt));
    carry({});
    EXPECT_TRUE(equip_change(0, EQUIP_ACCESSORY, std::nullopt));
    EXPECT_EQ(std::tuple(first.accessory, inv_item_count(290)), std::tuple(NO_ACCESSORY, 1));
}

TEST_F(Possessions, OrbsWithoutASlotGoToTheListAndPushTheLeastOut) {
    // Item 257 is armour 1, which has a single slot, and mask 1 admits character 0 alone.
    kernel_data.armours[1] = {.defence = 30, .slot_kinds = {5}, .character_mask = 1};
    carry({inventory_slot(258, 1), inventory_slot(257, 1)});
    EXPECT_EQ(equip_fitting_list(0, EQUIP_ARMOUR), Ints{257});
    EXPECT_EQ(equip_fitting_list(1, EQUIP_ARMOUR), Ints{});

    first.armour_orbs[0] = orb_slot(1, 0), first.armour_orbs[1] = orb_slot(2, 7);
    // The list is full, so the orb that loses its slot takes the place of 49, not of a 48.
    save_record.orbs.fill(orb_slot(48, 0));
    save_record.orbs[9] = orb_slot(49, 0);
    ASSERT_TRUE(equip_change(0, EQUIP_ARMOUR, 257));
    EXPECT_EQ(std::tuple(first.armour_orbs[0], first.armour_orbs[1], save_record.orbs[9]),
              std::tuple(orb_slot(1, 0), ORB_SLOT_EMPTY, orb_slot(2, 7)));
    EXPECT_EQ(party_battle_records[0].defence, 30);
}

}  // namespace
