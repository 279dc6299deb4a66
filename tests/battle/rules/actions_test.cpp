// Whom an action reaches, and what it does beside damage.
#include "party/orbs.h"
#include "tests/battle/rules/bout.h"

namespace {

using Ints = std::vector<int>;

constexpr uint8_t ALL_FOES = ONE_FOE | TARGET_WHOLE_SIDE, ONE_OR_ALL = ALL_FOES | TARGET_ONE_OR_ALL;

void fell(int row) {
    btl_record(row).status = STATUS_FALLEN;
    btl_record(row).hp = 0;
}

void inflict(uint8_t mode_and_chance, Statuses statuses) {
    Bout::effect().power = 0;
    Bout::effect().status_change = mode_and_chance;
    Bout::effect().statuses = statuses;
}

// There are four enemies, and a draw picks the third of four, the second of three or two.
TEST(Targets, FollowTheFlagsAndWhoIsLeft) {
    struct Case {
        const char* name;
        uint8_t flags;
        RowMask chosen;
        void (*prepare)();
        Ints reached;
    };
    const Case cases[] = {
        {"as chosen", ONE_FOE, 0x10, [] {}, {4}},
        {"a friend", ONE_FOE, 0x02, [] {}, {1}},
        {"no flags", 0, 0x10, [] {}, {0}},
        {"everyone", TARGET_EVERYONE, 0x10, [] { fell(1); }, {0, 2, 4, 5, 6, 7}},
        {"nobody chosen", ONE_FOE, 0, [] {}, {6}},
        {"nobody chosen, for friends", TARGET_CHOSEN, 0, [] {}, {1}},
        {"fallen meanwhile", ONE_FOE, 0x10, [] { fell(4); }, {6}},
        {"fixed side", ONE_FOE | TARGET_FIXED_SIDE, 0x02, [] {}, {6}},
        {"whole side", ALL_FOES, 0x10, [] { fell(5); }, {4, 6, 7}},
        {"one of a side", ONE_OR_ALL, 0x20, [] {}, {5}},
        {"several of a side", ONE_OR_ALL, 0x30, [] {}, {4, 5, 6, 7}},
        {"several, where one is allowed", ONE_FOE, 0xF0, [] {}, {6}},
        {"covered", ONE_FOE | TARGET_SHORT_RANGE, 0x80, [] { btl_record(7).rank = 1; }, {5}},
        {"covered, from afar", ONE_FOE, 0x80, [] { btl_record(7).rank = 1; }, {7}},
        {"substitute", ONE_FOE, 0x10, [] { fell(4), btl_timing(4).substitute = 7; }, {7}},
        {"muddled", ALL_FOES, 0xF0, [] { btl_record(HERO).status = STATUS_MUDDLED; }, {0, 1, 2}},
        {"for the fallen too",
         TARGET_CHOSEN,
         0x04,
         [] { fell(2), Bout::effect().special_flags &= ~SPECIAL_SKIPS_THE_FALLEN; },
         {2}},
        {"one flank",
         ALL_FOES,
         0xF0,
         [] {
             btl_masks.groups = {0x30, 0x07, 0xC0};
         },
         {4, 5}},
        {"the flank chosen",
         ALL_FOES,
         0x40,
         [] {
             btl_masks.groups = {0x30, 0x07, 0xC0};
         },
         {6, 7}},
    };
    for (const Case& each : cases) {
        Bout bout;
        bout.entries[2] = bout.entries[3] = bout.entries[0];
        bout.entries[0].cover = bout.entries[3].cover = 1;
        Bout::effect().target_flags = each.flags;
        bout.start();
        party_battle_records[HERO].abilities[TEST_SPELL].uses = UNLIMITED_USES;
        each.prepare();
        if (btl_has(4, STATUS_FALLEN) || btl_has(5, STATUS_FALLEN)) bout.settle();
        btl_presence_masks_update();
        bout.cast(each.chosen);
        EXPECT_EQ(Bout::targets(), each.reached) << each.name;
    }
}

TEST(Targets, HandsDontReachTheFarRankWithoutTheOrb) {
    Bout bout;
    bout.entries[0].rank = 16;
    kernel_data.weapons[0].elements = 0x0400;
    bout.start();
    bout.strike(row_bit(FOE));
    bout.settle();
    EXPECT_EQ(bout.messages(), Ints{MESSAGE_OUT_OF_REACH});
    EXPECT_EQ(btl_record(FOE).hp, 5000u);

    party_battle_records[HERO].orb_flags = ORB_FLAG_LONG_REACH;
    bout.strike(row_bit(FOE));
    EXPECT_EQ(btl_results.entries[0].script, SCRIPT_BLOW_AT_ALL);
    EXPECT_LT(btl_record(FOE).hp, 5000u);
}

TEST(StatusChanges, TakeByChanceAndByWhatIsThere) {
    struct Case {
        const char* name;
        int target;
        uint8_t change;
        Statuses statuses, before, guarded, after;
        Ints numbers;
    };
    const Case cases[] = {
        {"52 percent", FOE, 13, STATUS_VENOM, 0, 0, STATUS_VENOM, {}},
        {"48 percent", FOE, 12, STATUS_VENOM, 0, 0, 0, {NUMBER_MISS}},
        {"has it", FOE, CERTAIN_STATUS, STATUS_VENOM, STATUS_VENOM, 0, STATUS_VENOM, {NUMBER_MISS}},
        {"immune", FOE, CERTAIN_STATUS, STATUS_VENOM, 0, STATUS_VENOM, 0, {}},
        {"immune to one", FOE, CERTAIN_STATUS, STATUS_VENOM | STATUS_NUMB, 0, STATUS_VENOM, STATUS_NUMB, {}},
        {"removed", FOE, REMOVES | CERTAIN_STATUS, STATUS_VENOM, STATUS_VENOM | STATUS_NUMB, 0, STATUS_NUMB, {}},
        {"a shape is always undone", FOE, TOGGLES, STATUS_FROG, STATUS_FROG, 0, 0, {}},
        {"help never fails", FRIEND, 0, STATUS_QUICK, STATUS_SLUGGISH, 0, STATUS_QUICK, {}},
        {"moods cancel", FOE, CERTAIN_STATUS, STATUS_WRATH, STATUS_GLOOM, 0, 0, {}},
        {"stone", FOE, CERTAIN_STATUS, STATUS_VENOM, STATUS_STONE, 0, STATUS_STONE, {NUMBER_MISS}},
        {"steadfast", FOE, CERTAIN_STATUS, STATUS_VENOM, STATUS_STEADFAST, 0, STATUS_STEADFAST, {}},
        {"no doom for the deathless", FOE, CERTAIN_STATUS, STATUS_DOOMED, STATUS_DEATHLESS, 0, STATUS_DEATHLESS, {}},
        {"captive", FOE, CERTAIN_STATUS, 0x80000003, 0, 0, STATUS_CAPTIVE, {}},
    };
    for (const Case& each : cases) {
        Bout bout;
        inflict(each.change, each.statuses);
        bout.start();
        btl_record(each.target).status = each.before;
        btl_timing(each.target).guarded = each.guarded;
        bout.cast(row_bit(each.target));
        EXPECT_EQ(btl_record(each.target).status, each.after) << each.name;
        EXPECT_EQ(Bout::numbers(), each.numbers) << each.name;
    }
}

TEST(Actions, HealingIsLostOnTheFallenUnlessItRevives) {
    Bout bout;
    Bout::effect().elements = ELEMENT_RESTORING;
    Bout::effect().special_flags &= ~SPECIAL_SKIPS_THE_FALLEN;
    bout.start();
    bout.give(FRIEND, STATUS_FALLEN);
    bout.cast(row_bit(FRIEND));
    EXPECT_EQ(btl_record(FRIEND).hp, 0u);

    Bout::effect().status_change = REMOVES | CERTAIN_STATUS;
    Bout::effect().statuses = STATUS_FALLEN;
    bout.cast(row_bit(FRIEND));
    bout.settle();
    EXPECT_EQ(party_battle_records[FRIEND].hp, 100);
    EXPECT_TRUE(row_in(btl_masks.taking_part, FRIEND));
}

TEST(Actions, FailWithoutVoiceOrMp) {
    struct Case {
        Statuses status;
        int mp;
        Ints scripts, messages;
    };
    const Case cases[] = {{0, 4, {SCRIPT_SPELL}, {}},
                          {0, 3, {SCRIPT_SPELL_FAILS, SCRIPT_PAUSE}, {MESSAGE_MEMBER_LACKS_MP}},
                          {STATUS_HUSHED, 4, {SCRIPT_SPELL_FAILS}, {}},
                          {STATUS_FROG, 4, {SCRIPT_SPELL_FAILS}, {}}};
    for (const Case& each : cases) {
        Bout bout;
        bout.start();
        btl_record(HERO).status = each.status;
        btl_record(HERO).mp = each.mp;
        bout.cast(row_bit(FOE));
        bout.settle();
        Ints scripts;
        for (const Shown& shown : bout.driver.shown)
            if (shown.entry.kind == RESULT_ACTION) scripts.push_back(shown.entry.script);
        EXPECT_EQ(scripts, each.scripts);
        EXPECT_EQ(bout.messages(), each.messages);
        EXPECT_EQ(btl_record(HERO).mp, scripts[0] == SCRIPT_SPELL ? 0 : each.mp);
    }
}

TEST(Actions, WithoutARecordOnlyEndTheTurn) {
    const Choice cases[] = {
        {38, 0}, {COMMAND_ENEMY_ATTACK, 32}, {COMMAND_LIMIT, 5}, {COMMAND_MAGIC, 300}, {COMMAND_ITEM, 200}};
    for (const Choice& each : cases) {
        Bout bout;
        save_record.characters[0].limit_gauge = 100;
        bout.start();
        btl_timing(HERO).gauge = 0xFFFF;
        bout.act(HERO, each.command, each.sub_id, row_bit(FOE), PRIORITY_TURN);
        EXPECT_EQ(btl_results.entry_count, 0) << each.command;
        bout.settle();
        EXPECT_LT(btl_timing(HERO).gauge, 0x1000);
        EXPECT_EQ(btl_data.members[HERO].limit_gauge, 100);
    }
}

TEST(Mirrors, SendASpellBackUntilTheyWearOut) {
    Bout bout;
    Bout::effect().special_flags &= ~SPECIAL_NO_REFLECTION;
    bout.start();
    bout.give(FOE, STATUS_MIRROR);
    for (int cast = 0; cast < 3; cast++) {
        bout.cast(row_bit(FOE));
        EXPECT_EQ(Bout::targets(), (Ints{FOE, HERO}));
        EXPECT_EQ(btl_results.effects[0].flags & EFFECT_REFLECTED, EFFECT_REFLECTED);
        EXPECT_EQ(btl_results.entries[1].kind, RESULT_EFFECT);
        EXPECT_EQ(btl_results.effects[btl_results.entries[1].first_effect].source, FOE);
    }
    EXPECT_EQ(btl_record(HERO).hp, 700u);
    EXPECT_EQ(btl_record(FOE).status, 0u);
}

TEST(Mirrors, AFriendsSpellGoesToTheOtherSideAndALastingMirrorBouncesOnce) {
    Bout bout;
    Bout::effect().special_flags &= ~SPECIAL_NO_REFLECTION;
    kernel_data.accessories[0].auto_status_kind = ACCESSORY_MIRROR;
    save_record.characters[FRIEND].accessory = 0;
    bout.start();
    bout.give(FOE, STATUS_MIRROR);
    bout.cast(row_bit(FRIEND));
    EXPECT_EQ(Bout::targets(), (Ints{FRIEND, FOE, FRIEND}));
    EXPECT_EQ(btl_record(FRIEND).hp, 900u);
}

TEST(Mirrors, ThatCantWearOutStopAndLeaveSoundLists) {
    Bout bout;
    Bout::effect().special_flags &= ~SPECIAL_NO_REFLECTION;
    bout.start();
    bout.give(HERO, STATUS_MIRROR | STATUS_UNTOUCHED);
    bout.give(FOE, STATUS_MIRROR | STATUS_UNTOUCHED);
    bout.cast(row_bit(FOE));
    EXPECT_EQ(btl_results.entry_count, 63);
    EXPECT_EQ(btl_results.entries.back().actor, NO_ACTOR);
    EXPECT_EQ(btl_results.effects.back().target, NO_ACTOR);
}

TEST(Actions, ADrainTakesNoMoreThanTheTargetHad) {
    Bout bout;
    Bout::effect().special_flags &= ~(SPECIAL_NO_DRAIN | SPECIAL_DRAINS_ONE_KIND);
    bout.start();
    btl_record(HERO).hp = btl_record(HERO).mp = 14;
    btl_record(FOE).hp = 60;
    btl_record(FOE).mp = 30;
    bout.cast(row_bit(FOE));
    EXPECT_EQ(Bout::numbers(), (Ints{100, 60, 30}));
    EXPECT_EQ(btl_record(HERO).hp, 74u);
    EXPECT_EQ(btl_record(HERO).mp, 40);
}

TEST(Actions, SomebodyMayCoverAFriendAndTheWoundFillsHisLimit) {
    Bout bout;
    bout.start();
    party_battle_records[FRIEND].cover_chance = 50;
    party_battle_records[THIRD].cover_chance = 51;
    btl_record(THIRD).status = STATUS_WRATH;
    bout.foe_strikes(row_bit(HERO));
    const EffectEntry& entry = btl_results.effects[0];
    EXPECT_EQ(std::tuple(entry.target, entry.source, entry.reaction), std::tuple(THIRD, HERO, REACTION_COVER));
    EXPECT_EQ(btl_record(HERO).hp, 1000u);
    EXPECT_EQ(btl_data.members[THIRD].limit_gauge, 100 * 300 / 1000 * 512 / 300);
}

}  // namespace
