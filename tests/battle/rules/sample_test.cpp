// The sample game's tables: whether a player can get at everything, and whether the battles do what they are for.
#include <gtest/gtest.h>

#include <set>

#include "battle/rules/actors.h"
#include "battle/rules/scene_file.h"
#include "party/levels.h"
#include "party/limits.h"
#include "party/orbs.h"
#include "party/party.h"
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/battles.h"
#include "sample/content/sound/sound_effects.h"
#include "state/battle_deeds.h"
#include "state/kernel.h"
#include "state/save_vars.h"
#include "tests/battle/driver/driver.h"

namespace {

using Numbers = std::set<int>;

Numbers up_to(int end, const Numbers& but = {}) {
    Numbers numbers;
    for (int number = 0; number < end; number++)
        if (!but.contains(number)) numbers.insert(number);
    return numbers;
}

// Whole lists would be cut off before they differ.
void expect_same(const char* what, const Numbers& found, const Numbers& expected) {
    Numbers missing, too_many;
    std::ranges::set_difference(expected, found, std::inserter(missing, missing.end()));
    std::ranges::set_difference(found, expected, std::inserter(too_many, too_many.end()));
    EXPECT_EQ(missing, Numbers{}) << "nothing leads to these " << what;
    EXPECT_EQ(too_many, Numbers{}) << "there should be no such " << what;
}

// The commands, and by command the effect programs, that something leads to.
struct Ways {
    Numbers commands;
    std::map<int, Numbers> programs;

    void follow_ability(int command, int id) { follow(command, kernel_attack(id).effect); }
    void follow_abilities(int command, int first, int last) {
        for (int id = first; id <= last; id++) follow_ability(command, id);
    }

    void follow(int command, const ActionEffect& effect) {
        programs[command].insert(effect.presentation);
        switch (effect.added_effect) {
        case OR_ELSE_ABILITY_97: return follow_ability(command, 97);
        case SOMETIMES_ABILITY_96: return follow_ability(command, 96);
        case TRANSFORMS: return follow_abilities(command, 112, 122);  // see EveryShapeUsesItsAbilities
        case RANDOM_OBJECT:
            for (int more = 1; more < 7; more++) programs[command].insert(effect.presentation + more);
            return;
        case PLAYS_REELS: return follow_abilities(command, 105, 111);
        case PLAYS_SLOTS: return follow_abilities(command, 98, 104);
        case THEN_SAME_TARGETS:
        case THEN_THE_OTHERS: return follow_ability(command, effect.added_effect_parameter);
        }
    }

    void follow_character(int id) {
        save_record.party = {uint8_t(id), NO_CHARACTER, NO_CHARACTER};
        party_recompute_all();
        const PartyBattleRecord& record = party_battle_records[0];
        for (const PartyCommand& command : record.commands) commands.insert(command.id);
        for (int index = 0; index < std::ssize(record.abilities); index++) {
            const PartyAbility& ability = record.abilities[index];
            if (ability.id == NO_ABILITY || ability.cost > record.max_mp) continue;
            if (index < FIRST_SUMMON)
                follow_ability(COMMAND_MAGIC, ability.id);
            else
                follow_ability(index < FIRST_SKILL ? COMMAND_SUMMON : COMMAND_SKILL, index);
        }
        for (int slot = 0; slot < LIMIT_SLOTS; slot++)
            if (int limit = btl_char_limit_of(id, slot); limit != NO_LIMIT)
                follow(COMMAND_LIMIT, LIMIT_RECORDS[limit].effect);
    }

