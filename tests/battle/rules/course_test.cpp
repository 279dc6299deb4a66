// A battle from its set-up to what it leaves in the saved game; chains, series, and files that are not right.
#include "battle/rules/gauges.h"
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "battle/rules/prompts.h"
#include "party/party.h"
#include "sample/formats/gzip.h"
#include "state/battle_display.h"
#include "state/battle_words.h"
#include "state/modes.h"
#include "state/played_game.h"
#include "state/text.h"
#include "tests/battle/rules/bout.h"
#include "tests/support/log.h"

namespace {

using Ints = std::vector<int>;

void fell(RowMask rows) {
    for (int row : RowsOf{rows}) btl_record(row).status |= STATUS_FALLEN;
}

// An opening script that sets the mode flags.
Bytes set_mode(uint8_t mode) { return {0x12, 0x60, 0x21, 0x60, mode, 0x90, 0x73}; }

void win_bout(Bout& bout) {
    fell(btl_state.enemies_present);
    bout.driver.run_until([] { return btl_phase == BTL_PHASE_PREPARE; });
    bout.settle();
}

TEST(Ending, EachOutcomeHasItsPoseFlagsAndPay) {
    struct Case {
        const char* name;
        uint16_t options;
        void (*cause)(Bout&);
        int pose;
        uint16_t flags;
        bool pays;
    };
    const Case cases[] = {
        {"victory", 0, [](Bout&) { fell(BOTH_FOES); }, POSE_CHEER, 0, true},
        {"without a cheer", BATTLE_NO_CHEER, [](Bout&) { fell(BOTH_FOES); }, POSE_STAND, 0, true},
        {"without rewards", BATTLE_NO_REWARDS, [](Bout&) { fell(BOTH_FOES); }, POSE_CHEER, 0, false},
        {"by the script's wish", 0, [](Bout&) { fell(BOTH_FOES), btl_state.mode_flags = BTL_MODE_NO_REWARDS; },
         POSE_CHEER, 0, false},
        {"defeat", 0, [](Bout&) { fell(MEMBER_ROWS | BOTH_FOES); }, POSE_LYING, BATTLE_WAS_LOST, false},
        {"all stone", 0, [](Bout&) { fell(0b110), btl_record(HERO).status = STATUS_STONE; }, POSE_STAND,
         BATTLE_WAS_LOST, false},
        {"one departed", 0, [](Bout&) { fell(MEMBER_ROWS), btl_data.departed = 0b100; }, POSE_LYING, BATTLE_WAS_LEFT,
         false},
        {"enemies gone", 0, [](Bout&) { fell(btl_data.departed = BOTH_FOES); }, POSE_CHEER, BATTLE_WAS_LEFT, true},
        {"escape", BATTLE_FIRST_STRIKE, [](Bout& bout) { bout.driver.escape_held = true; }, POSE_RUN_OFF,
         BATTLE_WAS_LEFT, false},
        {"escape from a series", BATTLE_FIRST_STRIKE | BATTLE_SERIES,
         [](Bout& bout) { bout.driver.escape_held = true; }, POSE_CHEER, BATTLE_WAS_LOST, false},
        {"beaten in a series", BATTLE_SERIES, [](Bout&) { fell(0b110), btl_record(HERO).status = STATUS_STONE; },
         POSE_STAND, BATTLE_WAS_LOST, false},
        {"ended", 0, [](Bout&) { btl_state.over_flags = BTL_OVER_ENDED; }, POSE_STAND, BATTLE_WAS_LEFT, false},
        {"time up", BATTLE_TIMED, [](Bout&) { save_record.countdown_time = 0; }, POSE_STAND, BATTLE_TIME_RAN_OUT,
         false},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        Bout bout;
        save_record.countdown_time = 5;
        save_record.items[7] = inventory_slot(3, 2);
        bout.start(each.options);
        bout.driver.frames(20);
        btl_item_spend(7);
        each.cause(bout);
        ASSERT_TRUE(bout.driver.fight(200));
        EXPECT_EQ(btl_displays[HERO].idle_pose, each.pose);
        EXPECT_EQ(btl_flags, each.flags);
        EXPECT_EQ(app_transition_code, each.pays ? TRANSITION_REWARDS : 0);
        EXPECT_EQ(bout.driver.shown.back().entry.kind, RESULT_BLACKOUT);
        EXPECT_EQ(save_record.items[7], inventory_slot(3, 1));
    }
}

TEST(Ending, PaysThoseWhoStandAndWritesThePartyBack) {
    Bout bout;
    bout.entries.fill(bout.entries[0]);
    bout.foe.items = {{0x3F, 0xFF, 0xFF, 0xFF}, {10}};
    save_record.available_mask = 0b1111;
    save_record.characters[FRIEND].status = CHARACTER_WRATH;
    bout.start();
    btl_party_rates.money = 24;
    party_battle_records[FRIEND].exp_rate = 32;
    btl_record(HERO).hp = 123;
    btl_record(HERO).flags |= ACTOR_BACK_ROW;
    btl_data.members[HERO].limit_gauge = 45;
    btl_data.departed = row_bit(9);
    fell(ENEMY_SIDE | row_bit(THIRD));
    ASSERT_TRUE(bout.driver.fight());

    EXPECT_EQ(std::tuple(btl_rewards.exp, btl_rewards.ap, btl_rewards.money), std::tuple(100, 15, 375));
    EXPECT_EQ(std::tuple(btl_rewards.spoils[0].item, btl_rewards.spoils[0].count), std::tuple(10, 5));
    const auto& characters = save_record.characters;
    Ints exp, ap;
    for (int id = 0; id < 5; id++)
        exp.push_back(characters[id].exp), ap.push_back(orb_slot_ap(characters[id].weapon_orbs[0]));
    EXPECT_EQ(exp, (Ints{100, 200, 0, 50, 0}));
    EXPECT_EQ(ap, (Ints{15, 15, 0, 0, 0}));
    EXPECT_EQ(std::tuple(characters[0].hp, characters[0].limit_gauge, characters[0].flags),
              std::tuple(123, 45, CHARACTER_FRONT_ROW));
    EXPECT_EQ(std::tuple(characters[1].status, characters[2].hp), std::tuple(CHARACTER_WRATH, 0));
}

TEST(Ending, TeachesLimitsByUseAndKeepsFourKindsOfSpoils) {
    Bout bout;
    kernel_data.battle.growth[0].limit_ids[1] = FIRST_LIMIT + 1;
    kernel_data.battle.growth[0].use_thresholds[0][0] = 1;
    bout.entries.fill(bout.entries[0]);
    bout.entries[4].enemy = bout.entries[5].enemy = 71;
    bout.foe.items = {{0, 1, 2, 3}, {10, 11, 12, 13}};
    bout.scene.enemies[1].items = {{4, 63, 0xFF, 0xFF}, {14, 10}};
    bout.start();
    bout.act(HERO, COMMAND_LIMIT, 0, row_bit(FOE));
    fell(ENEMY_SIDE);
    // The last thing before the rewards are drawn: each enemy gets one item further down its list than the last.
    btl_host.info_text = [](int) {
        std::ranges::copy(std::array{0, 1, 1, 2, 2, 2, 3, 3, 3, 3, 4, 5, 5}, kernel_data.battle.random.begin());
        btl_random = {};
    };
    ASSERT_TRUE(bout.driver.fight());
    std::vector<std::pair<int, int>> spoils;
    for (const Spoil& spoil : btl_rewards.spoils) spoils.emplace_back(spoil.item, spoil.count);
    EXPECT_EQ(spoils, (std::vector<std::pair<int, int>>{{10, 2}, {11, 1}, {12, 1}, {13, 1}}));
    EXPECT_EQ(btl_rewards.rows[HERO].new_limits, 0b10);
    EXPECT_EQ(save_record.characters[HERO].learned_limits, 0b11);
}

TEST(Chain, KeepsThePartysTurnsAndOnlyTheLastFormationPays) {
    Bout bout;
    bout.setup.follow_on = 1;
    bout.setup.layout = LAYOUT_FIRST_STRIKE;
    bout.scene.formations[1][1].enemy = NO_ENEMY;
    bout.start();
    btl_record(FOE).absorbed_elements = 1;
    fell(BOTH_FOES);
    btl_action_list_add(HERO, PRIORITY_TURN, COMMAND_MAGIC, TEST_SPELL, row_bit(OTHER_FOE));
    btl_ready_queue_remove(HERO);
    btl_turns.waiting &= ~row_bit(HERO);
    win_bout(bout);

    EXPECT_EQ(btl_formation.battle_id, 1);
    EXPECT_EQ(std::tuple(btl_record(FOE).hp, btl_record(FOE).absorbed_elements), std::tuple(4900, 0));
    EXPECT_EQ(btl_timing(FOE).gauge, 0x8000 + 256 * 32);
    EXPECT_EQ(btl_ready_queue_head(), FRIEND);
    fell(row_bit(FOE));
    ASSERT_TRUE(bout.driver.fight());
    EXPECT_EQ(btl_rewards.exp, 20u);
}

struct Series : testing::Test {
    Series() {
        save_record.party = {NO_CHARACTER, 1, NO_CHARACTER};
        for (SceneSetup& setup : bout.scene.setups) setup.candidates[2] = 3;
        bout.foe.strength = 210;
        bout.foe.magic = 100;
    }

