/*
 * Checks the rules that keep a member's points, money and stats within range. The battle record is
 * derived from the saved one, so the point tests edit the save, recompute, then call the function
 * and compare both records. That state is global and the fixture sets only the party and one
 * member, so a test must set whatever else it reads.
 */
#include "party/party.h"

#include <gtest/gtest.h>

#include "state/kernel.h"
#include "state/save_vars.h"

namespace {

// A guest, who uses record 6, stands alone in the middle row.
struct PartyRules : testing::Test {
    CharacterRecord& member = save_record.characters[6];
    PartyBattleRecord& record = party_battle_records[1];

    PartyRules() {
        // Id 200 names nobody, so rows 0 and 2 are both vacant and changes to them must leave the
        // member alone.
        save_record.party = {NO_CHARACTER, 9, 200};
        member = {.accessory = NO_ACCESSORY, .hp = 100, .base_max_hp = 200, .mp = 10, .base_max_mp = 50};
    }
};

TEST_F(PartyRules, PointsStayBetweenZeroAndTheMaximum) {
    struct Case {
        void (*change)(int, int);
        int row, amount, hp, mp;
    };
    // 100 + 32700 is more than a signed 16-bit number holds, so the sum must be clamped before it
    // is narrowed. Row 3 lies outside the party.
    const Case cases[] = {
        {party_hp_add, 1, 30, 130, 10},  {party_hp_add, 1, 32700, 200, 10}, {party_hp_sub, 1, 30, 70, 10},
        {party_hp_sub, 1, 65535, 0, 10}, {party_mp_add, 1, 65535, 100, 50}, {party_mp_sub, 1, 11, 100, 0},
        {party_hp_sub, 0, 5, 100, 10},   {party_hp_sub, 2, 5, 100, 10},     {party_mp_add, 3, 5, 100, 10},
    };
    for (const Case& step : cases) {
        member.hp = 100;
        member.mp = 10;
        party_recompute_all();
        step.change(step.row, step.amount);
        EXPECT_EQ(std::tuple(member.hp, member.mp, record.hp, record.mp),
                  std::tuple(step.hp, step.mp, step.hp, step.mp))
            << &step - cases;
    }
}

TEST_F(PartyRules, RegenerationLeavesHpEvenOrFull) {
    member.base_max_hp = 201;
    // With accessory 27, 199 + 2 reaches the maximum of 201, full though odd, and 0 HP rises too.
    for (auto [accessory, before, after] : {std::array{27, 100, 102}, {27, 199, 201}, {27, 0, 2}, {26, 100, 100}}) {
        member.accessory = accessory;
        member.hp = before;
        party_recompute_all();
        party_regen_step();
        EXPECT_EQ(std::tuple(member.hp, record.hp), std::tuple(after, after));
    }
}

TEST_F(PartyRules, MoneyNeverWraps) {
    save_record.money = 300;
    EXPECT_EQ(party_money_sub(100), 100u);
    // The result is what was really taken, and only 200 is left by now.
    EXPECT_EQ(party_money_sub(500), 200u);
    party_money_add(0xFFFFFFF8);
    EXPECT_EQ(party_money_get(), 0xFFFFFFF8);
    party_money_add(10);
    EXPECT_EQ(party_money_get(), 0xFFFFFFFF);
}

TEST_F(PartyRules, ScriptsScaleHpAndReadLevels) {
    for (int index = 0; index < CHARACTER_COUNT; index++)
        save_record.characters[index] = {.level = uint8_t(10 + index), .hp = 100};
    // Factors are in 65536ths: 32768 gives 50, and 0 or 100 still leaves 1 HP. The sixth record
    // has no factor.
    save_var_set(VAR_HP_FACTORS, {65535, 32768, 0, 100, 49152});
    party_scale_hp();
    for (int index = 0; int hp : {100, 50, 1, 1, 75, 100}) EXPECT_EQ(save_record.characters[index++].hp, hp);

    // Bits 0, 3, 4 and 8 are set, yet level 13 isn't written: place 3 belongs to record 4, and
    // record 3 has none.
    save_record.available_mask = 0b1'0001'1001;
    party_levels_to_vars();
    EXPECT_EQ(save_var(VAR_PARTY_LEVELS), (std::array<uint8_t, 8>{10, 0, 0, 14, 0, 0, 0, 18}));
}

TEST_F(PartyRules, EquipmentAddsUp) {
    kernel_data.weapons[3] = {
        .attack = 18, .status_bit = 40, .elements = 0x11, .stat_ids = {0, 0, 6, 1}, .stat_amounts = {200, 100, 9, 5}};
    kernel_data.armours[2] = {.defence_kind = 0,
                              .defence = 7,
                              .status_bit = 0xFF,
                              .elements = 0x20,
                              .stat_ids = {2, 0xFF, 0xFF, 0xFF},
                              .stat_amounts = {3}};
    kernel_data.accessories[25] = {
        .stat_ids = {3, 0xFF}, .stat_amounts = {1}, .defence_kind = 2, .elements = 0x40, .guard_statuses = 0x3000};
    member.weapon = 3;
    member.armour = 2;
    member.accessory = 25;
    member.base_stats = {10, 10, 10, 10, 200, 10};
    member.stat_bonuses[4] = 60;
    // A second pass must give the same totals, not add the equipment again.
    for (int twice = 0; twice < 2; twice++) party_member_recompute(1);
    // Stat 0 is 10 + 200 + 100 + 15 = 325 and keeps its low byte, 69, while stat 4, 200 + 60,
    // stops at 255. The 15 isn't in the tables above but goes when the equipment does.
    EXPECT_EQ(record.stats, (std::array<uint8_t, 6>{69, 30, 28, 26, 255, 20}));
    EXPECT_EQ(record.guard_elements, (std::array<uint16_t, 3>{0x40, 0, 0x20}));
    // Status bit 40 comes out as bit 8, which is 40 modulo 32.
    EXPECT_EQ(std::tuple(record.attack_elements, record.attack_statuses, record.guard_statuses, record.weapon.attack),
              std::tuple(0x11, 0x100u, 0x3000u, 18));
    EXPECT_EQ(std::tuple(party_equip_byte(1, 0), party_equip_byte(1, 1), party_equip_byte(1, 2)), std::tuple(18, 7, 0));

    member.weapon = member.armour = member.accessory = 200;  // in no table
    party_member_recompute(1);
    EXPECT_EQ(record.stats, (std::array<uint8_t, 6>{10, 10, 10, 10, 255, 10}));
    EXPECT_EQ(record.guard_elements, (std::array<uint16_t, 3>{}));
}

TEST_F(PartyRules, MaximaAreClampedAndLowerThePoints) {
    member.base_max_hp = 8;
    member.mp = member.base_max_mp = 1500;
    party_recompute_all();
    EXPECT_EQ(std::tuple(member.hp, member.max_hp, member.mp, member.max_mp), std::tuple(10, 10, 999, 999));
}

TEST_F(PartyRules, ANewGameHasTheUsualOptions) {
    party_new_game_setup();
    EXPECT_EQ(std::tuple(save_record.options, save_record.battle_speed, save_record.button_order[15]),
              std::tuple(65, 128, 15));
}

}  // namespace
