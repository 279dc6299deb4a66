// Each added effect on the test's spell, which does 20 times its power: 100 unless something changes that.
#include "battle/rules/items.h"
#include "state/battle_display.h"
#include "tests/battle/rules/bout.h"

namespace {

using Ints = std::vector<int>;

void give_effect(int effect, int parameter = 0) {
    Bout::effect().added_effect = effect;
    Bout::effect().added_effect_parameter = parameter;
}

// Ability n does n times 20.
void number_the_abilities() {
    for (int attack = FIRST_SUMMON; attack < FIRST_LIMIT; attack++) kernel_data.attacks[attack].effect.power = attack;
}

void make_123_a_blow() { kernel_data.attacks[123].effect.formula = 0x31, kernel_data.attacks[123].effect.power = 16; }

CharacterRecord& hero() { return save_record.characters[HERO]; }

TEST(AddedEffects, ChangeTheNumbers) {
    struct Case {
        int effect, parameter;
        void (*prepare)();
        Ints numbers;
    };
    const Case cases[] = {
        {0, 3, [] {}, {100, 100, 100}},
        {1, 0, [] {}, {100}},
        {1, 0, [] { Bout::spell().accuracy = 0; }, {97 * 20}},
        {2, 129, [] {}, {96 * 20}},
        {2, 128, [] {}, {100}},
        {4, 1, [] { Bout::effect().formula = 0x31, Bout::effect().power = 16; }, {208 * 3969 / 4096}},
        {4, 0, [] { Bout::effect().formula = 0x31, Bout::effect().power = 16; }, {104 * 3969 / 4096}},
        {8, 0, [] {}, {(3 + 4) * 8 * 20}},
        {9, 0, [] {}, {800}},
        {9, 0, [] { btl_record(FOE).level = 11; }, {100}},
        {10,
         0,
         [] { btl_record(HERO).status = STATUS_VENOM | STATUS_DOOMED | STATUS_QUICK, btl_record(HERO).hp = 250; },
         {500}},
        {11, 0, [] { btl_record(HERO).status = STATUS_DOOMED, btl_record(HERO).hp = 251; }, {400}},
        {11, 0, [] { btl_record(HERO).hp = 250; }, {200}},
        {12, 0, [] { btl_record(FRIEND).status = btl_record(THIRD).status = STATUS_FALLEN; }, {300}},
        {13, 0, [] { btl_record(FOE).level = 33; }, {660}},
        {15,
         0,
         [] {
             btl_dice_faces = {0, 0, 0};
         },
         {105 * 20}},
        {15,
         0,
         [] {
             btl_dice_faces = {5, 5, 5};
         },
         {110 * 20}},
        {15,
         0,
         [] {
             btl_dice_faces = {5, 5, 4};
         },
         {111 * 20}},
        {15,
         0,
         [] {
             btl_dice_faces = {1, 1, 1}, party_battle_records[HERO].abilities[TEST_SPELL].uses = 1;
         },
         {(FIRST_SUMMON + (4 + 4 * 5) / 2 - 4) * 20}},
        {24, 123, [] {}, {100, 123 * 20}},
        {24, 123, [] { btl_record(FOE).hp = 1; }, {100}},
        {24, 123, make_123_a_blow, {100, 104 * 3969 / 4096}},
        {24, 123 + 0x80, make_123_a_blow, {100, 208 * 3969 / 4096}},                           // surely critical
        {24, TEST_SPELL, [] { Bout::effect().elements = ELEMENT_RESTORING; }, Ints(63, 100)},  // it adds itself
        {30, 0, [] { btl_record(HERO).hp = 500; }, {(7 + 1) * 20}},
        {31, 0, [] { btl_record(HERO).mp = 24; }, {(3 + 1) * 20}},
        {31, 0, [] { btl_record(HERO).max_mp = 0; }, {20}},
        {32,
         0,
         [] {
             kernel_data.orbs[0].ap_levels = {10, 3200, 0xFFFF, 0xFFFF}, hero().weapon_orbs[0] = orb_slot(0, 900'000);
         },
         {(10 + 1) * 20}},
        {33, 0, [] { hero().kill_count = 128 * 16; }, {(5 + 10) * 20}},
        {34,
         0,
         [] { btl_data.members[HERO].shown_limit_gauge = 128, btl_data.members[HERO].limit_level = 4; },
         {(10 + 1) * 20}},
        {36, 0, [] {}, {100}},
        // The class of the formula names effect 30: power 16.
        {0xFF, 0, [] { Bout::effect().formula = 0xA4; }, {104 * 3969 / 4096}},
    };
    for (const Case& each : cases) {
        Bout bout;
        number_the_abilities();
        give_effect(each.effect, each.parameter);
        bout.start();
        each.prepare();
        bout.cast(row_bit(FOE));
        Ints numbers = Bout::numbers();
        numbers.resize(std::min<size_t>(numbers.size(), 63));
        EXPECT_EQ(numbers, each.numbers) << "effect " << each.effect;
    }
}

TEST(AddedEffects, LeaveTheirMark) {
    using Percents = std::array<int, PCT_COUNT>;
    struct Case {
        int effect, parameter, target;
        bool (*holds)();
    };
    const Case cases[] = {
        {5, 0, FOE, [] { return btl_state.over_flags == BTL_OVER_ENDED; }},
        {14, 0, FOE, [] { return btl_record(THIRD).hp == 1000 && !btl_has(THIRD, STATUS_FALLEN); }},
        {17, 0, FRIEND, [] { return save_record.party[FRIEND] == NO_CHARACTER && !btl_data.departed; }},
        {18, 0, FRIEND, [] { return btl_is_absent(FRIEND) && btl_data.departed == row_bit(FRIEND); }},
        {20, 0, FOE, [] { return btl_data.members[FRIEND].limit_gauge == 255 && !btl_data.members[HERO].limit_gauge; }},
        {21, 130, FOE,
         [] {
             return btl_timing(FOE).percents == Percents{30, 30, 30, 30};
         }},
        {22, 90, FOE,
         [] {
             return btl_timing(HERO).percents == Percents{0, 0, 0, 0, -10};
         }},
        {23, 255, FOE, [] { return btl_timing(HERO).percents == Percents{100}; }},
        {25, 0, FRIEND, [] { return (btl_record(FRIEND).flags & ACTOR_BACK_ROW) != 0; }},
        {26, 2, FOE, [] { return btl_record(FOE).hp == 4900 && btl_record(OTHER_FOE).hp == 4900; }},
        {27, 0, FOE, [] { return btl_data.departed == row_bit(FOE); }},
        {28, 50, FOE,
         [] {
             return btl_timing(FOE).percents == Percents{0, 0, -50, -50};
         }},
        {29, 0, THIRD, [] { return btl_act.hit == row_bit(THIRD); }},
        {35, 0, FOE,
         [] { return btl_record(FOE).money == 0 && btl_timing(FOE).robbed && !btl_record(FOE).last_attacker; }},
    };
    for (const Case& each : cases) {
        Bout bout;
        save_record.characters[THIRD].hp = 0;
        give_effect(each.effect, each.parameter);
        bout.start();
        EXPECT_FALSE(each.holds()) << "effect " << each.effect;
        bout.cast(row_bit(each.target));
        bout.driver.frames(2);
        EXPECT_TRUE(each.holds()) << "effect " << each.effect;
    }
}

TEST(AddedEffects, SomeNeedAWayOutOrCompany) {
    for (auto [effect, message] : {std::pair{5, MESSAGE_NO_ESCAPE}, {16, MESSAGE_NOBODY_TO_MERGE}}) {
        Bout bout;
        save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
        give_effect(effect);
        bout.start(BATTLE_NO_ESCAPE);
        bout.cast(row_bit(FOE));
        bout.settle();
        EXPECT_EQ(bout.messages(), Ints{message});
        EXPECT_EQ(btl_record(HERO).mp, 100);
    }
}

TEST(AddedEffects, AThiefGivesAllBackWhenHeFallsButNotWhenHeRuns) {
    for (bool runs : {false, true}) {
        Bout bout;
        bout.scene.attacks[1] = bout.scene.attacks[0];
        bout.scene.attack_ids[1] = FOE_ATTACK + 1;
        bout.scene.attacks[0].effect.added_effect = 6;
        bout.scene.attacks[1].effect.added_effect = 7;
        kernel_data.items[2].restrictions = ITEM_PRECIOUS;
        save_record.items[0] = inventory_slot(2, 1);
        save_record.items[1] = inventory_slot(3, 1);
        save_record.money = 150;
        bout.start();
        for (int attack : {0, 1, 1}) {
            bout.act(FOE, COMMAND_ENEMY_ATTACK, attack, row_bit(HERO));
            bout.settle();
        }
        EXPECT_EQ(save_record.money, 0u);
        EXPECT_TRUE(btl_items.entries[1].empty() && btl_items.changed);

        if (runs) btl_data.departed = row_bit(FOE);
        bout.give(FOE, STATUS_FALLEN);
        EXPECT_EQ(save_record.money, runs ? 0u : 150u);
        EXPECT_EQ(btl_items.entries[1].count, runs ? 0 : 1);
        EXPECT_EQ(btl_items.entries[0].count, 1);
    }
}

TEST(AddedEffects, ATransformedMemberFollowsHisScriptUntilHeFalls) {
    Bout bout;
    // Section 1 of character 0: ability 112 at the foes.
    const Bytes script = {2, 0, 0xFF, 0xFF, 4, 0, 0x60, COMMAND_LIMIT, 0x60, 112, 0x92, 0x73};
    std::ranges::copy(script, kernel_data.battle.character_scripts.begin());
    save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
    give_effect(3, 1);
    bout.start();
    btl_timing(HERO).gauge = 0;
    bout.cast(row_bit(FOE));
    bout.settle();
    EXPECT_EQ(party_battle_records[HERO].hp, 2000);
    EXPECT_EQ(party_battle_records[HERO].max_hp, 2000);
    EXPECT_EQ(btl_timing(HERO).gauge_speed, 182 * (32 - 6 + 50) / 82);
    EXPECT_EQ(bout.driver.shown.back().entry.script, 64);

    bout.driver.frames(200);
    EXPECT_EQ(btl_record(FOE).hp + btl_record(OTHER_FOE).hp, 10'000u - 4 * 100);
    EXPECT_EQ(btl_ready_queue_head(), NO_ACTOR);
    bout.give(HERO, STATUS_FALLEN);
    EXPECT_EQ(party_battle_records[HERO].max_hp, 1000);
    EXPECT_FALSE(btl_record(HERO).flags & ACTOR_SCRIPTED);
}

TEST(AddedEffects, AMergedPartyPartsAgainAfterTheBattle) {
    Bout bout;
    give_effect(16);
    save_record.characters[FRIEND].hp = 100;
    bout.start();
    bout.cast(row_bit(FOE));
    bout.settle();
    EXPECT_EQ(btl_masks.taking_part, row_bit(HERO) | BOTH_FOES);
    const BattleStatusRecord& one = btl_record(HERO);
    EXPECT_EQ(std::tuple(one.hp, one.max_hp, one.attack, one.dexterity), std::tuple(2100, 3000, 128, 16));

    btl_record(FOE).status = btl_record(OTHER_FOE).status = STATUS_FALLEN;
    ASSERT_TRUE(bout.driver.fight());
    EXPECT_EQ(save_record.party, (Party{0, 1, 2}));
    for (int row : {HERO, FRIEND, THIRD}) EXPECT_EQ(save_record.characters[row].hp, 700);
}

TEST(AddedEffects, TheSlotsPlayTheLimitsThatWereLearntAndHit) {
    Bout bout;
    number_the_abilities();
    kernel_data.attacks[101].effect.formula = 0x31;
    kernel_data.battle.growth[0].limit_ids = {148, 149, 0xFF, 150, 151, 0xFF, 152, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF};
    hero().learned_limits = 0b1011001;
    give_effect(19);
    bout.start();
    btl_slots_result = {1, 0, 2, 1, 1, 1, 1};
    bout.cast(row_bit(FOE));
    EXPECT_EQ(Bout::numbers(), (Ints{98 * 20, 104 * 101 / 16 * 2 * 3969 / 4096, 102 * 20}));
    Ints scripts;
    for (int entry = 0; entry < btl_results.entry_count; entry++) scripts.push_back(btl_results.entries[entry].script);
    EXPECT_EQ(scripts, (Ints{60, 63, 64, SCRIPT_AFTER_SLOTS}));
}

}  // namespace