    void follow_battle(int id) {
        ASSERT_TRUE(btl_scene_read(id));
        for (const FormationEntry& entry : btl_formation.entries) {
            if (entry.enemy == NO_ENEMY) continue;
            auto kind = std::ranges::find(btl_scene.enemy_ids, entry.enemy);
            ASSERT_NE(kind, btl_scene.enemy_ids.end()) << id;
            const EnemyRecord& enemy = btl_scene.enemies[kind - btl_scene.enemy_ids.begin()];
            EXPECT_LT(btl_scene_attack_index(enemy.coaxed_attacks[0]), SCENE_ATTACK_COUNT) << id;
            for (int attack : enemy.attack_ids)
                if (attack != NO_ATTACK_ID && attack >= 256)
                    follow(COMMAND_ENEMY_ATTACK, btl_scene.attacks.at(btl_scene_attack_index(attack)).effect);
        }
    }
};

struct SampleBattles : testing::Test {
    BattleDriver driver;
    void SetUp() override { ASSERT_TRUE(load_sample_new_game()); }

    Numbers programs_shown(int command) const {
        Numbers programs;
        for (const Shown& shown : driver.shown)
            if (shown.entry.kind != RESULT_MESSAGE && shown.entry.command == command)
                programs.insert(shown.entry.action_id);
        return programs;
    }
};

Turn wait_and_see(int) { return {}; }

TEST_F(SampleBattles, ThereIsAWayToEveryCommandAndEveryEffectProgram) {
    constexpr uint16_t NOT_IN_BATTLE = 0x02, NOT_THROWN = 0x08;
    Ways ways;
    for (int character = 0; character < CHARACTER_COUNT; character++) ways.follow_character(character);
    for (int battle = 0; battle < sample::BATTLE_FIRST_FREE; battle++) ways.follow_battle(battle);
    for (const ItemRecord& item : kernel_data.items)
        if (!(item.restrictions & NOT_IN_BATTLE)) ways.follow(COMMAND_ITEM, item.effect);

    ways.commands.erase(NO_ABILITY);
    ways.programs[COMMAND_ENEMY_ATTACK].erase(0xFF);
    expect_same("commands", ways.commands, up_to(28, {0, 14, 15, 16, 18, 19, 20}));  // labels, and what everybody has
    expect_same("spells' programs", ways.programs[COMMAND_MAGIC], up_to(54));
    expect_same("summons' programs", ways.programs[COMMAND_SUMMON], up_to(18));
    expect_same("skills' programs", ways.programs[COMMAND_SKILL], up_to(24));
    expect_same("items' programs", ways.programs[COMMAND_ITEM], up_to(70));
    expect_same("limits' programs", ways.programs[COMMAND_LIMIT], up_to(80, {44}));
    expect_same("enemies' programs", ways.programs[COMMAND_ENEMY_ATTACK], up_to(158));

    const std::array RUNS_OF_WEAPONS = {0, 16, 32, 48, 62, 73, 87, 101, 114, 127};
    for (size_t run = 0; run + 1 < RUNS_OF_WEAPONS.size(); run++)
        EXPECT_TRUE(std::any_of(&kernel_weapon(RUNS_OF_WEAPONS[run]), &kernel_weapon(RUNS_OF_WEAPONS[run + 1]),
                                [](const WeaponRecord& it) { return it.attack && !(it.restrictions & NOT_THROWN); }));
    EXPECT_GT(btl_scene_block_find(sample::BATTLE_FIRST_FREE / SCENE_BATTLES - 1), 0);
}

TEST_F(SampleBattles, TheFirstPartyBeatsTheWoodInAMinute) {
    constexpr int A_MINUTE = 900;
    for (int battle = sample::BATTLE_WOOD; battle < sample::BATTLE_WOOD + 4; battle++) {
        ASSERT_TRUE(load_sample_new_game());
        if (battle == sample::BATTLE_WOOD) save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
        driver.begin(battle);
        EXPECT_TRUE(driver.fight(A_MINUTE)) << battle;
        EXPECT_GT(btl_rewards.exp, 0u) << battle;
    }
}

TEST_F(SampleBattles, TheBlowsOfAllAreHeard) {
    const std::vector<sample::SoundEffect> bank = sample::sound_effects();
    for (int character = 0; character < CHARACTER_COUNT; character++) {
        save_record.party = {uint8_t(character), NO_CHARACTER, NO_CHARACTER};
        driver.begin(sample::BATTLE_STRAW_MAN);
        ASSERT_TRUE(driver.run_until([] { return btl_member(0); }, 30));
        const std::array<int, 3> sounds = btl_member(0)->weapon.sounds;
        EXPECT_EQ(sounds, sample::weapon_sounds(character));
        for (int sound : sounds) EXPECT_EQ(std::ranges::count(bank, sound, &sample::SoundEffect::id), 1) << sound;
        driver.end();
    }
}

TEST_F(SampleBattles, AMummerPlaysHisWholePart) {
    driver.choose = wait_and_see;
    driver.begin(sample::mummer_battle(9));
    const Numbers part = {144, 145, 146, 148, 152, 153, 154, 155, 156, 157};
    EXPECT_TRUE(driver.run_until([&] { return programs_shown(COMMAND_ENEMY_ATTACK) == part; }, 1500));
}

TEST_F(SampleBattles, ARootThatFallsUnderTheGroundIsNoTargetAgain) {
    constexpr int FALLS = 5, COMES_UP = 6;
    const auto is_target = [](int row) { return (btl_record(row).flags & ACTOR_TARGETABLE) != 0; };
    const auto run_until_the_other_is_target = [&](bool wanted) {
        return driver.run_until([&] { return is_target(COMES_UP) == wanted; }, 1000);
    };
    driver.choose = wait_and_see;
    driver.begin(sample::BATTLE_ROOTS);
    ASSERT_TRUE(run_until_the_other_is_target(true) && run_until_the_other_is_target(false));
    btl_record(FALLS).status |= STATUS_FALLEN;
    ASSERT_TRUE(run_until_the_other_is_target(true));
    EXPECT_FALSE(is_target(FALLS));
}

TEST_F(SampleBattles, TheTeachersTeachEverySkill) {
    constexpr uint32_t ALL_SKILLS = 0xFFFFFF, AIMED_AT_ANYBODY = 1 << 21;
    save_record.characters[0].weapon_orbs[0] = orb_slot(ORB_ENEMY_SKILLS, 0);
    driver.choose = wait_and_see;
    driver.begin(sample::BATTLE_TEACHERS);
    EXPECT_TRUE(driver.run_until([&] { return programs_shown(COMMAND_SKILL) == up_to(24); }));
    driver.choose = attack_the_first_enemy;
    ASSERT_TRUE(driver.fight());
    EXPECT_EQ(orb_slot_ap(save_record.characters[0].weapon_orbs[0]) | AIMED_AT_ANYBODY, ALL_SKILLS);
}

TEST_F(SampleBattles, EveryShapeUsesItsAbilities) {
    const Numbers programs_of_shape[] = {{62, 63}, {64, 65}, {66, 67}, {68, 69, 78}};
    for (int shape = 0; shape < 4; shape++) {
        ASSERT_TRUE(load_sample_new_game());
        save_record.party = {7, NO_CHARACTER, NO_CHARACTER};
        save_record.characters[7].limit_level = shape + 1;
        save_record.characters[7].limit_gauge = 255;
        driver.shown.clear();
        driver.choose = [&](int) { return Turn{{COMMAND_LIMIT, 45 + shape, 1}}; };
        driver.begin(sample::BATTLE_STRAW_MAN);
        Numbers expected = programs_of_shape[shape];
        expected.insert(45 + shape);
        EXPECT_TRUE(driver.run_until([&] { return programs_shown(COMMAND_LIMIT) == expected; }, 3000)) << shape;
        driver.end();
    }
}

TEST_F(SampleBattles, TheTallymanCountsHisMeetings) {
    for (int meetings : {1, 2}) {
        driver.begin(sample::BATTLE_TALLYMAN);
        driver.frames(30);
        driver.end();
        EXPECT_EQ(save_record.banks[sample::TALLY_STORY_BYTE], meetings);
    }
}

}  // namespace
