// Whom an action reaches, what it does beside damage, and what each command makes of it.
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "party/orbs.h"
#include "state/battle_display.h"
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
        party_battle_records[HERO].abilities[TEST_SPELL].level = UNLIMITED_USES;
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

TEST(Commands, OfSeveralBlowsHaveAScriptForEach) {
    for (auto [command, scripts] : {std::pair{COMMAND_TWICE, Ints{22, 23}}, {COMMAND_FLURRY, Ints{24, 25, 26, 27}}}) {
        Bout bout;
        bout.start();
        btl_record(FOE).hp = 1;
        bout.act(HERO, command, 0, row_bit(FOE));
        ASSERT_EQ(btl_results.entry_count, std::ssize(scripts));
        for (size_t blow = 0; blow < scripts.size(); blow++) {
            const ResultEntry& entry = btl_results.entries[blow];
            EXPECT_EQ(entry.script, scripts[blow]);
            EXPECT_EQ(entry.camera, blow == 0 ? CAMERA_DEFAULT : CAMERA_KEEP);
            EXPECT_EQ(bool(btl_results.effects[entry.first_effect].flags & EFFECT_FELLED), blow + 1 == scripts.size());
        }
    }
}

TEST(Commands, ScatterHurlGambleAndReap) {
    Bout bout;
    kernel_data.weapons[3].attack = 16;
    bout.start();
    bout.act(HERO, COMMAND_SCATTER, 60000, BOTH_FOES);
    EXPECT_EQ(Bout::numbers(), (Ints{50, 50}));
    EXPECT_EQ(save_record.money, 0u);

    bout.act(HERO, COMMAND_HURL, INVENTORY_FIRST_WEAPON + 3, row_bit(FOE));
    EXPECT_EQ(Bout::numbers(), Ints{(96 + 30 * 3) * 3969 / 4096});
    EXPECT_EQ(btl_results.entries[0].action_id, 3);

    bout.act(HERO, COMMAND_GAMBLE, 0, row_bit(FOE));  // 33 + 16 is too little
    EXPECT_EQ(Bout::numbers(), Ints{NUMBER_MISS});
    btl_record(FOE).status = STATUS_NUMB;
    bout.act(HERO, COMMAND_GAMBLE, 0, row_bit(FOE));
    EXPECT_EQ(Bout::numbers(), Ints{208 * 3969 / 4096});

    btl_displays[OTHER_FOE].death_type = FIRST_BOSS_DEATH;
    bout.act(HERO, COMMAND_REAP, 0, BOTH_FOES);
    EXPECT_EQ(Bout::numbers(), (Ints{NUMBER_DEATH, NUMBER_DEATH}));
    EXPECT_EQ(btl_displays[FOE].death_type, DEATH_REAPED);
    EXPECT_EQ(btl_displays[OTHER_FOE].death_type, FIRST_BOSS_DEATH);
}

TEST(Commands, PilferAndWhittleWinItemsInPlaceOfSpoils) {
    Bout bout;
    bout.foe.items = {{ENEMY_ITEM_STOLEN | 8, ENEMY_ITEM_DROPPED | 63, 0xFF, 0xFF}, {7, 8}};
    bout.scene.enemies[1].items = {{ENEMY_ITEM_DROPPED | 63, 0xFF, 0xFF, 0xFF}, {8}};
    bout.scene.enemies[1].whittled_item = 9;
    bout.start();
    for (int draw : {7, 6, 6}) {  // the chance is 8 * 204 / 256
        Bout::draws(draw);
        bout.act(HERO, COMMAND_PILFER, 0, row_bit(FOE));
        bout.settle();
    }
    btl_record(OTHER_FOE).hp = 1;
    bout.act(HERO, COMMAND_WHITTLE, 0, row_bit(OTHER_FOE));
    EXPECT_EQ(btl_displays[OTHER_FOE].death_type, DEATH_WHITTLED);
    bout.give(FOE, STATUS_FALLEN);
    ASSERT_TRUE(bout.driver.fight());

    EXPECT_EQ(bout.messages(),
              (Ints{MESSAGE_STOLE_NOTHING, MESSAGE_STOLE, MESSAGE_NOTHING_TO_STEAL, MESSAGE_WHITTLED}));
    EXPECT_EQ(save_record.items[0], inventory_slot(7, 1));
    EXPECT_EQ(save_record.items[1], inventory_slot(9, 1));
    EXPECT_EQ(btl_rewards.spoils[0].item, NO_SPOIL);
}