    Bout bout;
};

TEST_F(Series, HandicapsLastForItsEightBoutsAndNoLonger) {
    Bytes packed = sample::encode_gzip(sample::Writer().u32(11).u32(22).bytes);
    write_file(bout.folder / "battle/CO.BIN",
               sample::Writer().u16(packed.size()).u16(8).u16(0).append(packed).u16(0).bytes);
    btl_host.series_bout_apply = [] {
        save_record.characters[1].level--;
        series_handicap_flags = HANDICAP_HEAL | HANDICAP_SMALL | HANDICAP_NO_ITEMS;
    };
    party_recompute_all();
    const CharacterRecord before = save_record.characters[1];
    bout.start(BATTLE_SERIES);
    const BattleStatusRecord& foe = btl_record(FOE);
    EXPECT_EQ(std::tuple(foe.hp, foe.attack, foe.magic_attack, btl_formation.setup.stage),
              std::tuple(10'000, 255, 125, 37));

    btl_record(FRIEND).hp = 100;
    win_bout(bout);
    EXPECT_EQ(bout.driver.series_table, (std::vector<uint32_t>{11, 22}));
    const BattleStatusRecord& member = btl_record(FRIEND);
    EXPECT_EQ(std::tuple(btl_formation.battle_id, member.level, member.hp, member.status),
              std::tuple(3, 9, 600, STATUS_SMALL));
    btl_command_lists_refresh(FRIEND, LIST_COMMANDS);
    EXPECT_EQ(party_battle_records[FRIEND].commands[3].unplaced, ENTRY_DISABLED);

    for (int bouts = 1; bouts < 8; bouts++) win_bout(bout);
    ASSERT_TRUE(bout.driver.fight());
    EXPECT_EQ(bout.driver.prompts, std::vector<BattlePrompt>(7, PROMPT_SERIES));
    EXPECT_EQ(btl_flags + app_transition_code, 0);
    EXPECT_EQ(std::memcmp(&save_record.characters[1], &before, sizeof before), 0);
}

TEST_F(Series, GoesOnWithoutItsTableAndEndsWithANo) {
    LogCapture log;
    bout.start(BATTLE_SERIES);
    bout.give(FRIEND, STATUS_FRENZY);
    btl_action_queue_push(FRIEND, COMMAND_ATTACK, 0, 0);
    btl_timing(FRIEND).gauge = 0xFFFF;
    win_bout(bout);
    EXPECT_TRUE(log.has("CO.BIN"));
    // The action that was cancelled with the last bout doesn't cost him all further turns.
    EXPECT_TRUE(bout.driver.run_until([] { return btl_record(OTHER_FOE).hp < 10'000; }, 200));

    bout.driver.answer = [](BattlePrompt) { return false; };
    fell(BOTH_FOES);
    ASSERT_TRUE(bout.driver.fight());
    EXPECT_EQ(btl_flags, BATTLE_WAS_LEFT);
}

TEST(KeptHp, ThePartyMayFallBackAndFindsTheEnemiesAsItLeftThem) {
    Bout bout;
    bout.entries[2] = bout.entries[1];
    bout.setup.layout = LAYOUT_FIRST_STRIKE;
    bout.script(0, set_mode(BTL_MODE_KEPT_HP));
    bout.driver.answer = [&](BattlePrompt) { return bout.driver.prompts.size() == 2; };
    bout.start();
    bout.cast(row_bit(FOE));
    fell(row_bit(5));
    bout.driver.frames(20);
    EXPECT_EQ(bout.driver.prompts, std::vector{PROMPT_FALL_BACK});
    EXPECT_EQ(btl_queues.ready_count, 3);
    fell(row_bit(6));
    played_game.kept_hp[1].emplace();  // of another fight
    ASSERT_TRUE(bout.driver.fight(200));
    EXPECT_EQ(app_transition_code, 0);  // nobody has won

    bout.start();
    EXPECT_EQ(btl_record(FOE).hp, 4900u);
    EXPECT_EQ(btl_masks.taking_part & ENEMY_SIDE, row_bit(FOE));
    fell(row_bit(FOE));
    ASSERT_TRUE(bout.driver.fight());
    EXPECT_EQ(std::tuple(app_transition_code, btl_rewards.exp), std::tuple(TRANSITION_REWARDS, 3 * 20));
    EXPECT_TRUE(played_game.kept_hp[1]);
    bout.start();
    EXPECT_EQ(btl_record(FOE).hp, 5000u);
}

TEST(Duel, FillsTheLimitGaugeWithTheTimeAndOffersNothingElse) {
    Bout bout;
    const Bytes in_100_frames = {0x12, 0x30, 0x21, 0x60, 100, 0x90};
    Bytes code = set_mode(BTL_MODE_DUEL | BTL_MODE_ALL_LIMITS);
    code.insert(code.begin(), in_100_frames.begin(), in_100_frames.end());
    bout.script(0, code);
    save_record.characters[HERO].limit_gauge = 255;
    bout.start();
    bout.driver.frames(48);
    btl_command_lists_refresh(HERO, LIST_COMMANDS);
    const PartyBattleRecord& record = party_battle_records[HERO];
    EXPECT_EQ(std::tuple(record.shown_limit >> 8, record.commands[0].id, record.commands[1].id),
              std::tuple(127, COMMAND_LIMIT, NO_ABILITY));

    bout.foe_strikes(row_bit(HERO));
    bout.settle();
    EXPECT_EQ(btl_ready_queue_head(), NO_ACTOR);
    btl_gauges_start();
    EXPECT_EQ(std::pair(btl_timing(HERO).gauge, btl_timing(FOE).gauge), std::pair(GAUGE_FULL - 1, 0));
    fell(BOTH_FOES);
    ASSERT_TRUE(bout.driver.fight());
    EXPECT_EQ(save_record.characters[HERO].limit_level, 4);
}

TEST(SceneFile, IsReadByBlockAndPlace) {
    Bout bout;
    sample::Writer file;
    file.fill(8192).u32(2).u32(1024);
    bout.scene.enemy_scripts.fill(1);
    for (auto [hp, size] : {std::pair(111, sizeof bout.scene), {222, offsetof(BattleScene, formation_scripts)}}) {
        bout.foe.hp = hp;
        if (hp == 222) file.fill(4096 - file.size() % 4096);  // behind it there is none
        file.append(sample::encode_gzip({reinterpret_cast<const uint8_t*>(&bout.scene), size}));
    }
    write_file(bout.folder / "battle/scene.bin", file.bytes);
    kernel_data.battle.scene_block_index[1] = 254;
    for (auto [battle, hp] : {std::pair{1016, 111u}, {1019, 111u}, {1020, 222u}}) {
        ASSERT_TRUE(btl_scene_read(battle));
        EXPECT_EQ(btl_scene.enemies[0].hp, hp);
        EXPECT_EQ(btl_scene.enemy_scripts.back(), hp == 222 ? 0xFF : 1);  // it has none
    }
    EXPECT_EQ(btl_scene_block_find(255), 63);
}

TEST(SceneFile, ThatIsMissingOrDamagedEndsTheGameWithASentence) {
    for (size_t size : {0, 100, 8192}) {
        Bout bout;
        LogCapture log;
        if (size) write_file(bout.folder / "battle/scene.bin", Bytes(size, 1));
        app_next_mode = MAIN_MODE_BATTLE;
        bout.driver.begin(2);
        EXPECT_TRUE(bout.driver.fight(1));
        EXPECT_TRUE(log.has("battle 2 from " + bout.folder / "battle/scene.bin"));
        EXPECT_EQ(app_next_mode, MAIN_MODE_QUIT);
    }
}

TEST(SetUp, SkipsAnUnknownEnemyAndLettersThoseOfAKind) {
    Bout bout;
    LogCapture log;
    bout.entries[2].enemy = 99;
    bout.entries[3] = bout.entries[0];
    std::ranges::copy(text_from_ascii("Imp"), bout.foe.name.begin());
    bout.start();
    EXPECT_TRUE(log.has("ENEMY 99"));
    EXPECT_EQ(btl_state.enemies_present, 0xB0);
    EXPECT_EQ(btl_timing(OTHER_FOE).letter, NO_LETTER);
    text_letter_base = 'A' - ' ';
    EXPECT_EQ(text_name(TEXT_ENEMY, 3, 0), text_from_ascii("ImpB"));
}

TEST(SetUp, ListsTheItemsAndGivesTheAccessoriesStatuses) {
    Bout bout;
    kernel_data.items[5].restrictions = 0xFFFE;
    save_record.items[8] = inventory_slot(5, 99);
    save_record.items[2] = inventory_slot(400, 1);
    kernel_data.accessories[0].auto_status_kind = ACCESSORY_QUICK;
    kernel_data.accessories[1].auto_status_kind = ACCESSORY_GUARDS;
    save_record.characters[HERO].accessory = 0;
    save_record.characters[FRIEND].accessory = 1;
    bout.start();
    EXPECT_EQ(btl_items.pairs, 5);
    EXPECT_EQ(btl_items.entries[8].restrictions, ITEM_NOT_IN_BATTLE | ITEM_NOT_THROWN);
    EXPECT_EQ(std::tuple(btl_timing(HERO).gauge_speed, btl_timing(HERO).guarded), std::tuple(364, STATUS_QUICK));
    EXPECT_EQ(std::tuple(btl_record(FRIEND).status, btl_timing(FRIEND).guarded),
              std::tuple(STATUS_BLOW_GUARD | STATUS_SPELL_GUARD, 0));

    btl_item_return(5);
    fell(BOTH_FOES);
    ASSERT_TRUE(bout.driver.fight());
    EXPECT_EQ(save_record.items[8], inventory_slot(5, 99));
    EXPECT_EQ(save_record.items[2], inventory_slot(400, 0));  // there is no such item
}

}  // namespace
