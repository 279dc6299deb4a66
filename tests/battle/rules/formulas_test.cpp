// Whether an action lands and how much it does. The numbers are worked out by hand from the members' attack of 64,
// magic of 32 and level of 10: a blow is 64 + 20 * 2 = 104 and a spell of power 16 is (32 + 10) * 6 = 252.
#include "state/battle_display.h"
#include "state/save_vars.h"
#include "tests/battle/rules/bout.h"

namespace {

using Numbers = std::vector<int>;

// Takes the variance out of the picture: 4,096 / 4,096.
constexpr uint8_t HIGH_DRAW = 255;

TEST(Formulas, EachGivesItsNumberAndTakesItsDraws) {
    struct Case {
        uint8_t formula, power;
        int number, draws;  // one draw picks the only target; the magical hit takes two more, and the variance one
    };
    const Case cases[] = {
        {0x31, 16, 104 * 3969 / 4096, 2},
        {0x22, 16, 252 * 3969 / 4096, 4},
        {0x43, 8, 1000, 1},  // a quarter of 4,000
        {0x44, 8, 1250, 1},
        {0x45, 2, (252 + 44) * 3969 / 4096, 2},
        {0x46, 7, 140, 1},
        {0x47, 10, 160 * 3969 / 4096, 2},
        {0x48, 1, NUMBER_FULL_RECOVERY, 1},
        {0x4A, 10, 10, 1},
        {0x4B, 10, 0, 1},
        {0x70, 1, 700, 3},
        {0x71, 1, 300, 3},
        {0x72, 1, 0, 3},
        {0x78, 1, (4 + 4) * 2 * 100, 5},  // two dice show a four each
        {0x79, 1, 321, 3},
        {0x7A, 1, 3999, 3},
        {0x7B, 1, 1234, 3},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(testing::Message() << std::hex << int{each.formula});
        Bout bout;
        Bout::effect().formula = each.formula;
        Bout::effect().power = each.power;
        save_record.characters[0].hp = 700;
        save_record.play_time = (12 * 60 + 34) * 60 + 56;
        save_var_set(VAR_BATTLES_LEFT, 321);
        bout.start();
        btl_record(FOE).hp = 4000;
        bout.cast(row_bit(FOE));
        EXPECT_EQ(Bout::numbers(), Numbers{each.number});
        EXPECT_EQ(Bout::draws_taken(), each.draws);
    }
}

TEST(Formulas, TwoCountWhatAMemberHas) {
    Bout bout;
    save_record.characters[FRIEND].kill_count = 12;
    save_record.characters[FRIEND].armour_orbs[5] = orb_slot(0, 0);
    bout.start();
    for (auto [formula, on_member] : {std::pair{0x7C, 120}, {0x7D, 2222}}) {
        Bout::effect().formula = formula;
        bout.cast(row_bit(FOE));
        EXPECT_EQ(Bout::numbers(), Numbers{0});
        bout.cast(row_bit(FRIEND));
        EXPECT_EQ(Bout::numbers(), Numbers{on_member});
    }
}

TEST(Formulas, TheDiceLieInTheirBytesAndEachMovesTheSelectorOn) {
    Bout bout;
    save_record.characters[0].level = 35;
    Bout::effect().formula = 0x78;
    bout.start();
    std::iota(kernel_data.battle.random.begin(), kernel_data.battle.random.end(), 0);
    btl_random = {.positions = {0, 40, 100, 250}};  // the action begins with the second
    bout.cast(row_bit(FOE));
    EXPECT_EQ(Bout::numbers(), Numbers{(2 + 3 + 6) * 100});
    EXPECT_EQ(btl_dice_faces, (std::array<uint8_t, 4>{0x21, 0xF5, 0xFF, 0xFF}));
    EXPECT_EQ(btl_random, (BattleRandom{.positions = {0, 44, 101, 251}, .selector = 4}));
}

TEST(Formulas, ABlowIsChangedByBothSides) {
    struct Case {
        const char* name;
        void (*prepare)();
        int number;
    };
    const Case cases[] = {
        {"plain", [] {}, 104},
        {"defence", [] { btl_record(FOE).defence = 128; }, 78},
        {"defence is capped", [] { btl_record(FOE).defence = 2000; }, 1},
        {"lowered defence", [] { btl_record(FOE).defence = 256, btl_stat_pct_add(FOE, -50, {PCT_DEFENCE}); }, 78},
        {"raised attack", [] { btl_stat_pct_add(HERO, 150, {PCT_ATTACK}); }, 128 + 40 * 4},
        {"keen", [] { btl_record(HERO).status = STATUS_KEEN; }, 208},
        {"frenzy", [] { btl_record(HERO).status = STATUS_FRENZY; }, 156},
        {"frog", [] { btl_record(HERO).status = STATUS_FROG; }, 26},
        {"small", [] { btl_record(HERO).status = STATUS_SMALL; }, 1},
        {"own back row", [] { btl_record(HERO).flags |= ACTOR_BACK_ROW; }, 52},
        {"both back rows", [] { btl_record(HERO).flags |= ACTOR_BACK_ROW, btl_record(FOE).flags |= ACTOR_BACK_ROW; },
         52},
        {"long weapon",
         [] { btl_record(FOE).flags |= ACTOR_BACK_ROW, btl_data.members[0].weapon.target_flags = ONE_FOE; }, 104},
        {"defending", [] { btl_record(FOE).flags |= ACTOR_DEFENDING; }, 52},
        {"from behind", [] { btl_record(FOE).flags &= ~ACTOR_TURNED_ROUND; }, 208},
        {"gloom", [] { btl_record(FOE).status = STATUS_GLOOM; }, 73},
        {"guard", [] { btl_record(FOE).status = STATUS_BLOW_GUARD; }, 52},
        {"the other guard", [] { btl_record(FOE).status = STATUS_SPELL_GUARD; }, 104},
        {"stone", [] { btl_record(FOE).status = STATUS_STONE; }, 0},
        {"proof", [] { btl_record(FOE).flags |= ACTOR_PROOF_TO_BLOWS; }, 0},
        {"elusive", [] { btl_record(FOE).flags |= ACTOR_ELUSIVE; }, NUMBER_MISS},
        {"lucky HP", [] { btl_timing(HERO).shown_hp = LUCKY_HP; }, 7777},
    };
    for (const Case& each : cases) {
        Bout bout;
        bout.start();
        Bout::draws(HIGH_DRAW);
        each.prepare();
        bout.strike(row_bit(FOE));
        EXPECT_EQ(Bout::numbers(), Numbers{each.number}) << each.name;
        EXPECT_EQ(btl_record(FOE).hp, 5000u - std::clamp(each.number, 0, 5000)) << each.name;
    }
}

TEST(Formulas, ASpellIsSharedOutUnlessItIsMadeForAll) {
    struct Case {
        uint8_t target_flags;
        int spread_uses, volleys;
        uint8_t supports;
        Numbers numbers;
    };
    constexpr uint8_t ALL = ONE_FOE | TARGET_WHOLE_SIDE;
    const Case cases[] = {
        {ALL | TARGET_ONE_OR_ALL, 1, 0, 0, {168, 168}},
        {ALL | TARGET_ONE_OR_ALL, 0, 0, 0, {252}},  // no orb allows it
        {ALL, 0, 0, 0, {252, 252}},
        {ALL, 0, 0, 2 << SUPPORT_STRENGTH_SHIFT, {302, 302}},
        {ONE_FOE, 0, 1, 0, {126, 126, 126, 126}},
    };
    for (const Case& each : cases) {
        Bout bout;
        Bout::effect() = {each.target_flags, 0, 0x22, 16, 0xFF, 0xFF, 0xFF, 0, 0, 0, 0xFFFF};
        bout.start();
        Bout::draws(HIGH_DRAW);
        PartyAbility& entry = party_battle_records[HERO].abilities[TEST_SPELL];
        entry.uses = each.spread_uses;
        entry.link_count = entry.link_uses = each.volleys;
        entry.flags = each.supports;
        bout.act(HERO, COMMAND_MAGIC, TEST_SPELL, BOTH_FOES, PRIORITY_TURN);
        EXPECT_EQ(Bout::numbers(), each.numbers);
        EXPECT_EQ(entry.uses + entry.link_uses, 0);
        EXPECT_EQ(btl_record(HERO).mp, 96);
    }
}

TEST(Formulas, HugeProductsKeepTheirSign) {
    Bout bout;
    bout.foe.hp = 2'000'000'000;
    Bout::effect().formula = 0x44;
    Bout::effect().power = 31;
    bout.start();
    bout.cast(row_bit(FOE));
    EXPECT_EQ(Bout::numbers(), Numbers{9999});

    btl_record(HERO).level = btl_record(HERO).attack = 255;
    Bout::effect().formula = 0x31;
    Bout::effect().power = 255;
    bout.cast(row_bit(FOE));
    EXPECT_EQ(Bout::numbers(), Numbers{9999});
}

// Every draw is 128: 50 out of 100, and 50 percent.
TEST(Hits, EachClassHasItsTest) {
    struct Case {
        const char* name;
        uint8_t formula, accuracy;
        void (*prepare)();
        bool hits;
    };
    constexpr uint8_t BLOW = 0xB6, SPELL = 0x26, LEVELS = 0x86;
    const Case cases[] = {
        // The attacker's dexterity counts twice, as aim and as evade: 16 more.
        {"aim above the draw", BLOW, 35, [] {}, true},
        {"aim at the draw", BLOW, 34, [] {}, false},
        {"evade", BLOW, 40, [] { btl_record(FOE).evade = 6; }, false},
        {"wrath", BLOW, 55, [] { btl_record(HERO).status = STATUS_WRATH; }, false},
        {"asleep", BLOW, 0, [] { btl_record(FOE).status = STATUS_DROWSY; }, true},
        {"from behind", BLOW, 0, [] { btl_record(FOE).flags &= ~ACTOR_TURNED_ROUND; }, true},
        {"luck", BLOW, 0, [] { btl_record(HERO).luck = 204; }, true},
        {"an enemy has no luck", BLOW, 100, [] { btl_record(FOE).luck = 255; }, true},
        // The levels add 10 - 5.
        {"spell above the draw", SPELL, 47, [] {}, true},
        {"spell at the draw", SPELL, 46, [] {}, false},
        {"magic evade", SPELL, 200, [] { btl_record(FOE).magic_evade = 51; }, false},
        {"never fails", SPELL, 255, [] { btl_record(FOE).magic_evade = 100; }, true},
        {"helpless", SPELL, 0, [] { btl_record(FOE).status = STATUS_NUMB; }, true},
        {"multiple", LEVELS, 5, [] {}, true},
        {"no multiple", LEVELS, 4, [] {}, false},
    };
    for (const Case& each : cases) {
        Bout bout;
        Bout::effect().formula = each.formula;
        Bout::spell().accuracy = each.accuracy;
        bout.start();
        each.prepare();
        bout.cast(row_bit(FOE));
        EXPECT_EQ(Bout::numbers(), Numbers{each.hits ? 100 : NUMBER_MISS}) << each.name;
    }
}

TEST(Hits, ABlowTakesItsDrawsInOrder) {
    Bout bout;
    bout.start();
    auto& table = kernel_data.battle.random;
    // The target, luck, two for the hit and the first of the critical hit; then the selector moves on.
    std::ranges::copy(std::array{0, 200, 0, 230, 0}, &table[10]);
    std::ranges::copy(std::array{5, 0}, &table[50]);  // the second of the critical hit, and the variance
    btl_random = {.positions = {0, 10, 50}};
    bout.strike(row_bit(FOE));
    EXPECT_EQ(Bout::numbers(), Numbers{208 * 3841 / 4096});
    EXPECT_EQ(btl_random, (BattleRandom{.positions = {0, 15, 52}, .selector = 2, .wide_draws = 2}));
}

TEST(Hits, ABlowWakesTurnsAndMayBeDodgedByLuck) {
    Bout bout;
    bout.start();
    btl_record(FOE).status = STATUS_DROWSY | STATUS_MUDDLED | STATUS_VENOM;
    btl_record(FOE).flags &= ~ACTOR_TURNED_ROUND;
    bout.strike(row_bit(FOE));
    EXPECT_EQ(btl_record(FOE).status, STATUS_VENOM);
    EXPECT_TRUE(btl_record(FOE).flags & ACTOR_TURNED_ROUND);

    btl_record(HERO).luck = 255;
    bout.foe_strikes(row_bit(HERO));
    EXPECT_EQ(Bout::numbers(), Numbers{NUMBER_MISS});
    EXPECT_EQ(btl_results.effects[0].reaction, REACTION_DODGES);
}

TEST(Affinities, ChangeTheDamage) {
    struct Case {
        Affinity affinity;
        int number;
        uint32_t hp;
    };
    const Case cases[] = {
        {AFFINITY_DEATH, NUMBER_DEATH, 0}, {AFFINITY_DOUBLE, 200, 2800},
        {AFFINITY_HALF, 50, 2950},         {AFFINITY_NULLIFY, 0, 3000},
        {AFFINITY_ABSORB, 100, 3100},      {AFFINITY_FULL_RECOVERY, NUMBER_FULL_RECOVERY, 5000},
    };
    for (const Case& each : cases) {
        Bout bout;
        bout.foe.affinity_ids[3] = 1;
        bout.foe.affinities[3] = each.affinity;
        Bout::effect().elements = 0x0002;
        bout.start();
        btl_record(FOE).hp = 3000;
        bout.cast(row_bit(FOE));
        EXPECT_EQ(Bout::numbers(), Numbers{each.number}) << each.affinity;
        bout.settle();
        EXPECT_EQ(btl_record(FOE).hp, each.hp) << each.affinity;
    }
}

TEST(Affinities, WhoAbsorbsHealingIsHurtAndFelledByARevival) {
    Bout bout;
    bout.foe.affinity_ids[0] = std::countr_zero<unsigned>(ELEMENT_RESTORING);
    bout.foe.affinities[0] = AFFINITY_ABSORB;
    Bout::effect().elements = ELEMENT_RESTORING;
    bout.start();
    bout.cast(row_bit(FOE));
    EXPECT_EQ(btl_record(FOE).hp, 4900u);

    Bout::effect().status_change = REMOVES | CERTAIN_STATUS;
    Bout::effect().statuses = STATUS_FALLEN;
    Bout::effect().special_flags &= ~SPECIAL_HITS_THE_LIVING;
    bout.cast(row_bit(OTHER_FOE));
    EXPECT_EQ(Bout::numbers(), Numbers{NUMBER_MISS});
    bout.cast(row_bit(FOE));
    EXPECT_EQ(Bout::numbers(), Numbers{NUMBER_DEATH});
}

TEST(Affinities, AWardAbsorbsSpellsButNotItems) {
    Bout bout;
    Bout::effect().elements = kernel_data.items[0].effect.elements = 0x0001;
    bout.start();
    btl_record(FOE).hp = 3000;
    btl_record(FOE).status = STATUS_WARDED;
    bout.cast(row_bit(FOE));
    EXPECT_EQ(btl_record(FOE).hp, 3100u);
    bout.act(HERO, COMMAND_ITEM, 0, row_bit(FOE));
    EXPECT_EQ(btl_record(FOE).hp, 3000u);
}

TEST(RandomNumbers, WalkTheTableFromTheSeed) {
    std::iota(kernel_data.battle.random.begin(), kernel_data.battle.random.end(), 0);
    btl_random = {.selector = 5};
    btl_rand_seed(0x1FF);
    EXPECT_EQ(btl_random, (BattleRandom{.positions = {255, 255, 127, 63, 31, 15, 7, 3}}));
    EXPECT_EQ(btl_rand16(), 0x00FF);  // one in eight stays with its position
    EXPECT_EQ(btl_rand16(), 0xFF01);
    EXPECT_EQ(btl_random.selector, 1);

    Bout::draws(255);
    EXPECT_EQ(btl_rand_percent(), 100);
    EXPECT_EQ(btl_rand_scaled(100), 99);
    EXPECT_EQ(btl_rand_bit(0b10110), 0b00010);
    EXPECT_EQ(btl_random_bit(0b10110), 0b10000);
    EXPECT_EQ(btl_rand_bit(0) | btl_random_bit(0), 0);
}

}  // namespace