TEST(Commands, StudyTellsAllButTheMighty) {
    Bout bout;
    bout.foe.affinity_ids = {2, 3, 4, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF};
    bout.foe.affinities = {AFFINITY_DOUBLE, AFFINITY_HALF, AFFINITY_DEATH};
    bout.scene.enemies[1].hp = 30'000;
    bout.start();
    bout.act(HERO, COMMAND_STUDY, 0, row_bit(FOE));
    EXPECT_EQ(btl_results.entries[0].duration, 60 / 4);
    bout.settle();
    bout.act(HERO, COMMAND_STUDY, 0, row_bit(OTHER_FOE));
    bout.settle();
    EXPECT_EQ(bout.messages(),
              (Ints{MESSAGE_LEVEL, MESSAGE_HP_AND_MP, MESSAGE_WEAK_TO, MESSAGE_WEAK_TO, MESSAGE_NOTHING_STUDIED}));
    EXPECT_TRUE(btl_timing(FOE).studied);
    EXPECT_FALSE(btl_timing(OTHER_FOE).studied);
}

TEST(Commands, AnEchoRepeatsBothSpellsOfADuetForNothing) {
    Bout bout;
    bout.start();
    bout.act(FRIEND, COMMAND_ECHO);
    bout.settle();
    EXPECT_EQ(bout.messages(), Ints{MESSAGE_NOTHING_TO_ECHO});

    btl_action_queue_push(HERO, COMMAND_DUET, TEST_SPELL, row_bit(FOE));
    btl_action_queue_push(HERO, COMMAND_DUET, TEST_SPELL, row_bit(OTHER_FOE));
    btl_action_queue_push(FRIEND, COMMAND_ECHO, 0, 0);
    bout.driver.frames(10);
    EXPECT_EQ(btl_record(FOE).hp, 4800u);
    EXPECT_EQ(btl_record(OTHER_FOE).hp, 4800u);
    EXPECT_EQ(btl_record(HERO).mp, 92);
    EXPECT_EQ(btl_record(FRIEND).mp, 100);
}

TEST(Commands, ACoaxedEnemyTakesTheMembersTurnsUntilItIsStruck) {
    Bout bout;
    bout.foe.dexterity = 1;
    bout.foe.level = 9;
    bout.start();
    bout.act(HERO, COMMAND_COAX, 0, row_bit(FOE));
    bout.driver.choose = [](int actor) {
        return actor == FOE ? Turn{{COMMAND_ENEMY_ATTACK, btl_controlled_attacks[0][0].index, row_bit(OTHER_FOE)}}
                            : Turn{{COMMAND_DEFEND}};
    };
    EXPECT_TRUE(bout.driver.run_until([] { return btl_record(OTHER_FOE).hp == 4800; }, 200));
    EXPECT_EQ(btl_timing(FOE).gauge, 0);
    EXPECT_EQ(btl_controlled_attacks[0][0].target_flags, TARGET_CHOSEN);

    bout.act(FRIEND, COMMAND_ATTACK, 0, row_bit(FOE));
    bout.driver.choose = [](int actor) { return actor == HERO ? Turn{} : Turn{{COMMAND_DEFEND}}; };
    EXPECT_TRUE(bout.driver.run_until([] { return btl_ready_queue_head() == HERO; }, 200));
    EXPECT_GT(btl_timing(FOE).gauge, 0);
}

