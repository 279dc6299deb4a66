// What each command makes of an action, what orbs add to it, and what the lists offer.
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "party/orbs.h"
#include "state/battle_display.h"
#include "tests/battle/rules/bout.h"

namespace {

using Ints = std::vector<int>;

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
    bout.scene.enemies[1].whittled_item = SPOIL_FIRST_ORB + 9;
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
    EXPECT_EQ(save_record.orbs[0], orb_slot(9, 0));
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
    bout.scene.enemies[1] = bout.foe;
    bout.scene.enemies[1].coaxed_attacks.fill(NO_ATTACK_ID);
    bout.start();
    bout.act(HERO, COMMAND_COAX, 0, row_bit(OTHER_FOE));
    EXPECT_EQ(btl_data.members[HERO].coaxed, NO_ACTOR) << "it has no orders to take";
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