TEST(Orbs, MakeAMemberActAtTheStartOnAHitAndOnFalling) {
    Bout bout;
    kernel_data.orbs[1] = {{0xFFFF, 0xFFFF, 0xFFFF, 0xFFFF}, 0xFF, {}, 0, 0x25, {ORB_SUPPORT_OPENING, 100}};
    kernel_data.weapons[0].slot_kinds = {2, 3};
    save_record.characters[HERO].weapon_orbs[1] = orb_slot(1, 0);
    bout.start();
    bout.settle();
    EXPECT_EQ(bout.messages(), Ints{MESSAGE_OPENING_MOVE});
    EXPECT_EQ(btl_record(OTHER_FOE).hp, 4900u);

    auto& reactions = party_battle_records[HERO].support_reactions;
    reactions = {{{reaction_code(REACT_AS_COUNTER, REACT_WITH_SPELL), TEST_SPELL, 51},
                  {reaction_code(REACT_AS_COUNTER, REACT_WITH_BLOW), 0, 50},
                  {reaction_code(REACT_ON_FALLING, REACT_WITH_SPELL), TEST_SPELL, 1}}};
    bout.foe_strikes(row_bit(HERO));
    bout.settle();
    EXPECT_EQ(btl_record(FOE).hp, 4900u);

    btl_record(HERO).hp = 1;
    bout.foe_strikes(row_bit(HERO));
    bout.settle();
    EXPECT_EQ(btl_record(FOE).hp + btl_record(OTHER_FOE).hp, 9700u);
    EXPECT_EQ(reactions[2].value, 0);
}

TEST(Orbs, LearnASkillThatHitsTheirWearer) {
    Bout bout;
    kernel_data.orbs[ORB_ENEMY_SKILLS] = {.stat_row = 0xFF, .kind_byte = ORB_KIND_SKILLS};
    save_record.characters[HERO].armour_orbs[0] = orb_slot(ORB_ENEMY_SKILLS, 0);
    bout.scene.attack_ids[0] = FIRST_SKILL + 2;
    bout.start();
    for (int target : {FRIEND, HERO, HERO}) {
        bout.foe_strikes(row_bit(target));
        bout.settle();
    }
    EXPECT_EQ(bout.messages(), Ints{MESSAGE_SKILL_LEARNT});
    btl_command_lists_refresh(HERO, LIST_SKILLS);
    EXPECT_EQ(party_battle_records[HERO].abilities[FIRST_SKILL + 2].state, 0);

    btl_record(FOE).status = btl_record(OTHER_FOE).status = STATUS_STONE;
    ASSERT_TRUE(bout.driver.fight());
    EXPECT_EQ(save_record.characters[HERO].armour_orbs[0], orb_slot(ORB_ENEMY_SKILLS, 1 << 2));
}

TEST(Lists, OfferWhatMpAndStatusesAllow) {
    struct Case {
        int mp;
        Statuses status;
        int limit_gauge;
        bool has_magic;
        int first_command;
    };
    const Case cases[] = {{4, 0, 254, true, COMMAND_ATTACK},
                          {3, 0, 255, false, COMMAND_LIMIT},
                          {4, STATUS_HUSHED, 0, false, COMMAND_ATTACK},
                          {4, STATUS_FROG, 255, false, COMMAND_ATTACK}};
    for (const Case& each : cases) {
        Bout bout;
        bout.start();
        btl_command_lists_refresh(HERO, LIST_COMMANDS);
        btl_record(HERO).mp = each.mp;
        btl_data.members[HERO].limit_gauge = each.limit_gauge;
        bout.give(HERO, each.status);
        bout.driver.frames(20);
        btl_command_lists_refresh(HERO, LIST_COMMANDS);
        const PartyBattleRecord& record = party_battle_records[HERO];
        EXPECT_EQ(record.commands[0].id, each.first_command);
        EXPECT_EQ(!(record.commands[1].unplaced & ENTRY_DISABLED), each.has_magic);
        EXPECT_EQ(!(record.abilities[TEST_SPELL].state & ENTRY_DISABLED), each.has_magic);
        EXPECT_EQ(record.commands[3].unplaced, 0);
    }
}

}  // namespace
